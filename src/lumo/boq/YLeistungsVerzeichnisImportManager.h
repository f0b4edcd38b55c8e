#pragma once
#include "lumo/fwd.h"
#include "platform/core/YError.h"
#include "platform/core/YObject.h"

// Makes a bill of quantities for a process out of a GAEB X83 tender file.
class Y_LeistungsVerzeichnisImportManager : public IObject {
  Y_CLASS(Y_LeistungsVerzeichnisImportManager)
  Y_LeistungsVerzeichnisImportManager(Y_VkVorgang* vorgang, IWorkSpace*, IWorkerThread* thread)
      : m_vorgang(vorgang), m_thread(thread) {}
  // The document is not inserted into the process. False: see GetError; beleg stays as it was.
  bool DoWork(std::unique_ptr<IBeleg>& beleg, const Y_GaebX83ImportSettings& settings);
  Y_Error& GetError() { return m_error; }

 private:
  bool ReadXMLFile(const Y_BelegImportValidationContext& context, const Y_GaebX83ImportSettings& settings,
                   Y_ExchangeItemClass& daten, Y_Error& error) const;
  static bool CanProcessBeleg(const Y_ExchangeItemClass& daten, Y_Error& error);
  std::unique_ptr<Y_LeistungsVerzeichnis> CreateBeleg(const Y_Nummernkreis& nummer) const;
  void Report(const Y_LStringW& key) const;

  Y_VkVorgang* m_vorgang;
  IWorkerThread* m_thread;
  Y_Error m_error;
};
