#pragma once
#include "lumo/transfer/YBelegEinleserBasis.h"

// Reads a transfer file of any version up to the own one. Settings of technique modules that this company does not
// have are left out.
class Y_BelegTransferDatenEinleser final : public Y_BelegEinleserBasis {
  Y_CLASS(Y_BelegTransferDatenEinleser)
  explicit Y_BelegTransferDatenEinleser(IWorkerThread* thread) : Y_BelegEinleserBasis(ModeNone, thread) {}
  bool DoWork(Y_InTransferBeleg* beleg, Y_ExchangeItemClass* root, const Y_TransferBelegImportSettings& settings,
              const Y_BelegImportValidationContext& context);

 private:
  using Class = Y_ExchangeItemClass;
  bool Importiere(Y_InTransferBeleg& beleg) override;
  bool ImportiereEmpfehlungen(IBeleg& beleg);
  bool ImportiereLieferAdresse(Y_TransferBeleg& beleg);
  bool ImportiereTermine(IBeleg& beleg);
  bool ImportText(IBeleg& beleg, const Y_LStringW& name, bool (IBeleg::*set)(const Y_MultiLanguageRTFText&));
  bool ImportiereNotiz(IBeleg& beleg);
  bool ImportiereEinstellungen(IBeleg& beleg);
  bool UpdateEinstellungsDaten(const Y_ExchangeItemSequence& liste);  // of older versions
  bool ImportiereEinstellung(Y_BelegEinstellung& einstellung, const Class& item);
  bool ImportiereAnbauEinstellung(Y_BelegEinstellungAnbautenEntry& anbau, const Class& item);
};
