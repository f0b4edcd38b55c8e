/*
 * Supplies the shared parts for classes that write a document's booking data into an exchange
 * tree, and works out the gross amounts that go with a list of net sums. Gross amounts are made in
 * two rounds: each is first calculated from its rate, then those with the same VAT keys are
 * adjusted together until they meet a target. The lists involved run parallel, so their order must
 * not change on the way. A caller's target and one made here are filled in the same manner.
 */
#include "lumo/erp/YBuchungsDatenErstellerBasis.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/crm/YBelegUrBelegDatenErsteller.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YSubItem.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YWaehrung.h"
#include "platform/trade/YYtradeModulHelper.h"

Y_BuchungsDatenErstellerBasis::Y_BuchungsDatenErstellerBasis(Item* ziel, IWorkerThread* thread)
    : Y_DataVisitor(thread, ziel) {
  // A null target is accepted here and gets no version entry. Otherwise the entry is made at once,
  // ahead of the data.
  if (ziel) ziel->AddVersionEntry(1);
}

Y_BuchungsDatenErstellerBasis::Y_BuchungsDatenErstellerBasis(const Y_LStringW& eigenesZiel, IWorkerThread* thread)
    : Y_DataVisitor(thread) {
  CreateEigenesZiel(eigenesZiel).AddVersionEntry(1);
}

// ---- Parts of the tree

void Y_BuchungsDatenErstellerBasis::AddStammsatz(Item& item, const Keys& keys, const Y_Stammsatz* satz,
                                                 const X_Id& ohne) {
  // Both names are written even for a null satz, so the layout of the item does not depend on the
  // data.
  item.AddItem(keys.id, satz ? X_Id(satz->GetKid()) : ohne);
  item.AddItem(keys.kurzBez, YGetKurzBez(satz));
}

void Y_BuchungsDatenErstellerBasis::AddBelegKennung(Item& item, const IBeleg& beleg) {
  item.AddItem(L"belegart", beleg.GetBelegArt().Get());
  Y_DruckItem::AddBelegNummer(item, beleg);
}

// The tax is the difference, not a calculation from the rate, so net and tax add up to the gross
// amount exactly: 100.00 and an adjusted 119.01 give 19.01, even at 19 percent.
void Y_BuchungsDatenErstellerBasis::AddBetraege(Item& item, Y_Currency netto, Y_Currency brutto) {
  item.AddItem(L"summe_netto", netto);
  item.AddItem(L"summe_mwst", brutto - netto);
  item.AddItem(L"summe_brutto", brutto);
}

// The names differ from those of AddBetraege, so one item can hold the sums of a part and of the
// whole document.
void Y_BuchungsDatenErstellerBasis::AddBelegSummen(Item& item, Y_Currency netto, Y_Currency brutto) {
  item.AddItem(L"beleg_netto", netto);
  item.AddItem(L"beleg_mwst", brutto - netto);
  item.AddItem(L"beleg_brutto", brutto);
}

bool Y_BuchungsDatenErstellerBasis::AddRegion(Item& item, const IBeleg& beleg, Y_LumoAnsicht ansicht, Land land) {
  // fehlt is the error key for a missing schema, the other members are names in the item. Each
  // view has names of its own, so one item can take both.
  struct Seite {
    Y_LStringW fehlt;
    Keys schema;
    Y_LStringW sprache, land, waehrung;
  };
  static constexpr Seite kunde{L"ERR_BELEG_REGSCHEMA",
                               {L"kundenregionalschemaid", L"kundenregionalschemakurzbez"},
                               L"kundenregionalschemaisosprachcode",
                               L"kundenregionalschemaland",
                               L"kundenwaehrung"};
  static constexpr Seite mandant{L"ERR_BELEG_REGSCHEMA_MANDANT",
                                 {L"mandantenregionalschemaid", L"mandantenregionalschemakurzbez"},
                                 L"mandantenregionalschemaisosprachcode",
                                 L"mandantenregionalschemaland",
                                 L"mandantenwaehrung"};
  const Seite& keys = ansicht.IsMandantActive() ? mandant : kunde;
  const IRegionalschema* const region = beleg.GetRegschema(ansicht);
  // Tested before the first AddItem, so a failure leaves the item unchanged.
  if (!region) return YFail(GetError(), keys.fehlt);
  AddStammsatz(item, keys.schema, region);
  item.AddItem(keys.sprache, beleg.GetIsoSprachCode(ansicht));
  if (land == Land::Mit) item.AddItem(keys.land, YGetKurzBez(region->GetLand()));
  YAddObject(item, keys.waehrung, beleg.GetWaehrung(ansicht));
  return true;
}

bool Y_BuchungsDatenErstellerBasis::AddUrBelege(IBeleg& beleg) {
  // The search gets this object's own target and writes straight into it.
  Y_BelegUrBelegDatenErsteller herkunft(GetZiel(), nullptr);
  return herkunft.DoWork(&beleg) || YFail(GetError(), herkunft.GetError());
}

