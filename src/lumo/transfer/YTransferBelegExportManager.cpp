/*
 * Gathers the data of an outgoing transfer document in memory, saves them as XML in the chosen
 * folder and packs the file if the settings ask for it. DoWork runs these steps in order and stops
 * at the first failure, wrapping its reasons in one error that names the step. The settings get
 * the file name only at the end, so after a failure they are unchanged.
 */
#include "lumo/transfer/YTransferBelegExportManager.h"

#include "lumo/documents/YOutTransferBeleg.h"
#include "lumo/process/YGuarded.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/transfer/YBelegTransferDatenErsteller.h"
#include "platform/calc/YModulHelper.h"
#include "platform/core/YFSSession.h"
#include "platform/screen/YResource.h"

bool Y_TransferBelegExportManager::DoWork(Y_OutTransferBeleg* beleg, Y_TransferBelegExportSettings& settings) {
  if (!beleg) return false;
  ReportPhase(L"DATENZUSAMMMENSTELLEN");
  // Must outlive the creator below, which fills it through a pointer. No file is written until it
  // is complete, so a failure while gathering leaves nothing on the disk.
  Y_ExchangeItemClass root(beleg->GetEmpfaengerKlassenName());
  Y_BelegTransferDatenErsteller ersteller(&root, m_thread);
  if (!ersteller.DoWork(beleg, settings))
    return YFail(m_error, L"ERF_ERR_BELEG_CREATE_TRANSFERDATEN_KEY", {}, ersteller.GetError());

  Y_Error gruende;
  Y_FileName datei;
  if (!PrepareTargetFile(beleg, settings, datei, gruende))
    return YFail(m_error, L"ERF_ERR_BELEG_CREATE_TRANSFERDATEI_KEY", {}, gruende);
  ReportPhase(L"PROCESS_BELEG_TRANSFER_DATA_EXPORT");
  bool ok = ExportiereTransferBelegData(root, datei, gruende);
  // Packing is tried only after a successful save, and its reasons go into the same list, so both
  // failures share the message below.
  if (ok && settings.IsKomprimieren() && !Y_ModulHelper::CompressFile(datei, true, gruende)) {
    Y_FS_Session::DeleteFileW(datei);  // else it is sent beside that of the next attempt
    ok = false;
  }
  if (!ok) return YFail(m_error, L"ERF_ERR_BELEG_EXPORT_TRANSFER_DATEN_KEY", {}, gruende);
  settings.SetDestFileName(datei);
  // A missing transfer number gives only a hint: the file is already written and the export counts
  // as successful.
  if (beleg->GetTransferNummer().GetValue().IsEmpty())  // by which the receiver knows who has sent it
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_TRANSFERNUMMER_FEHLT", {beleg->GetBelegNummer()});
  return true;
}

bool Y_TransferBelegExportManager::PrepareTargetFile(const Y_OutTransferBeleg* beleg,
                                                     const Y_TransferBelegExportSettings& settings, Y_FileName& target,
                                                     Y_Error& error) {
  if (!beleg) return false;
  const Y_FileName& ordner = settings.GetDestDirectory();
  // The folder must exist already; it is not created here.
  if (!ordner.Exists()) return YFail(error, L"STD_FILEERROR_10", {ordner.GetDir()});
  return YGuarded(error, Y_ErrorItem(ordner.GetDir()), [&] {
    target = Y_FileName(ordner.GetDir() + L"_.xml");  // the extension first: a document number may hold a point
    // The name is put together from the transfer number, the kind of document and the document's
    // own name, in the order that the text resource expects.
    target.ChangeName(YTextOf(L"TRANSFERDATEN_FILENAME", {beleg->GetTransferNummer().GetValue(),
                                                          beleg->GetBelegArt().GetT(), GetNameFuerDatei(*beleg)}));
    return true;
  });
}
