/*
 * Works out what a rounded document comes to without some of its sources, and what to make up when
 * their goods come or go. YGetSummeOhne takes the present sum if none of their goods are in,
 * subtracts their sums if they are in completely and added their own, and else recalculates on a
 * copied table. Its result goes to YGetFehlendes, which answers the gap in gross, or to
 * YBehalteSummeOhne, which adjusts the document's balancing line. Both work for the two currency
 * views.
 */
#include "lumo/totals/YSummeOhne.h"

#include "lumo/agreements/YGeltungsbereich.h"
#include "lumo/agreements/YRestDerRundung.h"
#include "lumo/agreements/YVereinbartes.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totals/YPosTabSummenErsteller.h"
#include "lumo/totals/YSumTabSummenAktualisierer.h"
#include "lumo/totals/YTeilung.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/core/YContains.h"
#include "platform/trade/YWaehrung.h"

namespace {
Y_Summe GetSumme(const IBeleg& beleg, Y_LumoAnsicht ansicht) {
  return {beleg.GetBelegNettoSumme(ansicht), beleg.GetBelegBruttoSumme(ansicht)};
}
// The table must hold both a net-sum and a gross-sum line.
Y_Summe GetSumme(const Y_SumTab& summen, Y_LumoAnsicht ansicht) {
  return {summen.FindNettoSummenEntry()->GetEndBetrag(ansicht), summen.FindBruttoSummenEntry()->GetEndBetrag(ansicht)};
}

using Andere = std::vector<const IBeleg*>;
Y_Summe GetSumme(const Andere& belege, Y_LumoAnsicht ansicht) {
  Y_Summe summe;
  Y_Teilung::Belege ganze;
  // The sum runs over the documents that AddGanzen gathers, not over the list itself.
  for (const IBeleg* beleg : belege) Y_Teilung::AddGanzen(ganze, *beleg);
  for (const IBeleg* ganzer : ganze) summe = summe + GetSumme(*ganzer, ansicht);
  return summe;
}

// Ten of ten pieces pass, nine of ten do not; an empty list passes.
bool HatAlleStuecke(const IBeleg& beleg, const Andere& andere) {
  return std::ranges::all_of(andere, [&](const IBeleg* anderer) {
    return beleg.GetAusVorgaengerUebernommenePosStkZahl(anderer->GetKid()) == anderer->GetPosStkZahl();
  });
}

// Not the opposite of HatAlleStuecke: with four of ten pieces taken over, both are false.
bool HatKeines(const IBeleg& beleg, const Andere& andere) {
  const Y_Kid_Set quellen = YGetQuellen(beleg);
  return std::ranges::none_of(andere, [&](const IBeleg* anderer) { return quellen.Contains(anderer->GetKid()); });
}

// The totals without their goods and what makes them round
std::unique_ptr<Y_SumTab> CreateSummenOhne(const IBeleg& beleg, const Andere& andere) {
  std::unique_ptr<Y_SumTab> ohne = beleg.GetSummenDaten()->CreateCopy(nullptr);
  if (!ohne) return {};
  // The copied sums still include the others' goods, so they are rebuilt from the positions that
  // do not come from them.
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) ohne->GetPositionsNettoSummen(ansicht).RemoveAll();
  for (IPositionEntry* position : *beleg.GetPositionsDaten()) {
    Y_PosTabSummenErsteller summen;
    if (YContains(andere, position->GetVorgaengerBelegId(), &IBeleg::GetKid)) continue;
    if (!summen.DoWork(position)) return {};
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
      ohne->GetPositionsNettoSummen(ansicht).AddCondensed(summen.GetPositionsNettoSummen(ansicht));
  }
  // A line goes only if one and the same other document both has its key and is rounded by it.
  ohne->EntferneAlle([&](const ISumTabEntry& zeile) {
    return std::ranges::any_of(andere, [&](const IBeleg* anderer) {  // not what another order of their quote has
      return anderer->GetSummenDaten()->pFindKey(zeile.GetKid()) && YIsRundung(zeile, *anderer);
    });
  });
  // Must come last, as the end amounts copied from the document still count what was just taken
  // out.
  return Y_SumTabSummenAktualisierer().DoWork(ohne.get()) ? std::move(ohne) : nullptr;
}

// They have not where the document has goods, prices or percentages of its own.
bool HabenEigeneSummeAddiert(const Andere& andere, const IBeleg& beleg, const IBeleg& herkunft) {
  // Percentages that are missing do no harm as long as they all apply after VAT.
  const auto hatGleiches = [&](const IBeleg* anderer) {
    return YHatGleicheZuAbschlaege(*beleg.GetSummenDaten(), *anderer, herkunft, beleg, true) &&
           std::ranges::all_of(Y_Vereinbartes::GetFehlendeProzente(beleg, *anderer, beleg),
                               &ISumTabEntry::IsZuAbschlagNachMwstEntry);
  };
  return HatAlleStuecke(beleg, andere) && std::ranges::all_of(andere, hatGleiches) &&
         Y_Teilung(beleg).Bilanziere().hatAlleWare;
}
}  // namespace

