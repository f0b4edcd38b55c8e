// The marks that all kinds of a level answer alike. A kind that answers one otherwise does so before it asks here.
#include "lumo/postab/YAtPosTabEntryArt.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/trade/YAtPositionsArt.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YMWSTSystem.h"
#include "platform/trade/YQuendPrinting.h"
#include "platform/trade/YStammdaten.h"

namespace {

using Wert = Y_FieldValue::Value;  // empty: not answered
using Entry = const IPosTabEntry&;

// The levels that answer a mark
constexpr int Pos = Y_PosTabEntryDaten::Position, Zub = Y_PosTabEntryDaten::Zubehoer;
// The levels are bits, so a set of them is an or, and DatenToField finds out with one & whether a
// row is meant for its level. Unter is all below the position, Artikel all but the extension.
constexpr int Folge = Y_PosTabEntryDaten::FolgeZubehoer, Ext = Y_PosTabEntryDaten::Extension;
constexpr int Unter = Zub | Folge | Ext, Artikel = Pos | Zub | Folge, Alle = Pos | Unter;

// Each getter given as a template argument makes a function of its own with the same signature, so
// the table can hold plain function pointers. The result turns into a Wert on return.
template <auto Getter>
Wert Von(Entry entry) {
  return (entry.*Getter)();
}

// For getters whose result wraps a key: the field gets what Get() takes out of it.
template <auto Getter>
Wert Key(Entry entry) {
  return (entry.*Getter)().Get();
}

template <auto Member>
Wert Nummer(Entry entry) {
  return (entry.GetDaten().*Member).ToString();
}

// Three outcomes are kept apart. No id, or the id that stands for no entry, gives an empty text,
// which is an answer. An id that the server does not know gives an empty Wert, which DatenToField
// reports as not answered. Otherwise GetText picks the name from the record.
template <auto Server, auto GetId, auto GetText>
Wert Stamm(Entry entry) {
  const X_Id kid = (entry.*GetId)();
  if (kid.IsNull() || kid.GetValue() == Y_KidFactory::GetKidKeinenEintrag()) return Y_LStringW();
  const Y_Stammsatz* const satz = Server().GetEntry(kid.GetValue());
  return satz ? Wert((satz->*GetText)()) : Wert();
}
template <auto Server, auto GetId>
constexpr auto StammKey = Stamm<Server, GetId, &Y_Stammsatz::GetKurzBez>;
template <auto Server, auto GetId>
constexpr auto StammText = Stamm<Server, GetId, &Y_Stammsatz::GetLangBez>;

// A key may stand in several rows as long as their levels do not overlap: POSITIONSTYP has one row
// for positions and one for the two accessory levels, and an extension gets no answer to it.
struct Marke {
  Y_LStringW key;
  int ebenen;
  Wert (*wert)(Entry);
};

using E = IPosTabEntry;
using D = Y_PosTabEntryWerte;

// Searched from the top, and the first row that fits both level and key decides. Several keys ask
// for the same value, as KURZBEZ and VKX_KURZBEZ do, so a change to one often concerns its
// neighbours. Lambdas here must do without captures, or they do not convert to the function
// pointer in Marke.
constexpr Marke s_marken[] = {
    {L"POSITIONSTYP", Pos, [](Entry) -> Wert { return Y_AtPosTabEntryArt::Artikel().Get(); }},
    {L"POSITIONSTYP", Zub | Folge, [](Entry) -> Wert { return Y_AtPosTabEntryArt::Zubehoer().Get(); }},
    {L"BELEG_ENTRY_TYPE", Alle, [](Entry e) -> Wert { return Y_AtPositionsArt(e.LowerClassName()).GetT(); }},
    {L"KURZBEZ", Alle, Von<&E::GetKurzBez>},
    {L"POSTXT_KURZBEZ", Alle, Von<&E::GetKurzBez>},
    {L"VKX_KURZBEZ", Alle, Von<&E::GetKurzBez>},
    {L"ERF_KURZBEZ", Pos, Von<&E::GetKurzBez>},
    {L"ARTIKELNR", Alle, Von<&E::GetArtikelNr>},
    {L"VKX_VKARTIKELNR", Alle, Von<&E::GetArtikelNr>},
    {L"POSTXT_ARTIKELNR", Artikel, Von<&E::GetArtikelNr>},
    {L"EXX_IDENTNUMMER", Pos | Ext, Von<&E::GetArtikelNr>},
    {L"ERF_ARTNR", Pos, Von<&E::GetArtikelNr>},
    {L"ERF_ARTNR_INTERN", Pos, Von<&E::GetArtikelNrIntern>},
    {L"POSNUMMER", Pos, Nummer<&D::m_posNbr>},
    {L"BELEG_ENTRY_POSNR", Pos, Nummer<&D::m_posNbr>},
    {L"SUBPOSNUMMER", Unter, Nummer<&D::m_posNbr>},
    {L"POSNUMMERINTERN", Pos, Nummer<&D::m_posNbrIntern>},
    {L"POSNUMMERARCHITEKT", Pos, Nummer<&D::m_posNbrArchitekt>},
    {L"STUECK", Alle, Von<&E::GetStueck>},
    {L"ERF_STUECK", Pos, Von<&E::GetStueck>},
    {L"FAP_POS_SORTKZ", Alle, Von<&E::GetSortKz>},
    {L"WARENTARIFNR", Alle, [](Entry e) -> Wert { return e.GetLieferInfo().GetWarenTarifNr(); }},
    {L"TEXTBASIS", Alle, Key<&E::GetTextBasis>},
    {L"PREISBASIS", Alle, Key<&E::GetPreisBasis>},
    {L"PREISDARSTELLUNG", Unter, Key<&E::GetPreisDarst>},
    {L"LIEFERDATUM", Zub | Folge, [](Entry e) -> Wert { return X_Date(e.GetDaten().m_lieferDatum); }},
    {L"ZUKAUFARTIKEL", Artikel, Von<&E::IsZukaufArtikel>},
    {L"SKONTIERBAR", Alle, Von<&E::IsSkontoFaehig>},
    {L"RABATTIERBAR", Alle, Von<&E::IsKundenRabattFaehig>},
    {L"INTERN", Unter, [](Entry e) -> Wert { return e.GetDaten().m_intern; }},
    {L"SUMMIERT", Zub | Folge, Von<&E::IsSummiertesZubehoer>},
    {L"SKIZZEDRUCKEN", Artikel, Von<&E::IsSkizzeDruckenAktiv>},
    {L"DIENSTLEISTUNG", Artikel, Von<&E::IsDienstleistung>},
    {L"POSTEXT_IS_PREISTABELLENARTIKEL", Alle, Von<&E::DependsOnVermassung>},
    {L"FIELD_HAS_NOTIZ", Alle, [](Entry e) -> Wert { return !e.GetDaten().m_notiz.IsEmpty(); }},
    {L"WARENGRUPPEKEY", Alle, StammKey<YGetWarenGruppenServer, &E::GetWarenGruppe>},
    {L"WARENGRUPPETEXT", Alle, StammText<YGetWarenGruppenServer, &E::GetWarenGruppe>},
    {L"STD_WARENGRUPPE_KEY", Pos, StammKey<YGetWarenGruppenServer, &E::GetWarenGruppe>},
    {L"STD_WARENGRUPPE_TEXT", Pos, StammText<YGetWarenGruppenServer, &E::GetWarenGruppe>},
    {L"PROVISIONSGRUPPEKEY", Alle, StammKey<YGetProvisionsGruppenServer, &E::GetProvision>},
    {L"PROVISIONSGRUPPETEXT", Alle, StammText<YGetProvisionsGruppenServer, &E::GetProvision>},
    {L"ERLOESKONTOKEY", Alle, StammKey<YGetErloesKontenServer, &E::GetErloeskonto>},
    {L"ERLOESKONTOTEXT", Alle, StammText<YGetErloesKontenServer, &E::GetErloeskonto>},
    {L"FIBUKOSTENSTELLEKEY", Alle, StammKey<YGetFIBUKostenStelleServer, &E::GetFibuKostenStelle>},
    {L"FIBUKOSTENSTELLETEXT", Alle, StammText<YGetFIBUKostenStelleServer, &E::GetFibuKostenStelle>},
    {L"DATENGEBERKEY", Alle, StammKey<YGetDatengeberServer, &E::GetIdDatengeber>},
    {L"DATENGEBERTEXT", Alle, StammText<YGetDatengeberServer, &E::GetIdDatengeber>},
    {L"MWSTKEY", Alle, StammKey<YGetMWSTKeySystemServer, &E::GetIdMwstKey>},
    {L"MWSTTEXT", Alle, StammText<YGetMWSTKeySystemServer, &E::GetIdMwstKey>},
    {L"MWSTKEY2", Alle, StammKey<YGetMWSTKeySystemServer, &E::GetIdMwst2Key>},
    {L"MWSTTEXT2", Alle, StammText<YGetMWSTKeySystemServer, &E::GetIdMwst2Key>}};

}  // namespace

