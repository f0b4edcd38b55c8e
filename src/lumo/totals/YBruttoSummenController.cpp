#include "lumo/totals/YBruttoSummenController.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totals/YSumTabSummenAktualisierer.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/core/YErrorHandler.h"

namespace {
constexpr int s_meisteVersuche = 1000;
}

bool Y_BruttoSummenController::ChangeBruttoSummeTo(Y_Currency ziel) {
  return m_sumTab && ChangeBruttoSummeTo(m_sumTab->FindBruttoSummenEntry(), ziel);
}

bool Y_BruttoSummenController::ChangeBruttoSummeTo(Y_BruttoSummenEntry* zeile, Y_Currency ziel) {
  if (!m_sumTab || !zeile) return false;
  const std::unique_ptr<Y_SumTab> vorher = m_sumTab->CreateCopy(nullptr);
  Y_ZuAbschlagEntry* ausgleich = zeile->GetRefZuAbschlagEntry();
  if (!ausgleich) {
    auto neue = std::make_unique<Y_ZuAbschlagEntry>(Y_KidFactory::GetNewKid(), m_sumTab);
    ausgleich = neue.get();
    ausgleich->SetZuschlagBetragTo(m_ansicht, {});
    if (!m_sumTab->AppendZuAbschlagEntry(std::move(neue))) return false;
  }
  if (Suche(*ausgleich, ziel)) return zeile->SetGerundet(m_ansicht, ziel, ausgleich->GetKid());

  for (ISumTabEntry* eigene : *m_sumTab) eigene->CopyFrom(vorher->pFindKey(eigene->GetKid()));
  if (Y_ListPos pos; !vorher->pFindKey(ausgleich->GetKid()) && m_sumTab->pFindKey(ausgleich->GetKid(), pos))
    m_sumTab->RemoveEntry(pos);
  Y_SumTabSummenAktualisierer().DoWork(m_sumTab);
  return false;
}

// From a first guess in steps of 1, 0.1 and 0.01. Where rounded VAT jumps over the target, a shortfall comes again
// behind an excess. On the way up it may come twice, too: below a retention, a cent more often changes nothing.
bool Y_BruttoSummenController::Suche(Y_ZuAbschlagEntry& ausgleich, Y_Currency ziel) {
  Y_SummenJeMwstListe summen;
  if (!Aktualisiere(summen)) return false;
  if (ziel > summen.GetBruttoSumme() && summen.GetAnzahlMwstKeys(false) > 1)
    return YFail(m_error, L"ERF_ERR_RUNDE_BRUTTOSUMME_MWST_ERR");
  const Y_MwstSettings* settings = m_sumTab->GetMwstSettings();
  const Y_Prozent satz = summen.IsEmpty() ? Y_MwstBerechner::GetGesamtSatz(settings, settings->GetDefaultMWSTKeyID(),
                                                                           settings->GetDefaultMWSTKey2ID())
                                                .value_or(0.0)
                                          : summen.GetMinMwstPrz(false);
  Y_Currency netto =
      ausgleich.GetZuschlagBetrag(m_ansicht) +
      Y_MwstBerechner(m_sumTab->GetWaehrung(m_ansicht)).GetNettoBetrag(ziel - summen.GetBruttoSumme(), satz);
  Y_Currency schritt(1, 0);
  std::set<Y_Currency> fehlBetraege, uebersprungene;
  for (int versuch = 0; versuch < s_meisteVersuche; ++versuch) {
    if (!ausgleich.SetZuschlagBetragTo(m_ansicht, netto) || !Aktualisiere(summen)) return false;
    const Y_Currency fehlt = ziel - summen.GetBruttoSumme();
    if (fehlt.IsZero()) return true;
    if (fehlt < Y_Currency()) uebersprungene.merge(fehlBetraege);
    else if (!uebersprungene.contains(fehlt)) fehlBetraege.insert(fehlt);
    else if (AdaptMwstSumme(fehlt) && Aktualisiere(summen) && summen.GetBruttoSumme() == ziel) return true;
    else break;
    while (schritt > fehlt.Abs()) schritt = schritt / 10;
    const int richtung = fehlt > Y_Currency() ? 1 : -1;
    const auto sichere = std::int64_t(fehlt.Abs().ToDouble() / 2);  // so many steps of 1 cannot pass the target
    netto += (schritt == Y_Currency(1, 0) ? schritt * std::max<std::int64_t>(sichere, 1) : schritt) * richtung;
  }
  return YFail(m_error, L"ERF_ERR_RUNDE_BRUTTOSUMME_UNERREICHBAR", {ziel.ToString()});
}