// With a part of the other one, it is added up without his goods and what makes him round. With all of him it is what
// he leaves of the sum, if he has added his own: the VAT on fixed amounts may have moved between the rates.
std::optional<Y_SummeOhne> YGetSummeOhne(const IBeleg& beleg, const IBeleg* quelle) {
  // A contract is copied, and a link of a chain deducts what others have billed.
  if (!quelle || quelle->IsVertrag() || !Y_Teilung::IsGerundet(&beleg) || YIsInEinerKette(beleg)) return {};
  const IBeleg* const herkunft = YFindHerkunft(beleg);
  if (!herkunft) return {};
  const Andere andere =  // a delivery note hands on the pieces of its orders
      quelle->IsLieferschein() ? YGetQuellenWie(*quelle, *herkunft, {}) : Andere{quelle};
  Y_Kid_Set kids;
  for (const IBeleg* anderer : andere) kids.Add(anderer->GetKid());
  if (kids.Contains(herkunft->GetKid())) return {};  // its freight and discounts stay when it goes
  // Emptiness is tested first because andere[0] is read next.
  if (andere.empty() || YGetQuellenWie(beleg, *andere[0], kids).empty()) return {};
  const auto summe = YJeAnsicht([&](Y_LumoAnsicht ansicht) { return GetSumme(beleg, ansicht); });
  // None of their goods are in yet, so the present sum is already the one without them.
  if (HatKeines(beleg, andere)) return Y_SummeOhne{andere, summe};
  // A sum of 1,500.00 less their 500.00 leaves 1,000.00, with no new calculation of VAT.
  if (HabenEigeneSummeAddiert(andere, beleg, *herkunft))
    return Y_SummeOhne{andere, YJeAnsicht([&](Y_LumoAnsicht a) { return summe[a] - GetSumme(andere, a); })};

  const std::unique_ptr<Y_SumTab> ohne = CreateSummenOhne(beleg, andere);
  if (!ohne) return {};
  return Y_SummeOhne{andere, YJeAnsicht([&](Y_LumoAnsicht ansicht) { return GetSumme(*ohne, ansicht); })};
}

std::optional<Y_JeAnsicht<Y_Currency>> YGetFehlendes(const IBeleg& beleg, const Y_SummeOhne& ohne, bool hatAlleWare) {
  const bool istWeg = HatKeines(beleg, ohne.Andere);
  if (!istWeg && !(hatAlleWare && HatAlleStuecke(beleg, ohne.Andere))) return {};
  // When they are gone the target is ohne.Summe alone, else their own sums come on top: 1,000.00 +
  // 500.00 - 1,499.99 gives 0.01 lacking. A negative result is too much.
  const auto fehlt = YJeAnsicht([&](Y_LumoAnsicht ansicht) {
    return ohne.Summe[ansicht] + (istWeg ? Y_Summe() : GetSumme(ohne.Andere, ansicht)) - GetSumme(beleg, ansicht);
  });
  // With a smallest amount of 0.01, a net gap of 0.02 still passes and 0.03 does not. Only the
  // company's view is tested.
  if (!istWeg && fehlt.Mandant.netto.Abs() > beleg.GetWaehrung(Y_LumoAnsicht::Mandant()).GetKleinstenBetrag() * 2)
    return {};
  return YJeAnsicht([&](Y_LumoAnsicht ansicht) { return fehlt[ansicht].brutto; });
}

bool YBehalteSummeOhne(IBeleg& beleg, const Y_SummeOhne& ohne) {
  const std::unique_ptr<Y_SumTab> summen = CreateSummenOhne(beleg, ohne.Andere);
  Y_ZuAbschlagEntry* const zeile = beleg.GetSummenDaten()->FindBruttoSummenEntry()->GetRefZuAbschlagEntry();
  // If the balancing line went out with the others' rounding, or no trial table could be made, the
  // document stays as it is and this is no error.
  if (!summen || !zeile || !summen->pFindKey(zeile->GetKid())) return true;
  const auto ziel = YJeAnsicht([&](Y_LumoAnsicht ansicht) { return ohne.Summe[ansicht].brutto; });
  if (ziel == YJeAnsicht([&](Y_LumoAnsicht ansicht) { return GetSumme(*summen, ansicht).brutto; })) return true;
  // The balance is sought on the trial table. The document changes only when the line found is
  // copied over its own, and its totals have to be updated after that.
  const Y_ZuAbschlagEntry* const passende = Y_BruttoSummenController::StelleAusgleich(*summen, ziel);
  return !passende || (zeile->CopyFrom(passende) && beleg.AktualisiereSummenUndZahlung());
}