bool Y_PosTabEntryDaten::DatenToField(const Y_LStringW& key, Y_FieldContainerItem& item,
                                      Y_FieldContainerInfo* info) const {
  // Keys that lead into a part never reach the table.
  if (Y_FieldContainerItem::IsKeyForChild(key)) return ChildToField(key, item, info);
  // Below a position POSNUMMER means the number of the owner, so the question is handed up. An
  // entry's own number down there is SUBPOSNUMMER. This has to come before the table, whose
  // POSNUMMER row is for positions only.
  if (const IPosTabEntry* owner = m_entry.GetOwner(); owner && Y_FieldContainerItem::CompareKeys(key, L"POSNUMMER"))
    return owner->FillFieldContainer(key, item, info);

  for (const Marke& marke : s_marken) {
    if (!(marke.ebenen & m_ebene) || !Y_FieldContainerItem::CompareKeys(key, marke.key)) continue;
    Wert wert = marke.wert(m_entry);
    // The key was known but has no value. The search ends here, and item stays untouched.
    if (std::holds_alternative<std::monostate>(wert)) return false;
    item.GetValue().Set(std::move(wert));
    return true;
  }
  return false;
}

bool Y_PosTabEntryDaten::ChildToField(const Y_LStringW& key, Y_FieldContainerItem& item,
                                      Y_FieldContainerInfo* info) const {
  // The front of the key picks the part, and the part gets the rest to answer by its own rules.
  Y_LStringW kopf, rest;
  Y_FieldContainerItem::SplitKey(key, kopf, rest);
  // The level is tested along with the key, so a part asked for at the wrong level falls through
  // to the false further down.
  const auto ist = [&](const Y_LStringW& marke, int ebenen) {
    return (ebenen & m_ebene) && Y_FieldContainerItem::CompareKeys(kopf, marke);
  };

  if (ist(L"DIM_VERMASSUNG", Alle)) return m_artikelMenge.FillFieldContainer(rest, item, info);
  if (ist(L"ARTIKELPREIS", Alle)) return m_artikelPreis.FillFieldContainer(rest, item, info);
  if (ist(L"POSITIONSART", Alle)) return m_posArt->FillFieldContainer(rest, item, info);
  if (ist(L"ARX_GEWICHT", Artikel)) {
    // The print value lives only for this question; it is filled from the weight and then answers
    // the rest of the key.
    Y_QuendPrinting::Y_UnitValue gewicht;
    gewicht.Set(m_artikelGewicht.GetGewicht());
    return gewicht.FillFieldContainer(rest, item, info);
  }
  // Of the extensions only an Anbau has a note to print: for it the set is Ext, for every other
  // entry Artikel. Another extension is thus tested against Artikel and fails.
  if (ist(L"VKX_NOTIZ", m_entry.IsAnbauEntry() ? Ext : Artikel)) {
    Y_SingleLanguageRTFText notiz(m_entry.GetMandantenIsoSprachCode());
    Y_QuendPrinting::Y_RTFText text;
    // The note becomes formatted text in the language of the client, then a print value, then the
    // answer. A step runs only if the one before succeeded. Its errors are not reported; the mark
    // just counts as not answered.
    return notiz.SetText(m_entry.GetNotiz(IRTFStream::GetNewLineText()), NoError()) && text.Set(notiz, NoError()) &&
           text.FillFieldContainer(rest, item, info);
  }
  // Only an accessory answers, and only if the rest names one of the three numbers.
  // GetBezugsNummer serves as a mere test here.
  if (!ist(L"POSTEXT_SUM_POS_REFERENCE", Zub) || !GetBezugsNummer(rest)) return false;
  item.GetValue().SetStringValue({});  // an accessory sums up no positions
  return true;
}

// Gives a pointer to the member, not a number, so it can be applied to the data of any entry:
// BELEG_ENTRY_POSNR_INTERN leads to m_posNbrIntern. It is null for another mark, and only then
// false in a condition, even for the first member of the struct.
Y_PosNummer Y_PosTabEntryWerte::* Y_PosTabEntryDaten::GetBezugsNummer(const Y_LStringW& marke) {
  if (Y_FieldContainerItem::CompareKeys(marke, L"BELEG_ENTRY_POSNR")) return &D::m_posNbr;
  if (Y_FieldContainerItem::CompareKeys(marke, L"BELEG_ENTRY_POSNR_INTERN")) return &D::m_posNbrIntern;
  if (Y_FieldContainerItem::CompareKeys(marke, L"BELEG_ENTRY_POSNR_ARCHITEKT")) return &D::m_posNbrArchitekt;
  return nullptr;
}
