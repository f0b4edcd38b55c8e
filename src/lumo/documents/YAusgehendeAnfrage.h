#pragma once
#include "lumo/documents/YOutTransferBeleg.h"

// Our inquiry to a supplier.
class Y_AusgehendeAnfrage final : public Y_LieferantenBeleg {
  Y_TRANSFERBELEG(AusgehendeAnfrage)
  explicit Y_AusgehendeAnfrage(const Y_ID& kid);
  explicit Y_AusgehendeAnfrage(Y_VkVorgang* vorgang);
  Y_LStringW GetEmpfaengerKlassenName() const override { return L"y_eingehendeanfrage"; }
};