// ---- Amounts

bool Y_BuchungsDatenErstellerBasis::DetermineBruttoNachSatz(const IBeleg& beleg, const Y_NettoSummenListe& summen,
                                                            Y_ZielwertController& brutto) {
  // Appends one gross amount for each sum, in the same order, so brutto has to be empty before if
  // the indexes are to match. If a rate cannot be found, the amounts before it are already
  // appended.
  for (const Y_NettoSummenListEntry& summe : summen) {
    const auto satz = Y_MwstBerechner::GetGesamtSatz(&beleg.GetMwstSettings(), summe.IdMwst, summe.IdMwst2);
    if (!satz) return YFail(GetError(), L"ERF_ERR_CALCULATING_MWSTSATZ");
    brutto.AddTail(Y_MwstBerechner(&beleg.GetMandantenWaehrung()).GetBruttoBetrag(summe.NettoSumme, *satz));
  }
  return true;
}

bool Y_BuchungsDatenErstellerBasis::DetermineBruttoSummen(const IBeleg& beleg, const Y_NettoSummenListe& summen,
                                                          const Y_SummenJeMwstListe* gezeigt,
                                                          Y_ZielwertController& brutto) {
  // Both VAT keys make the group, so sums with the same first key but different second keys stay
  // apart.
  const auto keys = [](const Y_NettoSummenListEntry& summe) { return std::pair(summe.IdMwst, summe.IdMwst2); };
  Y_NettoSummenListe jeMwst;
  // Nets of 100 for key A, 50 for B and 30 for A become 130 for A and 50 for B.
  for (const Y_NettoSummenListEntry& summe : summen) {
    auto* const gleiche = jeMwst.pFind([&](const auto& andere) { return keys(andere) == keys(summe); }, true);
    if (gleiche) gleiche->NettoSumme += summe.NettoSumme;
    else jeMwst.AddTail(summe);
  }
  Y_ZielwertController ganze(brutto.GetWaehrung());
  // ganze runs parallel to jeMwst, brutto to summen. Both are needed because of rounding: at 19
  // percent two sums of 10.03 give 11.94 each, together 23.88, but their total of 20.06 gives
  // 23.87.
  if (!DetermineBruttoNachSatz(beleg, jeMwst, ganze) || !DetermineBruttoNachSatz(beleg, summen, brutto)) return false;

  // First each VAT key gets the gross amount that the document shows, then its sums share that.
  if (gezeigt) {
    // A key that the document does not show keeps its calculated amount.
    for (std::size_t i = 0; i < jeMwst.size(); ++i)  // a second VAT is shown for all first keys together
      if (const auto* const summe = gezeigt->Find(jeMwst[i].IdMwst, false);
          summe && !beleg.GetMwstSettings().IsDoppelBerechnungAktiv())
        ganze[i] = summe->BruttoSumme;
    // What still separates the groups from the shown total is spread over them. Groups of 154.70
    // and 53.50 with 208.21 shown leave 0.01 to place.
    const Y_Currency ziel = gezeigt->GetBruttoSumme();
    if (!ganze.VerrechneBetrag(ziel - ganze.GetSumme()))  // there is no sum to take it
      return YFail(GetError(), L"ERF_ERR_DIFF_VERRECH_KEY", {ziel.Abs().ToString()});
  }
  // Each group is adjusted in teile and written back through the pointers. These stay valid
  // because brutto does not grow in this loop.
  for (std::size_t i = 0; i < jeMwst.size(); ++i) {
    std::vector<Y_Currency*> gleiche;
    Y_ZielwertController teile(brutto.GetWaehrung());
    for (std::size_t j = 0; j < summen.size(); ++j) {
      if (keys(summen[j]) != keys(jeMwst[i])) continue;
      gleiche.push_back(&brutto[j]);
      teile.AddTail(brutto[j]);
    }
    // For the two sums of 10.03 this is 23.87 - 23.88, so they have to absorb -0.01. teile has at
    // least one entry, since each group came from summen.
    teile.VerrechneBetrag(ganze[i] - teile.GetSumme());
    for (std::size_t j = 0; j < gleiche.size(); ++j) *gleiche[j] = teile[j];
  }
  return true;
}

Y_Prozent Y_BuchungsDatenErstellerBasis::BerechneMwstPrz(const Y_MwstSettings* settings, const Y_ID& key) {
  return Y_BelegManager::GetResultingMwstProzent(settings, key);
}

// The given payment stays as it is: the sums are brought up to date in a copy, which the caller
// owns.
std::unique_ptr<Y_Zahlung> Y_BuchungsDatenErstellerBasis::CreateAktuelleZahlung(const Y_Zahlung& zahlung,
                                                                                const Y_SumTabSummenErsteller& summen) {
  std::unique_ptr<Y_Zahlung> kopie = zahlung.CreateCopy(nullptr);
  kopie->UpdateZahlungsSummen(summen);
  return kopie;
}
