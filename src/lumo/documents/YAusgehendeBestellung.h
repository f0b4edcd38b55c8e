/*
 * Names its kind and the receiver's class, and overrides how parts of the head are taken over and
 * which positions count as coming from the Datengeber.
 */
#pragma once
#include "lumo/documents/YOutTransferBeleg.h"

// Our purchase order to a supplier.
class Y_AusgehendeBestellung final : public Y_LieferantenBeleg {
  Y_TRANSFERBELEG(AusgehendeBestellung)
  Y_BELEG_CTORS(AusgehendeBestellung, Y_LieferantenBeleg, AusgehendeBestellung)
  Y_LStringW GetEmpfaengerKlassenName() const override { return L"y_eingehendebestellung"; }

 private:
  bool TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) override;
  bool IsVomDatengeber(const IPositionEntry& position) const override;
};
