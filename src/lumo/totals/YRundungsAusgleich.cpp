#include "lumo/totals/YRundungsAusgleich.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/prices/YBetrag.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totals/YTeilung.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/core/YAnswerScope.h"
#include "platform/trade/YWaehrung.h"

namespace {
constexpr Y_LumoAnsicht s_mandant = Y_LumoAnsicht::Mandant(), s_gp = Y_LumoAnsicht::Gp();
using Betraege = Y_JeAnsicht<Y_Currency>;

// Null: somebody has agreed on something else here, or there is more to come.
std::optional<Betraege> FindFehlendes(const IBeleg& beleg, const Y_Teilung& teilung,
                                      const std::optional<Y_SummeOhne>& ohne) {
  const Y_Teilung::Bilanz alle = teilung.Bilanziere();
  if (alle.istKomplett) return alle.fehlt;
  if (const auto fehlt = ohne ? YGetFehlendes(beleg, *ohne, alle.hatAlleWare) : std::nullopt) return fehlt;
  if (alle.fehltNurMwst && teilung.HatMehrereTeile()) return alle.fehlt;
  // Who has all of the whole by itself is as round, whatever is charged beside it: freight once more.
  const Y_Teilung::Bilanz eigene = Y_Teilung(Y_Teilung::GetGanze(beleg), beleg).Bilanziere();
  return eigene.istKomplett ? std::optional(eigene.fehlt) : std::nullopt;
}

// Also by nothing: what is made from the document will ask for it, and a line that was adjusted once tells when the
// amount that it taxes changes.
void PasseMwstAn(const IBeleg& beleg, const Y_JeAnsicht<Y_Currency>& betrag) {
  const auto groesste = YJeAnsicht([&](Y_LumoAnsicht ansicht) {
    return Y_BruttoSummenController::FindGroessteMwst(*beleg.GetSummenDaten(), ansicht);
  });
  for (ISumTabEntry* zeile : *beleg.GetSummenDaten())
    if (Y_MwstSummenEntry* mwst = zeile->GetMwstSummenEntry())
      mwst->SetAnpassungsBetragTo(YJeAnsicht(
          [&](Y_LumoAnsicht ansicht) { return mwst == groesste[ansicht] ? betrag[ansicht] : Y_Currency(); }));
}

bool TrageAufZeile(IBeleg& beleg, const Y_JeAnsicht<Y_Currency>& ziel) {
  Y_BruttoSummenController::StelleAusgleich(*beleg.GetSummenDaten(), ziel);
  PasseMwstAn(beleg, {});  // again: the line has changed what they tax
  if (!beleg.AktualisiereSummenUndZahlung()) return false;
  const Y_Currency rest = ziel.Gp - beleg.GetBelegBruttoSumme(s_gp);  // a cent, as the line is taxed
  if (rest.IsZero()) return true;
  PasseMwstAn(beleg, {.Gp = rest});
  return beleg.AktualisiereSummenUndZahlung();
}

// VAT may differ from its rate by less than one unit: who reads an e-invoice checks that. More goes where nothing is
// taxed, to the line that makes up for it. So does a cent less where there is no VAT yet: that is never negative.
bool PasstInMwst(const Y_SumTab& summen, Y_LumoAnsicht ansicht, Y_Currency betrag) {
  const Y_MwstSummenEntry* const mwst = Y_BruttoSummenController::FindGroessteMwst(summen, ansicht);
  return mwst && betrag.Abs() < Y_Currency(1, 0) &&
         (mwst->GetZuschlagBetrag(ansicht) + betrag).ToDouble() * mwst->GetAusgangsBetrag(ansicht).ToDouble() >= 0;
}

bool Ergaenze(IBeleg& beleg, Betraege fehlt) {
  Betraege inMwst;
  for (const Y_LumoAnsicht a : y_beideAnsichten)
    if (PasstInMwst(*beleg.GetSummenDaten(), a, fehlt[a])) inMwst[a] = std::exchange(fehlt[a], {});
  PasseMwstAn(beleg, inMwst);
  if (inMwst != Betraege() && !beleg.AktualisiereSummenUndZahlung()) return false;
  if (fehlt == Betraege()) return true;

  // Where the customer owes the VAT, a line of its own makes up for that, as in the whole, but never stands alone. Nor
  // is a yen left of it in a final invoice, when the ones before have billed everything.
  if (beleg.GetBelegBruttoSumme(s_mandant).IsZero())
    return beleg.GetBelegBruttoSumme(s_gp).IsZero() ||
           !beleg.GetSummenDaten()->FindBruttoSummenEntry()->GetRefZuAbschlagEntry() || TrageAufZeile(beleg, {});
  return TrageAufZeile(beleg, YJeAnsicht([&](auto a) { return beleg.GetBelegBruttoSumme(a) + fehlt[a]; }));
}
}  // namespace

