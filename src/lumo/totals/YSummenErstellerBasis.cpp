/*
 * Holds the document, and the settings read from it, for the classes that add up its sums.
 * SetSumTab goes through SetBeleg and then takes from the table what the booking of lines needs.
 * The lookups for currency, rounding and VAT settings go back to m_beleg, while the last helpers
 * turn an amount with its keys into an entry, or a line into a controller for spreading.
 */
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
  // This and the settings below are read once, so a change of them in the document takes effect
  // only with a new call.
  m_zweiWaehrungen = !beleg->GetGpWaehrung().IsEqualTo(beleg->GetMandantenWaehrung());
  m_doppelBerechnung = beleg->GetMwstSettings().IsDoppelBerechnungAktiv();
  m_kdRabArt = beleg->GetRabattEinstellungen().GetKdRabBerechnungsArt();
}

void Y_SummenErstellerBasis::SetSumTab(Y_SumTab& table) {
  SetBeleg(table.GetOwner());
  // Found once for the whole table: a goods-group discount added later is not noticed until this
  // runs again.
  const Y_WarenGruppenRabattEntry* letzter = table.FindLastWarenGruppenRabattEntry();
  m_letzterWgRabatt = YGetKid(letzter);
  m_mitErstattung = Y_ZuAbschlagVorMwstEntry::HatErstattung(table);
}

void Y_SummenErstellerBasis::CloseProtokoll(const Y_LStringW& name) {
  // Without a log the document is not touched, so it may be null then.
  if (m_logger) m_logger.Close(name + m_beleg->GetBelegNummer());
}

const Y_MwstSettings* Y_SummenErstellerBasis::GetMwstSettings() const {
  return m_beleg ? &m_beleg->GetMwstSettings() : nullptr;
}
const Y_Waehrung* Y_SummenErstellerBasis::GetWaehrung(Y_LumoAnsicht ansicht) const {
  return m_beleg ? &m_beleg->GetWaehrung(ansicht) : nullptr;
}
const IRunder* Y_SummenErstellerBasis::GetRunder(Y_LumoAnsicht ansicht) const {
  // The currency needs no test of its own here, as GetWaehrung gives null only without a document.
  return m_beleg ? GetWaehrung(ansicht)->GetRunder() : nullptr;
}
Y_Currency Y_SummenErstellerBasis::Runde(Y_LumoAnsicht ansicht, double betrag) const {
  return Y_Preis(betrag, GetWaehrung(ansicht));
}

Y_Prozent Y_SummenErstellerBasis::BerechneMwstPrz(const Y_MwstSettings* settings, const Y_ID& key) {
  return Y_BelegManager::GetResultingMwstProzent(settings, key);
}

void Y_SummenErstellerBasis::AddTeilSumme(Y_NettoSummenListe& summen, Y_Currency betrag, const Y_ID& mwstKey,
                                          const Y_ID& mwstKey2, bool kdRabFaehig, bool skontoFaehig) {
  // No discount carrier is given, so the part is tied to no goods group.
  summen.AddCondensed({.NettoSumme = betrag,
                       .KdRabFaehig = kdRabFaehig,
                       .SkontoFaehig = skontoFaehig,
                       .IdMwst = mwstKey,
                       .IdMwst2 = mwstKey2});
}

Y_ZielwertController Y_SummenErstellerBasis::CreateController(Y_LumoAnsicht ansicht, const ISumTabEntry& zeile) const {
  Y_ZielwertController controller(GetWaehrung(ansicht));
  // A fixed 10.00 leaves the controller without a percentage, while a line of 3 % passes its 3 on.
  if (!zeile.IsAbsolut()) controller.SetProzent(zeile.GetZuschlagPrz());
  return controller;
}
