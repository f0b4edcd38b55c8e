#pragma once
#include "lumo/documents/YInTransferBeleg.h"

// A customer's purchase order, which becomes an order.
class Y_EingehendeBestellung final : public Y_InTransferBeleg {
  Y_TRANSFERBELEG(EingehendeBestellung)
  explicit Y_EingehendeBestellung(const Y_ID& kid);
  explicit Y_EingehendeBestellung(Y_VkVorgang* vorgang);
  Y_AtVKBelegArt GetNachfolgerBelegArt() const override { return Y_AtVKBelegArt::Auftrag(); }

 private:
  void Fields(Y_Fields& f) override;
};
