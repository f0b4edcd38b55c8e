/*
 * Passes an incoming document to the checks of its format and swaps in position tables that have
 * been checked.
 */
#include "lumo/transfer/YBelegPrueferBasis.h"

#include "lumo/documents/YInTransferBeleg.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/transfer/YPosTabPrueferBasis.h"
#include "platform/core/YErrorHandler.h"

bool Y_BelegPrueferBasis::DoWork(IBeleg* beleg) {
  return beleg && !HasToAbort() && beleg->Visit(*this) && !HasToAbort();
}

bool Y_BelegPrueferBasis::VisitBeleg(IBeleg& beleg) {
  return !beleg.IsInTransferBeleg() || Check(*beleg.GetInTransferBeleg());
}

bool Y_BelegPrueferBasis::PruefePosTab(IBeleg& beleg, Y_PosTabPrueferBasis&& pruefer) {
  // The checker fills a copy made without positions from the old table. If it fails, the document
  // keeps that old table.
  auto ziel = beleg.GetPositionsDaten()->CreateCopyExeptPos(&beleg);
  pruefer.SetImportSettings(m_settings);
  if (!TakeOver(pruefer.DoWork(beleg.GetPositionsDaten(), ziel.get()), pruefer)) return false;
  const Y_ErrorHandlerCookie cookie(m_error);
  return beleg.GetPositionsDaten()->TakeArbeitsKopie(std::move(ziel));
}
