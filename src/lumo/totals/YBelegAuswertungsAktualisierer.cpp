#include "lumo/totals/YBelegAuswertungsAktualisierer.h"

#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/postab/YPosTab.h"

bool Y_BelegAuswertungsAktualisierer::Aktualisiere(Y_PosTab* posTab, const Y_Kid_Set& positionen) {
  if (!posTab) return false;
  AktualisiereStdData();
  m_nProgressPos = 0;
  m_nProgressCount = posTab->Anzahl();
  Y_PosTabAuswertungsAktualisierer aktualisierer(m_mode, GetWorkerThread());
  bool alle = true;
  for (IPositionEntry* position : *posTab) {
    if (HasToAbort()) {
      alle = false;
      break;
    }
    ReportProgress(position);
    if (positionen.IsEmpty() || positionen.Contains(position->GetKid())) alle &= position->Visit(aktualisierer);
  }
  return AktualisiereZwischenSummen(*posTab) && alle;
}
