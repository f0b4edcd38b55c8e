#pragma once
#include "lumo/documents/YInTransferBeleg.h"

// A customer's purchase order, which becomes an order.
class Y_EingehendeBestellung final : public Y_InTransferBeleg {
  Y_TRANSFERBELEG(EingehendeBestellung)
  Y_BELEG_CTORS(EingehendeBestellung, Y_InTransferBeleg, EingehendeBestellung)
  Y_AtVKBelegArt GetNachfolgerBelegArt() const override { return Y_AtVKBelegArt::Auftrag(); }
};
