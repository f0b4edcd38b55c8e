// What each kind of entry adds to the provisioning data, and the material that has to be bought for it.
#include "lumo/entries/YArtikelKind.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/production/YBAnweisungsVisitor.h"
#include "lumo/production/YPosTabMaterialErmittler.h"
#include "lumo/provisioning/YPosTabBereitstellungsDatenErsteller.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/screen/YResource.h"

using Ersteller = Y_PosTabBereitstellungsDatenErsteller;
using Ermittler = Y_PosTabMaterialErmittler;

namespace {
using Kind = Y_EntryKinds;

// A row without mitAufmass has no second name for an entry with active Aufmass; GetItemName then
// stays with name.
constexpr struct {  // for each of AnyGoods: no other kind is written
  Kind::Kinds kind;
  Y_LStringW name, mitAufmass = {};
} s_namen[] = {
    {Kind::KonstruktionsEntry, L"konstruktion"},
    {Kind::ArtikelEntry, L"artikel", L"vermassungsartikel"},
    {Kind::FreeArtikelEntry, L"freier_artikel"},
    {Kind::TechnikArtikelEntry, L"technikartikel", L"technikvermassungsartikel"},
    {Kind::SumPosTabEntry, L"artikel"},
    {Kind::ZubehoerEntry, L"zubehoer"},
    {Kind::TechnikZubehoerEntry, L"technikzubehoer"},
    {Kind::FreeZubehoerEntry, L"freies_zubehoer"},
    {Kind::StueckListEntry, L"folgezubehoer"},
    {Kind::TechnikStueckListEntry, L"technikfolgezubehoer"},
    {Kind::AnbauEntry, L"anbaute"},
};

void AddAuswertung(const Y_KonstruktivTeil& teil, Y_ExchangeItemClass& item) {
  item.AddItem(L"auswertebasis", teil.GetAuswertBasis().GetTyp());
  item.AddItem(L"tteckey", teil.GetTecEntryDesc());
  item.AddItem(L"preistabellen_kurzbez", teil.GetKeyPreisTab());
}

void AddCeTexte(const Y_CETextZuordnungListe& texte, Y_ExchangeItemClass& item) {
  // The first text has a field of its own, and only the others go into a list. Of three texts, the
  // first number stands in "ce_text_nr" of the item and the other two in "zusatz_ce_texte".
  // Without a text the field is an empty string; the list is missing when there are fewer than
  // two.
  item.AddItem(L"ce_text_nr", texte.IsEmpty() ? Y_LStringW() : texte.front().GetCETextNr());
  if (texte.Anzahl() < 2) return;
  auto& weitere = item.AddNew<Y_ExchangeItemSequence>(L"zusatz_ce_texte");
  for (const Y_CETextZuordnung& text : std::span(texte).subspan(1)) weitere.AddItem(L"ce_text_nr", text.GetCETextNr());
}

// Null: the kind has none, or nothing is there to machine because its position is no construction.
const Y_ArtikelBAnweisungListe* GetBearbeitungen(const IPosTabEntry& entry) {
  return YPositionVon(entry)->IsKonstruktionsEntry() ? YFindBAnweisungen(entry) : nullptr;
}
}  // namespace

Y_LStringW Ersteller::GetItemName(const IPosTabEntry& entry, Kinds kind) const {
  // The row found is used without a test for the end of the table, so a kind that is added to
  // AnyGoods needs a row here. An ArtikelEntry with active Aufmass becomes "vermassungsartikel",
  // while a ZubehoerEntry stays "zubehoer" in either case.
  const auto& zeile = *std::ranges::find(s_namen, kind, [](const auto& namen) { return namen.kind; });
  return entry.GetArtikelMenge().IsAufmassBildenActive() && !zeile.mitAufmass.IsEmpty() ? zeile.mitAufmass : zeile.name;
}

// The fields common to the level come first, then those of the kind. A failure in the first part
// does not stop the second: its call stands before "&& ok", so the item is filled as far as it can
// be and the answer is still false.
bool Ersteller::EntryToExchangeItem(IPosTabEntry& entry, Kinds kind, Item& item) {
  bool ok = entry.IsPosition() ? PositionDataToExchangeItem(static_cast<IPositionEntry&>(entry), item)
                               : UnterEntryDataToExchangeItem(entry, item);
  if (kind == AnbauEntry) ok &= ZeitenlisteToExchangeItem(entry, item);  // in a purchase order, too
  // A technical line of a parts list passes for an accessory.
  item.AddItem(L"postype", kind == TechnikStueckListEntry ? GetItemName(entry, TechnikZubehoerEntry) : item.GetName());
  if (kind == KonstruktionsEntry)
    return KonstruktionToExchangeItem(static_cast<Y_KonstruktionsEntry&>(entry), item) && ok;
  if (kind == AnbauEntry) return AnbauToExchangeItem(static_cast<Y_AnbauEntry&>(entry), item) && ok;
  return ArtikelToExchangeItem(entry, kind, item) && ok;
}

