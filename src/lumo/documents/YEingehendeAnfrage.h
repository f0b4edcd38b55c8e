#pragma once
#include "lumo/documents/YInTransferBeleg.h"

// A customer's inquiry, which a quote answers.
class Y_EingehendeAnfrage final : public Y_InTransferBeleg {
  Y_TRANSFERBELEG(EingehendeAnfrage)
  Y_BELEG_CTORS(EingehendeAnfrage, Y_InTransferBeleg, EingehendeAnfrage)
  Y_AtVKBelegArt GetNachfolgerBelegArt() const override { return Y_AtVKBelegArt::Angebot(); }
};
