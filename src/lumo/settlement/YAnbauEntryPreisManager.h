#pragma once
#include "lumo/settlement/YKonstruktionsEntryPreisManager.h"

class Y_AnbauEntryPreisManager final : public Y_KonstruktivPreisManager {
  Y_CLASS(Y_AnbauEntryPreisManager)
  explicit Y_AnbauEntryPreisManager(IPosTabEntry* entry);
  Y_AnbauEntry* GetAnbauEntry() const;

 private:
  const Y_MaterialListe& GetMaterialListe() const override;
  // A whole calculation asks only for what the attachment can deliver.
  Sonderpreise GetSonderpreise(bool teilKalk) const override {
    return teilKalk ? Sonderpreise::Gefuellte : Sonderpreise::AuchLeere;
  }
};
