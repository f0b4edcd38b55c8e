#include "lumo/measurement/YAufmassImportManagerBasis.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/measurement/YAufmassDatenEinleser.h"
#include "lumo/process/YVkVorgang.h"
#include "platform/calc/YBelegAufmass.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YFSSession.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YDatenExportHelper.h"

using Manager = Y_AufmassImportManagerBasis;

bool Manager::Importiere(const Y_VkVorgang* vorgang, const Y_AufmassImportSettings& settings, const Pruefung& pruefe,
                         const Uebernahme& uebernimm) {
  Y_ExchangeItemClass root(L"service_data");
  Y_AufmassDatenEinleser einleser(m_workSpace, m_thread);
  const auto lies = [&](Y_Error& error) {
    Y_BelegAufmassHeader header;
    return ReadXMLFile(settings.GetDatei(), settings, root, error) &&
           Y_BelegAufmassHelper::ReadBelegAufmassDataFileHeader(&root, header, error) && pruefe(header, error);
  };
  const auto aendere = [&](Y_Error& error) {
    const bool ok = uebernimm(einleser, root);
    error.AddTailError(einleser.GetError());
    return ok;
  };
  if (!Versuche(L"ERF_ERR_BELEG_IMPORT_AUFMASS_DATEN_KEY", lies) || !Versuche({}, aendere)) return false;
  Melde(L"LUMO_COPY_ADD_FILES");
  return Versuche(L"ERF_ERR_COPY_AUFMASS_FILES_TO_PRJDIR",
                  [&](Y_Error& error) { return CopyToProjectDir(vorgang, einleser.GetAddFiles(), settings, error); });
}

bool Manager::Verlange(bool erfuellt, Y_Error& error, const Y_LStringW& key, const Y_StringParam_List& params) {
  if (!erfuellt) error.AddTailErrKey(key, params);
  return erfuellt;
}

bool Manager::ReadXMLFile(const Y_FileName& datei, const Y_AufmassImportSettings& settings, Y_ExchangeItemClass& root,
                          Y_Error& error) const {
  Y_AufmassProjektReader reader(&root, m_thread);
  const bool ok = reader.DoWork(datei, settings);
  if (ok) YGetActiveErrorHandler().HandleErrors(reader.GetHint());
  else error.CopyErrorDataFrom(reader.GetError());
  return ok;
}

// CopyTo leaves a file alone that is its own target, and replaces an older one only by a whole copy.
bool Manager::CopyToProjectDir(const Y_VkVorgang* vorgang, const Y_FileNameList& dateien,
                               const Y_AufmassImportSettings& settings, Y_Error& error) {
  if (!vorgang) return false;
  if (vorgang->GetProjektVerzeichnis().IsEmpty() || dateien.IsEmpty()) return true;
  Y_LStringW pfad = vorgang->GetProjektVerzeichnis().GetFolder().GetDir();
  if (settings.IsUnterVerzeichnis()) pfad += YGetResource()->GetText(L"PROJEKTVERZEICHNIS_SUBDIR_AUFMASS");
  const Y_FileName ziel(pfad, true);
  return Y_DatenExportHelper::PrepareTargetDir(ziel, error) &&
         std::ranges::all_of(dateien, [&](const Y_FileName& datei) {
           return Verlange(Y_FS_Session::CopyTo(datei, ziel), error, L"ERF_ERR_AUFMASS_DATEI_KOPIE",
                           {datei.GetFileName()});
         });
}

bool Manager::BackupBelegData(IBeleg* beleg) {
  return beleg && Versuche({}, [&](Y_Error& error) {
           const Y_ErrorHandlerCookie cookie(error);
           return beleg->Backup();
         });
}
