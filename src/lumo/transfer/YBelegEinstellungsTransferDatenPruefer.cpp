/*
 * Checks the imported add-ons of document settings against the data-entry service. DoWork visits
 * each setting, which visits its imported add-ons, and PruefeAnbauEinstellung asks the service and
 * updates the add-on. Errors of single add-ons are kept on them, while failures of the service
 * also go to m_error.
 */
#include "lumo/transfer/YBelegEinstellungsTransferDatenPruefer.h"

#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/services/YServiceCall.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/YResource.h"

using Self = Y_BelegEinstellungsTransferDatenPruefer;

Self::Y_BelegEinstellungsTransferDatenPruefer(int mode, IWorkerThread* thread)
    : Y_TransferDatenEinleserBasis(nullptr, mode, thread) {
  m_fortschrittsText = YTextOf(L"LUMO_CHECK_EINST");
}

bool Self::DoWork(Y_BelegEinstellungen* einstellungen, const Y_TransferBelegImportSettings&) {
  if (!einstellungen) return false;
  bool ok = true;
  for (Y_BelegEinstellung* einstellung : einstellungen->GetIterator()) {
    if (HasToAbort()) return false;
    ReportProgress({einstellung->GetAnzeigeText()}, einstellungen->GetAnzEinstellungen());
    // The visit stands on the right of &=, so the remaining settings are checked after a failure
    // too.
    ok &= einstellung->Visit(*this);
  }
  return ok;
}

bool Self::VisitBelegEinstellung(Y_BelegEinstellung& einstellung) {
  bool ok = true;
  for (Y_BelegEinstellungAnbautenEntry* anbau : einstellung.GetAnbautenListe())
    if (anbau->IsImported()) ok &= anbau->Visit(*this);
  return ok;
}

bool Self::VisitBelegEinstellungAnbautenEntry(Y_BelegEinstellungAnbautenEntry& anbau) {
  if (Y_Error gruende; !PruefeAnbauEinstellung(anbau, gruende)) {
    if (m_thread)
      YGetActiveErrorHandler().HandleHint(L"ERF_HINT_VALIDATE_IMPORTED_EINSTELLUNGEN", {anbau.GetInputsvcEntryNr()});
    anbau.SetError(gruende);
    // An add-on that fails the check does not fail the run. It keeps its imported mark, so a later
    // run checks it again.
    return true;
  }
  anbau.SetImported(false);
  // Nothing more is needed unless the add-on is service-based and has a position identity to
  // import.
  return !anbau.IsServiceBased() || anbau.GetTechnikPosStatus().IsEmptyIdentity() ||
         Y_BelegManager::ImportServiceBasedEntry(Y_LumoHelper::GetDefaultWorkSpace(), &anbau, m_error);
}

bool Self::PruefeAnbauEinstellung(Y_BelegEinstellungAnbautenEntry& anbau, Y_Error& gruende) {
  const auto stammdaten = Y_ServiceCall(Y_LumoHelper::GetDefaultWorkSpace(), &gruende)
                              .With(L"key", anbau.GetInputsvcEntryNr())
                              .Ask(Y_ServiceCall::Inputsvc, L"y_inputsvcentry_for_belegeinst");
  if (!stammdaten) m_error.AddTailError(gruende);  // a module that does not answer is not the add-on's own fault
  return stammdaten && anbau.UpdateZuordnungsDaten(stammdaten.get(), m_mode, gruende);
}
