/*
 * Searches for the amount of one surcharge or discount line that brings the gross sum of a totals
 * table to a target. ChangeBruttoSummeTo copies the table, finds or appends the line and leaves it
 * to Search to vary the net amount, with all totals renewed after each change; if that fails, the
 * copy is written back. StelleAusgleich goes the same way for the company's view and then adds
 * what lacks in the customer's view. All steps change the one table, so sums must be read anew
 * after each of them.
 */
#include "lumo/totals/YBruttoSummenController.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totals/YSumTabSummenAktualisierer.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/core/YAnswerScope.h"
#include "platform/trade/YPreis.h"

namespace {
// Bounds the loop in Search, which otherwise ends on a hit, a failure or a shortfall that comes
// again.
constexpr int s_meisteVersuche = 1000;
}  // namespace

bool Y_BruttoSummenController::ChangeBruttoSummeTo(Y_Currency ziel) {
  return m_sumTab && ChangeBruttoSummeTo(m_sumTab->FindBruttoSummenEntry(), ziel);
}

bool Y_BruttoSummenController::ChangeBruttoSummeTo(Y_BruttoSummenEntry* zeile, Y_Currency ziel) {
  if (!m_sumTab || !zeile) return false;
  // Must be taken before the first change, as it is the only source for the way back.
  const std::unique_ptr<Y_SumTab> vorher = m_sumTab->CreateCopy(nullptr);
  Y_ZuAbschlagEntry* ausgleich = zeile->GetRefZuAbschlagEntry();
  if (!ausgleich) {
    auto neue = std::make_unique<Y_ZuAbschlagEntry>(zeile->GetNeueAusgleichId(), m_sumTab);
    ausgleich = neue.get();
    ausgleich->SetZuschlagBetragTo(m_ansicht, {});
    Y_MultiLanguageRTFText name;  // on paper
    const Y_AnswerScope answers(Y_AnswerScope::Step);
    Y_BelegManager::GetRundungsText(name, ausgleich->GetGpIsoSprachCode(), ausgleich->GetMandantenIsoSprachCode());
    // The new line is not in the table yet, so there is nothing to restore here.
    if (!answers.AreComplete()) return false;  // it would have none for good
    ausgleich->SetMultiLanguageDruckTxt(name);
    if (!m_sumTab->AppendZuAbschlagEntry(std::move(neue))) return false;
  }
  ausgleich->SetNurMitWare(std::ranges::any_of(
      m_sumTab->GetPositionsNettoSummen(Y_LumoAnsicht::Mandant()),
      [](const auto& summe) { return !summe.NettoSumme.IsZero(); }));  // else the sum is all there is
  if (Search(*ausgleich, ziel)) return zeile->SetGerundet(m_ansicht, ziel, ausgleich->GetKid());

  // The lines are restored in place and the table is not exchanged, so that pointers to them and
  // to the table stay valid.
  for (ISumTabEntry* eigene : *m_sumTab) eigene->CopyFrom(vorher->pFindKey(eigene->GetKid()));
  // Only a line that the copy does not know was appended here. One that existed before stays, with
  // its old values.
  if (Y_ListPos pos; !vorher->pFindKey(ausgleich->GetKid()) && m_sumTab->pFindKey(ausgleich->GetKid(), pos))
    m_sumTab->RemoveEntry(pos);
  Y_SumTabSummenAktualisierer().DoWork(m_sumTab);
  return false;
}

Y_ZuAbschlagEntry* Y_BruttoSummenController::StelleAusgleich(Y_SumTab& summen, const Y_JeAnsicht<Y_Currency>& ziel) {
  Y_BruttoSummenController controller(Y_LumoAnsicht::Mandant(), &summen);
  // Makes CheckZuschlag accept a surcharge beside several rates of VAT.
  controller.m_zuschlagErlaubt = true;
  if (!controller.ChangeBruttoSummeTo(ziel.Mandant)) return nullptr;
  const Y_BruttoSummenEntry& brutto = *summen.FindBruttoSummenEntry();
  Y_ZuAbschlagEntry* const ausgleich = brutto.GetRefZuAbschlagEntry();
  if (!ausgleich) return nullptr;
  constexpr Y_LumoAnsicht gp = Y_LumoAnsicht::Gp();
  const double summe = brutto.GetEndBetrag(gp).ToDouble();
  // The share of net in gross, to turn a gross lack into a net one: with 100.00 net in 119.00
  // gross, a lack of 1.19 becomes 1.00. A gross sum of zero gives no share, and the lack is taken
  // as it is.
  const double netto = summe == 0 ? 1 : summen.FindNettoSummenEntry()->GetEndBetrag(gp).ToDouble() / summe;
  const Y_Preis fehlt((ziel.Gp - brutto.GetEndBetrag(gp)).ToDouble() * netto, summen.GetWaehrung(gp));
  // Only the customer's amount moves. The company's is handed back unchanged, since the search has
  // just hit its target.
  ausgleich->SetZuschlagBetragTo(ausgleich->GetZuschlagBetrag(gp) + fehlt.GetValue(),
                                 ausgleich->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()));
  return ausgleich;
}

