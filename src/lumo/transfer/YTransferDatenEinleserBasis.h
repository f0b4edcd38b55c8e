#pragma once
#include "lumo/transfer/YImportValidationContext.h"
#include "lumo/transfer/YTransferDatenBasis.h"
#include "platform/calc/YTransferBelegSettings.h"
#include "platform/core/YMultiState.h"

// The base of all that read or check data from outside.
class Y_TransferDatenEinleserBasis : public Y_TransferDatenBasis {
  Y_CLASSNAME(Y_TransferDatenEinleserBasis)
  Y_TransferDatenEinleserBasis(Y_ExchangeItemClass* quelle, int mode, IWorkerThread* thread)
      : Y_TransferDatenBasis(thread), m_mode(std::uint32_t(mode)), m_quelle(quelle) {}
  Y_TransferDatenEinleserBasis(Y_ExchangeItemClass* quelle, IWorkerThread* thread)
      : Y_TransferDatenEinleserBasis(quelle, ModeNone, thread) {}

  // Where the sender has another currency or language, the user decides. What differs stays in GetError even after his
  // yes. Data of another partner than that of the process are refused.
  bool ValidateTransferData(const Y_ExchangeItemClass* daten, const Y_PositionsImportValidationContext& context);
  bool ValidateTransferData(const Y_ExchangeItemClass* daten, const Y_TransferBelegHeader& header,
                            const Y_BelegImportValidationContext& context);
  void SetImportSettings(const Y_TransferBelegImportSettings& settings) { m_settings = settings; }

 protected:
  bool CheckVersion(const Y_LStringW& key, int neueste);  // of the source; false: see the error
  // A list of records; null: see the error. A bare text among them would be passed over, and its line lost; so would
  // all lines of a second list of that name.
  const Y_ExchangeItemSequence* RequireZeilen(const Y_ExchangeItemClass& item, const Y_LStringW& name);
  bool MitPreisAufbau() const {
    return m_mode.IsStateSet(ModeAustauschBeleg) || m_mode.IsStateSet(ModePositionsImport);
  }
  static bool HandleValidationFault(const Y_LStringW& errorKey, const Y_LStringW& questionKey);  // true: he says yes
  bool IsTechnikKeySupported(const Y_TechnikModulKey& key);  // here; the module is asked once for each
  bool IsTechnikKeySupported(const Y_ExchangeItemClass* item);

  Y_MultiState m_mode;
  int m_datenVersion = 0;
  Y_ExchangeItemClass* m_quelle;  // may be null
  Y_TransferBelegImportSettings m_settings;

 private:
  std::map<Y_LStringW, bool> m_technikKeys;
};
