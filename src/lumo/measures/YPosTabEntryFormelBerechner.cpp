/*
 * Totals a formula over a list of entries: each entry fills the formula's variables, the formula
 * is evaluated, and the sum, kept in the base unit, is converted once at the end. The first
 * failure ends the run.
 */
#include "lumo/measures/YPosTabEntryFormelBerechner.h"

#include "lumo/measures/YMass.h"
#include "lumo/subentries/YPosTabEntryListe.h"
#include "platform/calc/YBerModus.h"
#include "platform/calc/YMengenFormel.h"
#include "platform/trade/IEinheit.h"

namespace {
bool ComputeEntry(double& wert, Y_MengenFormel& formel, const IPosTabEntry& entry, Y_Error& error) {
  for (Y_BerModus& modus : formel) {
    modus.SetMenge({});  // an entry leaves alone what it does not know
    modus.NichtBeantwortet = false;
    if (entry.FillBerModus(modus)) continue;
    return YFail(error, L"ERF_ERR_FILL_BERMODUS", {modus.GetName(), formel.GetFormel()});
  }
  wert = formel.Evaluate(&error);
  return error.IsEmpty();
}
}  // namespace

bool Y_PosTabEntryFormelBerechner::BerechneFormelMenge(Y_Menge& menge, Y_MengenFormel& formel,
                                                       const Y_PosTabEntryListe* entries, bool mitStueck) {
  // ComputeEntry takes an empty error for success, so a message left by an earlier call would make
  // the first entry fail.
  if (!m_error.IsEmpty()) m_error.ClearErrors();
  if (!FindeBasisEinheit(menge)) return false;
  // Without entries the sum stays zero, which is no failure. Results 2 and 3 with 4 and 1 pieces
  // give 2 * 4 + 3 * 1 = 11 with mitStueck, otherwise 5.
  double summe = 0.0;
  if (entries) {
    for (const IPosTabEntry* entry : *entries) {
      double wert = 0.0;
      if (!ComputeEntry(wert, formel, *entry, m_error)) return false;
      summe += mitStueck ? wert * entry->GetStueck() : wert;
    }
  }
  menge.SetValue(menge.GetEinheit()->FromBasis(summe));
  return true;
}

const IEinheit* Y_PosTabEntryFormelBerechner::FindeBasisEinheit(const Y_Menge& menge) {
  return Y_Mass::FindeBasisEinheit(menge.GetEinheit(), m_error);
}
