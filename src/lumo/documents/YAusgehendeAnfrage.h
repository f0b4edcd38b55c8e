/*
 * Adds to Y_LieferantenBeleg just its kind and the class name under which the receiver takes it
 * in.
 */
#pragma once
#include "lumo/documents/YOutTransferBeleg.h"

// Our inquiry to a supplier.
class Y_AusgehendeAnfrage final : public Y_LieferantenBeleg {
  Y_TRANSFERBELEG(AusgehendeAnfrage)
  Y_BELEG_CTORS(AusgehendeAnfrage, Y_LieferantenBeleg, AusgehendeAnfrage)
  Y_LStringW GetEmpfaengerKlassenName() const override { return L"y_eingehendeanfrage"; }
};
