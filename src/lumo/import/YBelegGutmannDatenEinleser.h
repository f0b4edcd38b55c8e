/*
 * Gives the shared order import what is particular to Gutmann: the version key and number that
 * DoWork passes to ReadBeleg, the kind of document, and the reader of its positions.
 */
#pragma once
#include "lumo/import/YBelegFremdDatenEinleser.h"

// Reads a Gutmann order.
class Y_BelegGutmannDatenEinleser final : public Y_BelegFremdDatenEinleser {
  Y_CLASS(Y_BelegGutmannDatenEinleser)
  explicit Y_BelegGutmannDatenEinleser(IWorkerThread* thread) : Y_BelegFremdDatenEinleser(thread) {}
  bool DoWork(IBeleg* beleg, Y_ExchangeItemClass* root, const Y_BelegImportValidationContext&) {
    return ReadBeleg(beleg, root, L"version", GetGutmannDataVersionNbr());
  }

 private:
  bool Reads(const Y_InTransferBeleg& beleg) const override;
  bool Importiere(Y_InTransferBeleg& beleg) override;
};
