#include "lumo/settlement/YBruttoZielwertController.h"

#include "lumo/settlement/YZielwertController.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totals/YNettoSummenListe.h"
#include "platform/trade/YWaehrung.h"

namespace {
// The target net has fractions of a cent, which the correction takes away again; but among amounts of nearly one size
// it may take them from another one than has got them.
void SettleBruchteile(Y_ZielwertController& controller, Y_NettoSummenListe& summen) {
  controller.RemoveAll();
  for (const Y_NettoSummenListEntry& entry : summen) controller.AddTail(controller.Runde(entry.NettoSumme.ToDouble()));
  if (!controller.KorrigiereRundungsDifferenz(summen.GetNettoSumme())) return;
  for (std::size_t i = 0; i < summen.size(); ++i) summen[i].NettoSumme = controller[i];
}
}  // namespace

Y_BruttoZielwertController::Y_BruttoZielwertController(const Y_MwstSettings* mwst, const Y_Waehrung* waehrung)
    : Y_BruttoZielwertController(mwst, waehrung, waehrung ? waehrung->GetRunder() : nullptr) {}

bool Y_BruttoZielwertController::PasseNettoSummenAn(const Y_Currency& zielBrutto, const Y_Currency& brutto,
                                                    Y_NettoSummenListe& summen) {
  if (!m_mwst) return false;
  if (brutto == zielBrutto || brutto.IsZero()) return true;
  m_logger.Create(m_protokollModus, nullptr);
  m_logger.LogBetrag(L"Von Brutto: ", brutto);
  m_logger.LogBetrag(L"Nach Brutto: ", zielBrutto);
  m_logger.LogNettoSummen(L"Nettosummen ", summen);
  const bool ok = Distribute(zielBrutto, brutto, summen);
  m_logger.LogNettoSummen(L"Ergebnis ", summen);
  m_logger.Close(L"Protokoll_der_Nettosummenanpassung");
  return ok;
}

bool Y_BruttoZielwertController::TakeAnteil(const Y_Currency& teilBrutto, const Y_Currency& brutto,
                                            Y_NettoSummenListe& summen) {
  if (brutto.IsZero()) summen = {};
  return PasseNettoSummenAn(teilBrutto, brutto, summen);
}

bool Y_BruttoZielwertController::Distribute(const Y_Currency& zielBrutto, const Y_Currency& brutto,
                                            Y_NettoSummenListe& summen) {
  const double anteil = zielBrutto.ToDouble() / brutto.ToDouble();
  Y_ZielwertController controller(m_waehrung, m_runder);
  const auto bringe = [&](const Y_Currency& von) {
    const Y_Currency netto = summen.GetNettoSumme();
    const Y_Currency zielNetto = Y_Currency::FromDouble(zielBrutto.ToDouble() * (netto.ToDouble() / von.ToDouble()));
    m_logger.LogBetrag(L"Von Netto: ", netto);
    m_logger.LogBetrag(L"Nach Netto: ", zielNetto);
    controller.SetProzent((zielBrutto.ToDouble() / von.ToDouble() - 1) * 100);
    return summen.VerrechneInNettoSumme(controller, zielNetto - netto) || YFail(m_error, controller.GetError());
  };
  Y_Currency andereSaetze, differenz;  // of what was billed at other rates than the present ones
  PruefeBruttoSumme(summen, brutto, andereSaetze);
  if (!bringe(brutto)) return false;
  // Rounded, 0.01 has no VAT at all. Sums raised from such an amount miss their rate, so they are adjusted once more:
  // not beside a refund, where what they miss can be a multiple of what is left of them. Up to twice the amount, they
  // miss it by a cent at most.
  const auto istTeil = [netto = summen.GetNettoSumme().Abs()](const Y_NettoSummenListEntry& entry) {
    return entry.NettoSumme.Abs() <= netto;
  };
  if (m_waehrung && std::abs(anteil) > 2 && std::ranges::all_of(summen, istTeil) &&
      andereSaetze.Abs() <= m_waehrung->GetKleinstenBetrag() * int(summen.Anzahl())) {
    andereSaetze = {};
    PruefeBruttoSumme(summen, zielBrutto, differenz);
    if (const Y_Currency erreicht = zielBrutto + differenz; !erreicht.IsZero() && !bringe(erreicht)) return false;
  }
  m_logger.LogNettoSummen(L"Nettosummen ", summen);
  if (PruefeBruttoSumme(summen, zielBrutto + controller.Runde(andereSaetze.ToDouble() * anteil), differenz) != 0)
    KorrigiereNettoSumme(summen, differenz);  // refused: the proportional sums are the best there are
  m_logger.LogBetrag(L"Differenz: ", differenz);
  SettleBruchteile(controller, summen);
  return true;
}

int Y_BruttoZielwertController::PruefeBruttoSumme(const Y_NettoSummenListe& summen, const Y_Currency& zielBrutto,
                                                  Y_Currency& differenz) const {
  Y_Currency brutto = zielBrutto;  // a key without a rate leaves nothing to compare
  (m_waehrung ? Y_MwstBerechner(m_waehrung) : Y_MwstBerechner()).GetBruttoBetrag(summen, m_mwst, brutto);
  differenz = brutto - zielBrutto;
  return (brutto > zielBrutto) - (brutto < zielBrutto);
}

bool Y_BruttoZielwertController::KorrigiereNettoSumme(Y_NettoSummenListe& summen, const Y_Currency& differenz) {
  Y_Currency* groesste = nullptr;
  for (Y_NettoSummenListEntry& entry : summen)
    if (!groesste || entry.NettoSumme.Abs() >= groesste->Abs()) groesste = &entry.NettoSumme;
  if (!groesste || differenz.Abs() > groesste->Abs())
    return YFail(m_error, L"ERF_ERR_DIFF_VERRECH_KEY", {differenz.Abs().ToString(L'.')});
  *groesste -= differenz;
  return true;
}
