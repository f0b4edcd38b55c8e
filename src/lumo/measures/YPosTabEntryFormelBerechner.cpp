#include "lumo/measures/YPosTabEntryFormelBerechner.h"

#include "lumo/subentries/YPosTabEntryListe.h"
#include "platform/calc/YBerModus.h"
#include "platform/calc/YMengenFormel.h"
#include "platform/trade/YGeldServer.h"

bool Y_PosTabEntryFormelBerechner::BerechneFormelMenge(Y_Menge& menge, Y_MengenFormel& formel,
                                                       const Y_PosTabEntryListe* entries, bool mitStueck) {
  const IEinheit* const basis = FindeBasisEinheit(menge);
  if (!basis) return false;
  double summe = 0.0;
  if (entries) {
    for (const IPosTabEntry* entry : *entries) {
      double wert = 0.0;
      if (!BerechneEntry(wert, formel, *entry)) return false;
      summe += mitStueck ? wert * entry->GetStueck() : wert;
    }
  }
  menge.SetValue(summe, basis);
  return true;
}

bool Y_PosTabEntryFormelBerechner::BerechneEntry(double& wert, Y_MengenFormel& formel, const IPosTabEntry& entry) {
  for (Y_BerModus& modus : formel) {
    modus.SetMenge({});                                // an entry leaves alone what it does not know
    modus.NichtBeantwortet = false;
    if (entry.FillBerModus(modus)) continue;
    m_error.AddTailErrKey(L"ERF_ERR_FILL_BERMODUS", {modus.GetName(), formel.GetFormel()});
    return false;
  }
  Y_Error error;
  wert = formel.Evaluate(&error);
  if (error.IsEmpty()) return true;
  m_error.AddTailError(std::move(error));
  return false;
}

const IEinheit* Y_PosTabEntryFormelBerechner::FindeBasisEinheit(const Y_Menge& menge) {
  const IEinheit* const einheit = menge.GetEinheit();
  if (!einheit) {
    m_error.AddTailErrKey(L"ERF_ERR_MENGE_EINHEIT_MISSING");
    return nullptr;
  }
  const IEinheit* const basis = YGetEinheitenServer().GetBasisEinheit(einheit->GetBasisEinheitKey());
  if (!basis) m_error.AddTailErrKey(L"ERF_ERR_EINHEIT_NOT_FOUND_KEY", {einheit->GetBasisEinheitKey()});
  return basis;
}
