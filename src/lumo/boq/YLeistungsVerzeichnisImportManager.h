#pragma once
#include "lumo/process/YDateiManager.h"

// Makes a bill of quantities for a process out of a GAEB X83 tender file.
class Y_LeistungsVerzeichnisImportManager : public Y_DateiManager {
  Y_CLASS(Y_LeistungsVerzeichnisImportManager)
  Y_LeistungsVerzeichnisImportManager(Y_VkVorgang* vorgang, IWorkSpace*, IWorkerThread* thread)
      : Y_DateiManager(thread), m_vorgang(vorgang) {}
  // The document is not inserted into the process. False: see GetError; beleg stays as it was.
  bool DoWork(std::unique_ptr<IBeleg>& beleg, const Y_GaebX83ImportSettings& settings);

 private:
  bool ReadXMLFile(const Y_BelegImportValidationContext& context, const Y_GaebX83ImportSettings& settings,
                   Y_ExchangeItemClass& daten, Y_Error& error) const;
  static bool CanProcessBeleg(const Y_ExchangeItemClass& daten, Y_Error& error);
  std::unique_ptr<Y_LeistungsVerzeichnis> CreateBeleg(const Y_Nummernkreis& nummer) const;

  Y_VkVorgang* m_vorgang;
};
