#pragma once
#include "lumo/measurement/YAufmassDateien.h"
#include "lumo/measurement/YAufmassManager.h"
#include "platform/core/YFileName.h"

// The way of a measured file into a process: read, check its header, change the positions, and copy the photos and
// other files of the pieces into the project folder. A file that cannot be copied is reported, and no failure.
class Y_AufmassImportManagerBasis : public Y_AufmassManager {
  Y_CLASS(Y_AufmassImportManagerBasis)
  using Y_AufmassManager::Y_AufmassManager;

 protected:
  using Pruefung = std::function<bool(const Y_BelegAufmassHeader&, Y_Error&)>;
  using Uebernahme = std::function<bool(Y_AufmassDatenEinleser&, Y_ExchangeItemClass& root)>;
  bool Importiere(const Y_AufmassImportSettings& settings, const Pruefung& pruefe, const Uebernahme& uebernimm);
  static bool Require(bool erfuellt, Y_Error& error, const Y_LStringW& key, const Y_StringParam_List& params = {});

  bool ReadXMLFile(const Y_FileName& datei, const Y_AufmassImportSettings& settings, Y_ExchangeItemClass& root,
                   Y_Error& error) const;
  bool BackupBelegData(IBeleg* beleg);

 private:
  static void Close(const Y_AufmassDateien& dateien, const Y_FileName& aufmass);
};