bool Y_BruttoSummenController::Aktualisiere(Y_SummenJeMwstListe& brutto) {
  Y_SumTabSummenAktualisierer aktualisierer;
  Y_SumTabSummenErsteller summen;
  const bool aktuell = aktualisierer.DoWork(m_sumTab) && summen.DoWork(m_sumTab);
  m_error.AddTailError(aktualisierer.GetError());
  m_error.AddTailError(summen.GetError());
  brutto = summen.GetBruttoBetraegeJeMwst(m_ansicht);
  return aktuell;
}

bool Y_BruttoSummenController::AdaptMwstSumme(Y_Currency betrag) {
  Y_MwstSummenEntry* groesste = nullptr;
  for (ISumTabEntry* zeile : *m_sumTab) {
    Y_MwstSummenEntry* mwst = zeile->GetMwstSummenEntry();
    const Y_Currency bisher = groesste ? groesste->GetZuschlagBetrag(m_ansicht) : Y_Currency();
    if (mwst && !mwst->IsUsedForDoppel() && mwst->GetZuschlagBetrag(m_ansicht).Abs() > bisher.Abs()) groesste = mwst;
  }
  return groesste && groesste->SetAnpassungsBetragTo(m_ansicht, betrag);
}

// What was taxed at other rates differs by more than rounding, and stays so.
bool Y_BruttoSummenController::VollendeRunden(const IBeleg& gerundeter, Y_SumTab& table) {
  const Y_SumTab& vorbild = *gerundeter.GetSummenDaten();
  const Y_BruttoSummenEntry* const rund = vorbild.FindBruttoSummenEntry();
  const auto andererSatz = [&](const Y_ID& key, const Y_Prozent& satz, bool doppel) {
    Y_ListPos pos;
    const Y_MwstSummenEntry* const mwst = vorbild.FindMwstSummenEntry(pos, key, false, doppel);
    return !mwst || mwst->GetZuschlagPrz() != satz;
  };
  std::set<const IBeleg*> belege{table.GetOwner()};
  for (const ISumTabEntry* zeile : table) {
    const Y_MwstSummenEntry* const mwst = zeile->GetMwstSummenEntry();
    if (mwst && andererSatz(mwst->GetIdMwstKey(), mwst->GetZuschlagPrz(), mwst->IsUsedForDoppel())) return true;
    const Y_TeilRechnungsEntry* const abzug = zeile->GetTeilRechnungsEntry();
    if (!abzug) continue;
    if (andererSatz(abzug->GetIdMwstKey(), abzug->GetMwstPrz(), false)) return true;
    belege.insert(gerundeter.GetVorgang()->GetBeleg(abzug->GetBelegId()));
  }
  if (!rund || belege.contains(nullptr)) return true;

  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    Y_Currency netto = gerundeter.GetBelegNettoSumme(ansicht), brutto = gerundeter.GetBelegBruttoSumme(ansicht);
    for (const IBeleg* beleg : belege) {
      netto -= beleg->GetBelegNettoSumme(ansicht);
      brutto -= beleg->GetBelegBruttoSumme(ansicht);
    }
    if (!rund->IsGerundet(ansicht) || !netto.IsZero() || brutto.IsZero()) continue;
    Y_BruttoSummenController controller(ansicht, &table);
    if (Y_SummenJeMwstListe summen; controller.AdaptMwstSumme(brutto) && !controller.Aktualisiere(summen))
      return YReportError(controller.GetError());
  }
  return true;
}
