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
  {
    const Y_PosTabModeScope ohneUpdate(*posTab, Y_PosTab::OhneBelegUpdate);
    for (int i = 0; i < posTab->Anzahl(); ++i) {
      if (HasToAbort()) {
        alle = false;
        break;
      }
      IPositionEntry* const position = posTab->pElement(i);
      ReportProgress(position);
      if (!positionen.IsEmpty() && !positionen.Contains(position->GetKid())) continue;
      alle &= position->Visit(aktualisierer);
      alle &= posTab->UpdateAt(Y_ListPos(i), position);  // its sums and variants follow
      if (posTab->pElement(i) != position)               // the module that was asked has moved it or taken it away
        YFail(GetError(), L"ERF_ERR_POS_NOT_FOUND_KEY", {position->GetKid().ToString()});
    }
  }
  return posTab->AktualisiereAlles() && alle;
}
