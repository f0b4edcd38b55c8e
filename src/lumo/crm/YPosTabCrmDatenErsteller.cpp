/*
 * Turns the entries of a position table into exchange items with base data, long text, VAT and
 * prices. DoWork stores the text format and hands the table to VisitPosTab, whose tree walk comes
 * back to EntryToExchangeItem for an entry. There the text is fetched first, then base data and
 * prices are written. The VAT settings in m_mwst are dereferenced on the way, so they have to be
 * set before an entry is written.
 */
#include "lumo/crm/YPosTabCrmDatenErsteller.h"

#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YZubehoerPreis.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YDatenExportHelper.h"

using Ersteller = Y_PosTabCrmDatenErsteller;

namespace {
struct StueckPreise {
  Y_Currency Basis, Grund, Artikel;
};

// Of the entry's own article and of the entries that are settled into it
StueckPreise GetStueckPreise(const Y_PosTabEntryPreis& preis) {
  using enum Y_PreisBereich;
  constexpr auto basis = Y_PreisKomponente::BasisPreis, grund = Y_PreisKomponente::GrundPreis;
  // Starts with the entry's own article share. A position then adds three settled areas, an
  // accessory its parts list, and an entry of neither type keeps its own share. With an own
  // article price of 100, settled accessories of 20 and settled surcharges of 5, Artikel ends at
  // 125.
  StueckPreise summe{preis.GetEpAnteilArtikel(basis), preis.GetEpAnteilArtikel(grund), preis.GetEpAnteilArtikel()};
  const auto add = [&](const StueckPreise& teil) {
    summe = {summe.Basis + teil.Basis, summe.Grund + teil.Grund, summe.Artikel + teil.Artikel};
  };
  if (const auto* const position = dynamic_cast<const Y_PositionsPreis*>(&preis))
    for (const Y_PreisBereich bereich : {VerrechnetesZubehoer, VerrechneteZuschlaege, VerrechneteAnbauten})
      add({position->GetEpAnteil(basis, bereich), position->GetEpAnteil(grund, bereich),
           position->GetEpAnteil(bereich)});
  if (const auto* const zubehoer = dynamic_cast<const Y_ZubehoerPreis*>(&preis))
    add({zubehoer->GetEpAnteilStkListe(basis), zubehoer->GetEpAnteilStkListe(grund),
         zubehoer->GetVerrechnetenStkListBetrag()});
  return summe;
}
}  // namespace

// The delegated constructor runs first and with a null target, so its AddVersion comes before
// "belegpositionen" exists. The call here has to follow CreateEigenesZiel.
Ersteller::Y_PosTabCrmDatenErsteller(IWorkerThread* thread) : Y_PosTabCrmDatenErsteller(nullptr, thread) {
  CreateEigenesZiel(L"belegpositionen");
  AddVersion(GetPosTabDataVersionNbr());
}

// GetError() comes from the first base class, which must therefore stay ahead of the tree writer
// in the class declaration.
Ersteller::Y_PosTabCrmDatenErsteller(Item* ziel, IWorkerThread* thread)
    : Y_CrmDatenErstellerBasis(ziel, thread), Y_PosTabBaumErsteller({}, GetError()) {
  AddVersion(GetPosTabDataVersionNbr());
}

bool Ersteller::DoWork(Y_PosTab* posTab, const Y_AtLangtextExportFormat& langText, const Y_AtPictureExportFormat&) {
  m_langTextFormat = langText;
  return posTab ? VisitPosTab(posTab)
                : YFail(GetError(), L"LUMO_ERR_REF_POSDATEN_nullptr_KEY");  // the key is spelled so
}

bool Ersteller::EntryToExchangeItem(IPosTabEntry& entry, Kinds, Item& item) {
  IRTFStream text;
  // Without a text the entry fails before a field is written. After that a failure in the base
  // data is remembered, but the prices are still added.
  if (!entry.GetLangText(text, m_ansicht)) return false;
  const bool ok = BaseDataToExchangeItem(entry, text, item);
  return PreisDataToExchangeItem(entry, item) && ok;
}

bool Ersteller::BaseDataToExchangeItem(const IPosTabEntry& entry, const IRTFStream& text, Item& item) {
  item.AddItem(L"id", entry.GetKid());
  item.AddItem(L"classname", entry.LowerClassName());
  item.AddItem(L"alternativ", YGetGezeigteArt(entry).IsAlternativ());
  item.AddItem(L"bedarf", YGetGezeigteArt(entry).IsBedarf());
  item.AddItem(L"vkartikelnummer", entry.GetArtikelNr());
  item.AddItem(L"stueck", entry.GetStueck());
  bool ok = MwstDataToExchangeItem(entry.GetIdMwstKey(), entry.GetIdMwst2Key(), *m_mwst, item);
  ok &= Y_DatenExportHelper::MengeToExchangeItem(entry.GetMenge(), item);
  return LangTextToExchangeItem(text, item) && ok;
}

bool Ersteller::PreisDataToExchangeItem(IPosTabEntry& entry, Item& item) {
  const auto preis = entry.CreatePreisBearbeiter(m_ansicht, Y_PosTabEntryPreis::KalkLevel());
  // Nothing of the price part, not even the position number, is written when there is no price
  // editor.
  if (!preis) return YFail(GetError(), L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", entry);
  item.AddItem(L"positionsnummer", GetPosNummer(entry));
  if (!entry.IsPosition()) item.AddItem(L"intern", IsIntern(entry));
  item.AddItem(L"basispreis", preis->GetVkBasisPreis().GetValue());
  item.AddItem(L"grundpreis", preis->GetGrundPreis().GetValue());
  item.AddItem(L"artikelpreis", preis->GetArtikelPreis().GetValue());

  // A position has its own line in any case, another entry if it is shown and not internal. An
  // internal accessory therefore gets its three unit prices above, but zeros in the "pos_" fields.
  const bool eigeneZeile = entry.IsPosition() || (!IsIntern(entry) && entry.IsAusgewiesen());
  const StueckPreise stueck = eigeneZeile ? GetStueckPreise(*preis) : StueckPreise();
  item.AddItem(L"pos_basispreis", stueck.Basis);
  item.AddItem(L"pos_grundpreis", stueck.Grund);
  item.AddItem(L"pos_artikelpreis", stueck.Artikel);
  return true;
}

// Works upwards through the owners. The place is GetAnzahlGeschrieben plus one, so a count of 2
// gives place 3; the result depends on the moment in the run when it is asked.
Y_LStringW Ersteller::GetPosNummer(const IPosTabEntry& entry) const {
  if (entry.IsPosition()) return entry.GetPosNbr().ToString();
  const auto stelle = [&](const IPosTabEntry& von) { return MakeString(GetAnzahlGeschrieben(von) + 1); };
  const IPosTabEntry& owner = *entry.GetOwner();
  if (entry.IsPosExtension()) return YTextOf(L"CRM_POSNR_ZUSCHLAG", {GetPosNummer(owner), stelle(entry)});
  if (entry.IsZubehoer()) return YTextOf(L"CRM_POSNR_ZUBEHOER", {GetPosNummer(owner), stelle(entry)});
  // Whatever is left counts as an accessory of an accessory and needs an owner that has an owner
  // itself. The number is taken from two levels up, because GetPosNummer(owner) would already
  // contain the owner's place.
  return YTextOf(L"CRM_POSNR_FOLGEZUBEHOER", {GetPosNummer(*owner.GetOwner()), stelle(owner), stelle(entry)});
}