// From a first guess in steps of 1, 0.1 and 0.01. Where rounded VAT jumps over the target, a shortfall comes again
// behind an excess. On the way up it may come twice, too: below a retention, a cent more often changes nothing.
bool Y_BruttoSummenController::Search(Y_ZuAbschlagEntry& ausgleich, Y_Currency ziel) {
  Y_SummenJeMwstListe summen;
  if (!Aktualisiere(summen) || !CheckZuschlag(ausgleich, ziel, summen)) return false;
  // The first guess is the present amount plus the lack without VAT. At 19 percent, a sum of
  // 119.00 and a target of 120.19 give 1.00 more.
  Y_Currency netto = ausgleich.GetZuschlagBetrag(m_ansicht) + OhneMwst(ziel - summen.GetBruttoSumme(), summen);
  Y_Currency schritt(1, 0);
  // The first set holds the shortfalls since the last excess, the second those that an excess has
  // followed.
  std::set<Y_Currency> fehlBetraege, uebersprungene;
  for (int versuch = 0; versuch < s_meisteVersuche; ++versuch) {
    if (!ausgleich.SetZuschlagBetragTo(m_ansicht, netto) || !Aktualisiere(summen)) return false;
    const Y_Currency fehlt = ziel - summen.GetBruttoSumme();
    if (fehlt.IsZero()) return true;
    // An excess moves the collected shortfalls to the other set. If 0.01 lacks, then 0.01 is too
    // much, then 0.01 lacks again, no net cent hits the target, and the largest VAT takes the
    // missing cent.
    if (fehlt < Y_Currency()) uebersprungene.merge(fehlBetraege);
    else if (!uebersprungene.contains(fehlt)) fehlBetraege.insert(fehlt);
    else if (AdaptMwstSumme(fehlt) && Aktualisiere(summen) && summen.GetBruttoSumme() == ziel) return true;
    else break;
    while (schritt > fehlt.Abs()) schritt = schritt / 10;
    const int richtung = fehlt > Y_Currency() ? 1 : -1;
    const auto sichere = std::int64_t(fehlt.Abs().ToDouble() / 2);  // so many steps of 1 cannot pass the target
    // With 7.60 lacking, the half is cut to 3 and the net amount rises by 3 at once; below 2 it is
    // still one whole step. Steps of 0.1 and 0.01 go singly, and the step never grows again.
    netto += (schritt == Y_Currency(1, 0) ? schritt * std::max<std::int64_t>(sichere, 1) : schritt) * richtung;
  }
  return YFail(m_error, L"ERF_ERR_RUNDE_BRUTTOSUMME_UNERREICHBAR", {ziel.ToString()});
}

// Beside several rates of VAT a surcharge would have only one. The line may be a discount that is to be smaller now: so
// it is tried without.
bool Y_BruttoSummenController::CheckZuschlag(Y_ZuAbschlagEntry& ausgleich, Y_Currency ziel,
                                             Y_SummenJeMwstListe& summen) {
  // Reads the sums by reference, so the second call below judges the table as renewed without the
  // line's amount.
  const auto brauchtZuschlag = [&] {
    return !m_zuschlagErlaubt && ziel > summen.GetBruttoSumme() &&
           summen.GetMinMwstPrz(false) < summen.GetMaxMwstPrz(false);
  };
  if (!brauchtZuschlag()) return true;
  if (!ausgleich.SetZuschlagBetragTo(m_ansicht, {}) || !Aktualisiere(summen)) return false;
  return !brauchtZuschlag() || YFail(m_error, L"ERF_ERR_RUNDE_BRUTTOSUMME_MWST_ERR");
}

// At the lowest rate of the table, or at the usual one while it has none
Y_Currency Y_BruttoSummenController::OhneMwst(Y_Currency brutto, const Y_SummenJeMwstListe& summen) const {
  const Y_MwstSettings* const settings = m_sumTab->GetMwstSettings();
  const Y_Prozent satz = summen.IsEmpty() ? Y_MwstBerechner::GetGesamtSatz(settings, settings->GetDefaultMWSTKeyID(),
                                                                           settings->GetDefaultMWSTKey2ID())
                                                .value_or(0.0)
                                          : summen.GetMinMwstPrz(false);
  return Y_MwstBerechner(m_sumTab->GetWaehrung(m_ansicht)).GetNettoBetrag(brutto, satz);
}

bool Y_BruttoSummenController::Aktualisiere(Y_SummenJeMwstListe& brutto) {
  Y_SumTabSummenAktualisierer aktualisierer;
  Y_SumTabSummenErsteller summen;
  const bool aktuell = aktualisierer.DoWork(m_sumTab) && summen.DoWork(m_sumTab);
  m_error.AddTailError(aktualisierer.GetError());
  m_error.AddTailError(summen.GetError());
  // Assigned after a failure too, so the callers test the answer before they read the sums.
  brutto = summen.GetBruttoBetraegeJeMwst(m_ansicht);
  return aktuell;
}

bool Y_BruttoSummenController::AdaptMwstSumme(Y_Currency betrag) {
  Y_MwstSummenEntry* const groesste = FindGroessteMwst(*m_sumTab, m_ansicht);
  return groesste && groesste->SetAnpassungsBetragTo(m_ansicht, betrag);
}

Y_MwstSummenEntry* Y_BruttoSummenController::FindGroessteMwst(const Y_SumTab& table, Y_LumoAnsicht ansicht) {
  Y_MwstSummenEntry* groesste = nullptr;
  // Pairs compare their first part first: the larger VAT wins, and the taxed amount decides only
  // between equal ones. A line must exceed zero in one of them to be chosen.
  std::pair<Y_Currency, Y_Currency> bisher;  // and what it taxes: on two cents there is no VAT yet
  for (ISumTabEntry* zeile : table) {
    Y_MwstSummenEntry* const mwst = zeile->GetMwstSummenEntry();
    if (!mwst || mwst->IsUsedForDoppel()) continue;
    const bool besteuert = mwst->GetZuschlagPrz().GetValue() > 0;
    // At a rate of zero the base does not count, else a large untaxed line could win by it.
    const std::pair groesse(mwst->GetZuschlagBetrag(ansicht).Abs(),
                            besteuert ? mwst->GetAusgangsBetrag(ansicht).Abs() : Y_Currency());
    if (groesse > bisher) bisher = groesse, groesste = mwst;
  }
  return groesste;
}
