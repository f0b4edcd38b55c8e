/*
 * Evaluates the positions of a table again, all or a chosen set, and writes them back one by one.
 * During the loop the table is in a mode without document updates; after it AktualisiereAlles
 * renews the whole once.
 */
#include "lumo/totals/YBelegAuswertungsAktualisierer.h"

#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"

bool Y_BelegAuswertungsAktualisierer::Aktualisiere(Y_PosTab* posTab, const Y_Kid_Set& positionen) {
  if (!posTab) return false;
  AktualisiereStdData();
  m_nProgressPos = 0;
  m_nProgressCount = posTab->Anzahl();
  Y_PosTabAuswertungsAktualisierer aktualisierer(m_mode, GetWorkerThread());
  bool ok = true;
  const auto erneuere = [&](IPositionEntry& position) {
    if (HasToAbort()) return false;
    ReportProgress(&position);
    if (!positionen.IsEmpty() && !positionen.Contains(position.GetKid())) return true;
    ok &= position.Visit(aktualisierer);
    Y_ListPos pos;
    if (posTab->pFindKey(position.GetKid(), pos) == &position)
      ok &= posTab->UpdateAt(pos, &position);  // its sums and variants follow
    else
      ok = YFail(GetError(), L"ERF_ERR_POS_NOT_FOUND_KEY", {position.GetKid().ToString()});  // the module took it away
    return true;
  };
  {
    const Y_PosTabModeScope ohneUpdate(*posTab, Y_PosTab::OhneBelegUpdate);
    ok &= Y_LumoVisitorHelper::ForEachZeile(*posTab, erneuere);
  }
  // AktualisiereAlles stands before ok so that the sums are renewed even when a position has
  // failed.
  return posTab->AktualisiereAlles() && ok;
}
