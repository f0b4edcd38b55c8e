#pragma once
#include "lumo/documents/YInTransferBeleg.h"

// A customer's inquiry, which a quote answers.
class Y_EingehendeAnfrage final : public Y_InTransferBeleg {
  Y_TRANSFERBELEG(EingehendeAnfrage)
  explicit Y_EingehendeAnfrage(const Y_ID& kid);
  explicit Y_EingehendeAnfrage(Y_VkVorgang* vorgang);
  Y_AtVKBelegArt GetNachfolgerBelegArt() const override { return Y_AtVKBelegArt::Angebot(); }

 private:
  void Fields(Y_Fields& f) override;
};
