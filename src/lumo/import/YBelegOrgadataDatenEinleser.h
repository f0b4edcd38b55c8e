#pragma once
#include "lumo/transfer/YBelegEinleserBasis.h"

// Reads an Orgadata file as an exchange document: its numbers, its positions and what it is to become.
class Y_BelegOrgadataDatenEinleser final : public Y_BelegEinleserBasis {
  Y_CLASS(Y_BelegOrgadataDatenEinleser)
  Y_BelegOrgadataDatenEinleser(int mode, IWorkerThread* thread) : Y_BelegEinleserBasis(GetImportMode(mode), thread) {}
  static int GetImportMode(int mode);  // a switch in system.ini makes it ModeNorlat
  bool DoWork(IBeleg* beleg, Y_ExchangeItemClass* root, const Y_BelegImportValidationContext&) {
    return ReadBeleg(beleg, root, L"y_belegtransferdatenersteller", GetBelegDataVersionNbr());
  }

 private:
  bool Reads(const Y_InTransferBeleg& beleg) const override;
  bool Importiere(Y_InTransferBeleg& beleg) override;
};