// InAnsicht changes its list in place and works on this method's own parameter. If the conversion
// fails, no "materialliste" is added, so amounts in the wrong currency do not get into the data.
bool Ersteller::MateriallisteToExchangeItem(Y_MaterialListe material, Item& item) {
  return InAnsicht(material) && YAddList(item, L"materialliste", material);
}

// ---- Articles of all levels

bool Ersteller::ArtikelToExchangeItem(const IPosTabEntry& entry, Kinds kind, Item& item) {
  const Y_ArtikelDaten& artikel = *YArtikelDatenVon(entry);
  const Y_TechnikTeil* const technik = Y_TechnikTeil::Von(&entry);
  const bool frei = kind & (FreeArtikelEntry | FreeZubehoerEntry);
  // A technical article brings its own description on every level. Others get a fixed text, one
  // for free articles and one for the rest, and only as a position: a plain accessory has no
  // "tteckey".
  if (technik) item.AddItem(L"tteckey", technik->GetTecEntryDesc());
  else if (entry.IsPosition())
    item.AddItem(L"tteckey", YTextOf(frei ? Y_LStringW(L"LUMO_ARTIKEL_FREI") : L"LUMO_ARTIKEL"));
  if (!frei) item.AddItem(L"nummerbasis", artikel.m_basisArtikelNr);
  if (entry.IsPosition()) item.AddItem(L"elementkennung", artikel.m_elementKennung);
  if (!frei) item.AddItem(L"stangenlaenge", artikel.m_stangenLaenge);
  item.AddItem(L"montageart", artikel.m_montageArt.Get());

  bool ok = !technik || TechnikArtikelToExchangeItem(entry, item);
  if (entry.IsPosition() && HasMode(Mode_Bilder)) ok &= PictureToExchangeItem(entry.GetPicture(), item);
  ok &= ArtikelMaterialToExchangeItem(entry, item);
  if (const auto* const bearbeitungen = GetBearbeitungen(entry); bearbeitungen && !HasMode(Mode_Kompakt))
    BearbeitungsAnweisungenToExchangeItem(*bearbeitungen, item);
  return ok;
}

bool Ersteller::TechnikArtikelToExchangeItem(const IPosTabEntry& entry, Item& item) {
  // Only for entries with a technical part: the pointer is used without a test, because
  // ArtikelToExchangeItem has asked for it before the call.
  const Y_TechnikTeil& technik = *Y_TechnikTeil::Von(&entry);
  bool ok = true;
  if (entry.IsPosition()) {
    item.AddItem(L"service_obj", entry.IsServiceBased());
    if (entry.IsServiceBased()) ok = YAddObject(item, L"technikposstatus", technik.GetTechnikPosStatus());
  }
  if (!HasMode(Mode_Kompakt)) item.AddItem(L"technikdaten", X_Blob(technik.GetTechnikdaten()));
  // The call stands before "&& ok", so the key is written even when the status could not be added.
  return TechnikKeyToExchangeItem(technik.GetTechnicKey(), item) && ok;
}

// The article, or the first material of a technical one, in the entry's own quantity
bool Ersteller::ArtikelMaterialToExchangeItem(const IPosTabEntry& entry, Item& item) {
  const Y_TechnikTeil* const technik = Y_TechnikTeil::Von(&entry);
  Y_MaterialListe liste;
  // A technical article with an empty material list is treated like a plain one: the article
  // itself becomes the single record, with the entry's quantity and purchase price.
  if (!technik || technik->GetMaterialListe().IsEmpty()) {
    liste.AddTail(Ermittler::AlsMaterial(entry, entry.GetMenge().GetValue(),
                                         entry.GetArtikelPreis().GetEKPreis(m_ansicht),
                                         YArtikelDatenVon(entry)->m_montageArt));
    // The price was already asked for in m_ansicht, so the list goes straight to YAddList.
    // MateriallisteToExchangeItem would convert it once more, as if it were still in the company's
    // currency.
    return YAddList(item, L"materialliste", liste);
  }
  liste.AddTail(Ermittler::AlsMaterial(entry, technik->GetMaterialListe()));
  return MateriallisteToExchangeItem(std::move(liste), item);
}

// ---- Constructions and attachments

