/*
 * Runs an import in two guarded steps, reading with the check and then the change, and finishes
 * with work whose failures are only reported. The check is the last part of the first step, so a
 * refused file never gets as far as the change. The caller's two functions decide what is accepted
 * and where it goes.
 */
#include "lumo/measurement/YAufmassImportManagerBasis.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/measurement/YAufmassDatenEinleser.h"
#include "platform/calc/YBelegAufmass.h"
#include "platform/core/YErrorHandler.h"

using Manager = Y_AufmassImportManagerBasis;

bool Manager::Importiere(const Y_AufmassImportSettings& settings, const Pruefung& pruefe, const Uebernahme& uebernimm) {
  Y_ExchangeItemClass root(L"service_data");
  Y_AufmassDatenEinleser einleser(m_workSpace, m_thread);
  // Read before Close marks the file, so Uebernommen tells of an earlier import.
  Y_BelegAufmassHeader header;
  const auto lies = [&](Y_Error& error) {
    return ReadXMLFile(settings.GetDatei(), settings, root, error) &&
           Y_BelegAufmassHelper::ReadBelegAufmassDataFileHeader(&root, header, error) && pruefe(header, error);
  };
  const auto aendere = [&](Y_Error& error) {
    const bool ok = uebernimm(einleser, root);
    error.AddTailError(einleser.GetError());
    return ok;
  };
  if (!Try(L"ERF_ERR_BELEG_IMPORT_AUFMASS_DATEN_KEY", lies) || !Try({}, aendere)) return false;
  // It went into another document, or one that was not saved; or else its new windows are there twice.
  if (header.Uebernommen && einleser.HasNeuePositionen())
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_AUFMASS_NOCHMALS", {settings.GetDatei().GetFileName()});
  ReportPhase(L"LUMO_COPY_ADD_FILES");
  Close(einleser.GetDateien(), settings.GetDatei());
  return true;
}

// The document has the measures. Whoever was told now that the import has failed would import them once more.
void Manager::Close(const Y_AufmassDateien& dateien, const Y_FileName& aufmass) {
  Y_Error gruende, meldung;
  if (!dateien.Copy(gruende)) YFail(meldung, L"ERF_ERR_COPY_AUFMASS_FILES_TO_PRJDIR", {}, gruende);
  YReportError(meldung);
  // Emptied, or the reasons of the copying would turn up again in the hint about the mark.
  gruende = meldung = {};
  // Without this mark KeepMasse refuses to export over the file, and importing it again gives no
  // hint about the repetition.
  if (!Y_BelegAufmassHelper::MarkAsUebernommen(aufmass, gruende))
    YFail(meldung, L"ERF_HINT_AUFMASS_NICHT_MARKIERT", {aufmass.GetFileName()}, gruende);
  YGetActiveErrorHandler().HandleHints(meldung);
}

bool Manager::Require(bool erfuellt, Y_Error& error, const Y_LStringW& key, const Y_StringParam_List& params) {
  // The message is added only on failure, so checks can be chained with && and the first that
  // fails speaks.
  return erfuellt || YFail(error, key, params);
}

bool Manager::ReadXMLFile(const Y_FileName& datei, const Y_AufmassImportSettings& settings, Y_ExchangeItemClass& root,
                          Y_Error& error) const {
  Y_AufmassProjektReader reader(&root, m_thread);
  const bool ok = reader.DoWork(datei, settings);
  if (ok) YGetActiveErrorHandler().HandleHints(reader.GetHint());
  else error.AddTailError(reader.GetError());
  return ok;
}

bool Manager::BackupBelegData(IBeleg* beleg) {
  return beleg && Try({}, [&](Y_Error& error) {
           const Y_ErrorHandlerCookie cookie(error);
           return beleg->Backup();
         });
}
