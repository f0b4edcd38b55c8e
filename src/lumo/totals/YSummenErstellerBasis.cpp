#include "lumo/totals/YSummenErstellerBasis.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/checkers/YRabattEinstellungen.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/settlement/YZielwertController.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"
#include "platform/trade/YPreis.h"
#include "platform/trade/YWaehrung.h"

void Y_SummenErstellerBasis::SetBeleg(IBeleg* beleg) {
  m_beleg = beleg;
  m_zweiWaehrungen = !beleg->GetGpWaehrung().IsEqualTo(beleg->GetMandantenWaehrung());
  m_doppelBerechnung = beleg->GetMwstSettings().IsDoppelBerechnungAktiv();
  m_kdRabArt = beleg->GetRabattEinstellungen().GetKdRabBerechnungsArt();
}

void Y_SummenErstellerBasis::SetSumTab(Y_SumTab& table) {
  SetBeleg(table.GetOwner());
  const Y_WarenGruppenRabattEntry* letzter = table.FindLastWarenGruppenRabattEntry();
  m_letzterWgRabatt = letzter ? X_Id(letzter->GetKid()) : X_Id();
}

void Y_SummenErstellerBasis::SchliesseProtokoll(const Y_LStringW& name) {
  if (m_logger) m_logger.Close(name + m_beleg->GetBelegNummer());
}

const Y_MwstSettings* Y_SummenErstellerBasis::GetMwstSettings() const {
  return m_beleg ? &m_beleg->GetMwstSettings() : nullptr;
}
const Y_Waehrung* Y_SummenErstellerBasis::GetWaehrung(Y_LumoAnsicht ansicht) const {
  return m_beleg ? &m_beleg->GetWaehrung(ansicht) : nullptr;
}
const IRunder* Y_SummenErstellerBasis::GetRunder(Y_LumoAnsicht ansicht) const {
  return m_beleg ? GetWaehrung(ansicht)->GetRunder() : nullptr;
}
Y_Currency Y_SummenErstellerBasis::Runde(Y_LumoAnsicht ansicht, double betrag) const {
  return Y_Preis(betrag, GetWaehrung(ansicht));
}

Y_Prozent Y_SummenErstellerBasis::BerechneMwstPrz(const Y_MwstSettings* settings, const Y_ID& key) {
  Y_Prozent satz;
  Y_BelegManager::GetResultingMwstProzent(settings, key, satz);  // reports a key without rate
  return satz;
}

void Y_SummenErstellerBasis::AddTeilSumme(Y_NettoSummenListe& summen, Y_Currency betrag, const Y_ID& mwstKey,
                                          const Y_ID& mwstKey2, bool kdRabFaehig, bool skontoFaehig) {
  summen.AddCondensed({.NettoSumme = betrag,
                       .KdRabFaehig = kdRabFaehig,
                       .SkontoFaehig = skontoFaehig,
                       .IdMwst = mwstKey,
                       .IdMwst2 = mwstKey2});
}

bool Y_SummenErstellerBasis::VerrechneTeilSumme(Y_LumoAnsicht ansicht, Y_NettoSummenListe& summen, Y_Currency betrag,
                                                const Y_ID& traeger) const {
  Y_ZielwertController controller(GetWaehrung(ansicht));
  return traeger == Y_KidFactory::GetKidKeinenEintrag() ||
         summen.VerrechneInRabattTraegerFaehigeNettoSumme(controller, traeger, betrag);
}

bool Y_SummenErstellerBasis::VerrechneTeilSumme(Y_LumoAnsicht ansicht, Y_NettoSummenListe& summen, Y_Currency betrag,
                                                const Y_Kid_Set& traeger) const {
  Y_ZielwertController controller(GetWaehrung(ansicht));
  return traeger.IsEmpty() || summen.VerrechneInRabattTraegerFaehigeNettoSumme(controller, traeger, betrag);
}

bool Y_SummenErstellerBasis::VerrechneTeilSumme(Y_LumoAnsicht ansicht, Y_NettoSummenListe& summen, Y_Currency betrag,
                                                bool nurRabattFaehige) const {
  Y_ZielwertController controller(GetWaehrung(ansicht));
  return nurRabattFaehige ? summen.VerrechneInRabattFaehigeNettoSumme(controller, betrag)
                          : summen.VerrechneInNettoSumme(controller, betrag);
}

bool Y_SummenErstellerBasis::VerrechneTeilSumme(Y_LumoAnsicht ansicht, const Y_NettoSummenListe& verhaeltnis,
                                                Y_NettoSummenListe& summen, Y_Currency betrag,
                                                bool nurRabattFaehige) const {
  Y_NettoSummenListe anteile = verhaeltnis;
  std::erase_if(anteile, [&](const Y_NettoSummenListEntry& entry) { return nurRabattFaehige && !entry.KdRabFaehig; });
  Y_ZielwertController controller(GetWaehrung(ansicht));
  for (const Y_NettoSummenListEntry& entry : anteile) controller.AddTail(entry.NettoSumme);
  if (!controller.VerteileBetrag(betrag)) return false;
  for (std::size_t i = 0; i < anteile.size(); ++i) anteile[i].NettoSumme = controller[i];
  return summen.AddCondensed(anteile);
}