bool Ersteller::KonstruktionToExchangeItem(Y_KonstruktionsEntry& konstruktion, Item& item) {
  AddAuswertung(konstruktion, item);
  item.AddItem(L"onlinenummer", konstruktion.GetPosNbrOnline().ToString());
  item.AddItem(L"tecmoddate", konstruktion.GetQorvPosInfo());
  // Either flag is enough here, so compact data has the pictures of constructions even without
  // Mode_Bilder. Articles and the entries below a position ask for Mode_Bilder alone.
  bool ok = !HasMode(Mode_Bilder | Mode_Kompakt) || PictureToExchangeItem(konstruktion.GetPicture(), item);
  AddTechnikArchive(konstruktion, item);
  ok &= Y_DruckItem::AddLeistung(item, konstruktion);
  AddCeTexte(konstruktion.GetCETextListe(), item);
  ok &= TypUndKeyToExchangeItem(konstruktion, item);
  ok &= KonstruktionsMaterialToExchangeItem(konstruktion, item);
  if (!HasMode(Mode_Kompakt)) BearbeitungsAnweisungenToExchangeItem(konstruktion.GetBearbeitungsListe(), item);
  return ok;
}

// One without a material list is bought whole: once, with its surcharges, and with its installation as a record apart.
bool Ersteller::KonstruktionsMaterialToExchangeItem(Y_KonstruktionsEntry& konstruktion, Item& item) {
  if (!konstruktion.GetMaterialListe().IsEmpty())
    return MateriallisteToExchangeItem(konstruktion.GetMaterialListe(), item);
  const auto preis = konstruktion.CreatePreisBearbeiter(m_ansicht, Y_PosTabEntryPreis::KalkLevel());
  if (!preis) return YFail(GetError(), L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", konstruktion);
  // The installation is taken off the first record because it gets one of its own. With a purchase
  // price of 500 and an installation of 80 the records are 420 and 80, together 500 again. With an
  // installation of 0 there is a single record of 500.
  const Y_Currency einkauf = preis->GetEpEigenenEinkauf(Y_KostenAnteil::Artikel),
                   montage = preis->GetEpEigenenEinkauf(Y_KostenAnteil::Montage);
  Y_MaterialListe liste;
  liste.AddTail(Ermittler::AlsMaterial(konstruktion, 1.0, einkauf - montage));
  if (!montage.IsZero())
    liste.AddTail(Ermittler::AlsMaterial(konstruktion, 1.0, montage, Y_AtMontageArt::Eigenmontage()));
  return YAddList(item, L"materialliste", liste);
}

bool Ersteller::AnbauToExchangeItem(Y_AnbauEntry& anbau, Item& item) {
  AddAuswertung(anbau, item);
  item.AddItem(L"service_obj", anbau.IsServiceBased());
  bool ok = true;
  // For other attachments these fields are missing, not empty; "service_obj" tells a reader which
  // case it is.
  if (anbau.IsServiceBased()) {
    AddTechnikArchive(anbau, item);
    ok &= YAddObject(item, L"anbau_massvorgaben", anbau.GetAnbauMassVorgaben());
    ok &= YAddObject(item, L"technikposstatus", anbau.GetTechnikPosStatus());
  }
  ok &= TypUndKeyToExchangeItem(anbau, item);
  if (!anbau.GetMaterialListe().IsEmpty()) return MateriallisteToExchangeItem(anbau.GetMaterialListe(), item) && ok;

  const auto preis = anbau.CreatePreisBearbeiter(m_ansicht, Y_PosTabEntryPreis::Default());
  if (!preis) return YFail(GetError(), L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", anbau);
  Y_MaterialListe liste;
  // Unlike a construction, an attachment is written in its own quantity and as one record, with no
  // installation split off. Its price was worked out in m_ansicht, so no conversion follows.
  liste.AddTail(Ermittler::AlsMaterial(anbau, anbau.GetMenge().GetValue(), preis->GetEkPreis()));
  return YAddList(item, L"materialliste", liste) && ok;
}

void Ersteller::AddTechnikArchive(const Y_KonstruktivTeil& teil, Item& item) const {
  // Constructions and attachments both rely on this test; their methods do not ask for the mode
  // before calling.
  if (HasMode(Mode_Kompakt)) return;
  item.AddItem(L"technikdaten", X_Blob(teil.GetTechnikdaten()));
  item.AddItem(L"grunddaten", X_Blob(teil.GetGrunddaten()));
}

bool Ersteller::TypUndKeyToExchangeItem(const Y_KonstruktivTeil& teil, Item& item) {
  // The list is added even when there is no type, and then stays empty, which is no failure. With
  // a type, LowerClassName gives the name under which it is stored.
  auto& infos = item.AddNew<Liste>(L"technikinfos");
  const Y_TechnikTypenInfo* const typ = teil.GetTechnikInfos().GetTechnikTypenInfo();
  const bool ok = !typ || YAddObject(infos, typ->LowerClassName(), *typ);
  return TechnikKeyToExchangeItem(teil.GetTechnicKey(), item) && ok;
}