bool YGleicheRundungAus(IBeleg& beleg, const std::optional<Y_SummeOhne>& ohne) {
  const Y_AnswerScope answers(Y_AnswerScope::Step);
  const bool gerundet =
      ((ohne && Y_Teilung::IsGerundet(&beleg)) || Y_Teilung::IsVonGerundetem(beleg)) && !YFehltAbzug(beleg);
  const Y_Teilung teilung = gerundet ? Y_Teilung(beleg) : Y_Teilung();
  if (!answers.AreComplete()) {  // the cent of one that cannot be read would go astray: the next update asks again
    beleg.GetSummenDaten()->RequestAusgleich();
    return true;
  }
  if (!gerundet) return true;

  const std::optional<Betraege> fehlendes = FindFehlendes(beleg, teilung, ohne);
  if (!fehlendes && ohne && !YBehalteSummeOhne(beleg, *ohne)) return false;
  Betraege fehlt = fehlendes.value_or(Betraege());
  // A customer with another rate of exchange by now, or who pays in the company's currency, owes what that expects.
  if (!teilung.HatUeberall(beleg.GetGpWaehrung())) {
    const auto umgerechnet = YUmgerechnet(fehlt.Mandant, &beleg.GetMandantenWaehrung(), &beleg.GetGpWaehrung());
    if (!umgerechnet) return false;
    fehlt.Gp = *umgerechnet;
  }
  // A sum that was typed for the whole, or before that grew, is not what the others leave.
  if (Y_BruttoSummenEntry* const brutto = beleg.GetSummenDaten()->FindBruttoSummenEntry())
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
      if (!fehlt[ansicht].IsZero()) brutto->ForgetRundung(ansicht);
  return Ergaenze(beleg, fehlt);
}

void YVergissRundungDerAnderen(IBeleg& kopie, const IBeleg& quelle) {
  Y_SumTab& summen = *kopie.GetSummenDaten();
  std::vector<Y_MwstSummenEntry*> angepasste;
  for (ISumTabEntry* zeile : summen)
    if (Y_MwstSummenEntry* mwst = zeile->GetMwstSummenEntry(); mwst && mwst->IsAngepasst()) angepasste.push_back(mwst);
  if (angepasste.empty()) return;
  if (kopie.ContainsUebernommenePositionen() || !summen.GetHerkunftsBelegId().IsNull()) return;  // still one of them
  const Y_BruttoSummenEntry* const brutto = summen.FindBruttoSummenEntry();
  if (brutto && std::ranges::any_of(y_beideAnsichten, [&](auto a) { return brutto->IsGerundet(a); })) return;
  const Y_Teilung::Belege ganze = Y_Teilung::GetGanze(quelle);
  if (ganze.empty() || Y_Teilung(ganze, kopie).Bilanziere().istKomplett) return;
  for (Y_MwstSummenEntry* mwst : angepasste) mwst->SetZuschlagProzentTo(mwst->GetZuschlagPrz());  // at its rate
}
