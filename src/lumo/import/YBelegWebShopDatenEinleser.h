/*
 * Gives the shared order import what is particular to the web shop: its version number, which
 * DoWork passes to ReadBeleg, the documents it takes, and the reader of their positions.
 */
#pragma once
#include "lumo/import/YBelegFremdDatenEinleser.h"

// Reads an order or an inquiry from the web shop.
class Y_BelegWebShopDatenEinleser final : public Y_BelegFremdDatenEinleser {
  Y_CLASS(Y_BelegWebShopDatenEinleser)
  explicit Y_BelegWebShopDatenEinleser(IWorkerThread* thread) : Y_BelegFremdDatenEinleser(thread) {}
  bool DoWork(IBeleg* beleg, Y_ExchangeItemClass* root, const Y_BelegImportValidationContext&) {
    return ReadBeleg(beleg, root, L"version", GetWebShopDataVersionNbr());
  }

 private:
  bool Reads(const Y_InTransferBeleg& beleg) const override;
  bool Importiere(Y_InTransferBeleg& beleg) override;
};
