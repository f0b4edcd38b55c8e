/*
 * Writes the net and gross turnover of one document into an exchange tree, split by turnover
 * carrier and VAT key. VisitBeleg picks the kinds that count, has the head written, forms the sums
 * and adds an item for each of them. m_art steers both the forming of the sums and the lookup of
 * their carriers. The gross amounts come from the base class, which fits them to the totals that
 * the document shows.
 */
#include "lumo/erp/YBelegUmsatzDatenErsteller.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/process/YIntakt.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totals/YUmsatzSummenErsteller.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YSubItem.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdaten.h"

namespace {
Y_LStringW GetProtokollName(const Y_AtVKBelegArt& art) {  // empty: the kind is no turnover
  if (art.IstRechnung()) return L"Umsatzdata_Rechnung";
  if (art.IstTeilRechnung()) return L"Umsatzdata_Teilrechnung";
  if (art.IstSchlussRechnung()) return L"Umsatzdata_Schlussrechnung";
  if (art.IstGutschrift()) return L"Umsatzdata_Gutschrift";
  return {};
}
}  // namespace

bool Y_BelegUmsatzDatenErsteller::VisitBeleg(IBeleg& beleg) {
  const Y_LStringW name = GetProtokollName(beleg.GetBelegArt());
  // The log name doubles as the filter: for other kinds the visit succeeds and the target stays
  // untouched.
  if (name.IsEmpty()) return true;
  const bool ok = YExportMitSummen(beleg, GetError(), [&] {
    if (!BelegAllgemeinDatenToExchangeItem(&beleg, GetZiel())) return false;
    Y_UmsatzSummenErsteller summen(m_art);
    if (!summen.DoWork(&beleg)) {
      GetError().AddTailErrKey(L"ERF_ERR_DATENAUFBEREITUNG");
      return YFail(GetError(), summen.GetError());
    }
    return BelegSummenDatenToExchangeItem(&beleg, summen, GetZiel());
  });
  if (!ok) return false;
  // Logged after both parts have succeeded, so a half-filled tree does not get here.
  Y_YappfwModulHelper::LogXMLData(name, L"LOG_UMSATZDATA", GetZiel());
  return true;
}

bool Y_BelegUmsatzDatenErsteller::BelegAllgemeinDatenToExchangeItem(const IBeleg* beleg, Y_ExchangeItem* ziel) {
  Item* const item = YItemClass(ziel);
  // The null tests come first because AddRegion needs a real item and document. They return a bare
  // false, while AddRegion sets an error text.
  if (!beleg || !beleg->GetVorgang() || !item || !AddRegion(*item, *beleg, s_ansicht, Land::Ohne)) return false;
  YAddObject(*item, L"belegmwstdaten", beleg->GetMwstSettings());
  AddBelegKennung(*item, *beleg);
  return true;
}

// A sum holds just the id of its carrier, and m_art tells which server knows it. Kinds not named
// here fall through to the cost centres, so a new kind with other carriers needs its own branch.
const Y_Stammsatz* Y_BelegUmsatzDatenErsteller::GetTraeger(const Y_ID& kid) const {
  if (m_art.IsJeErloesKonto() || m_art.IsJeBelegErloesKonto()) return YGetErloesKontenServer().GetEntry(kid);
  if (m_art.IsJeWarengruppe()) return YGetWarenGruppenServer().GetEntry(kid);
  if (m_art.IsJeFibuVertreterProviGruppe()) return YGetProvisionsGruppenServer().GetEntry(kid);
  return YGetFIBUKostenStelleServer().GetEntry(kid);
}

bool Y_BelegUmsatzDatenErsteller::BelegSummenDatenToExchangeItem(const IBeleg* beleg,
                                                                 const Y_UmsatzSummenErsteller& summen,
                                                                 Y_ExchangeItem* ziel) {
  if (!beleg || !YItemClass(ziel)) return false;
  // These are the gross amounts for each VAT key as the document shows them. DetermineBruttoSummen
  // takes them as targets for the calculated ones.
  Y_SumTabSummenErsteller gezeigt;
  if (!gezeigt.DoWork(beleg->GetSummenDaten())) return YFail(GetError(), gezeigt.GetError());
  Y_ZielwertController betraege(&beleg->GetMandantenWaehrung());
  if (!DetermineBruttoSummen(*beleg, summen.GetUmsatzSummen(), &gezeigt.GetBruttoBetraegeJeMwst(s_ansicht), betraege))
    return false;

  const Y_MwstSettings& mwst = beleg->GetMwstSettings();
  const X_Id keiner = Y_KidFactory::GetKidKeinenEintrag();
  auto& liste = YItemClass(ziel)->AddNew<Y_ExchangeItemSequence>(L"teilbelegsummen");
  // betraege has one amount for each sum, in the same order, so the iterator must advance exactly
  // once per item.
  auto brutto = betraege.begin();
  for (const Y_UmsatzSummenListEntry& summe : summen.GetUmsatzSummen()) {
    Item& item = liste.AddNew<Item>(L"teilbelegsumme");
    AddStammsatz(item, {L"umsatztraegerid", L"umsatztraegerkey"}, GetTraeger(summe.IdUmsatzTraeger), keiner);
    AddBetraege(item, summe.NettoSumme, *brutto++);
    AddStammsatz(item, {L"mwststeuerid", L"mwststeuerkey"}, YGetMWSTKeySystemServer().GetEntry(summe.IdMwst), keiner);
    item.AddItem(L"mwststeuerprozent", BerechneMwstPrz(&mwst, summe.IdMwst).GetValue());
    // A second VAT counts if double calculation is active and the sum does not carry the ignore
    // id. Otherwise its names are still written, with keiner as the id and a default X_Double as
    // the rate.
    const bool doppel = mwst.IsDoppelBerechnungAktiv() && summe.IdMwst2 != Y_KidFactory::GetKidIgnoreEintrag();
    AddStammsatz(item, {L"mwststeuer2id", L"mwststeuer2key"},
                 doppel ? YGetMWSTKeySystemServer().GetEntry(summe.IdMwst2) : nullptr, keiner);
    item.AddItem(L"mwststeuerprozent2", doppel ? BerechneMwstPrz(&mwst, summe.IdMwst2).GetValue() : X_Double());
  }
  return true;
}
