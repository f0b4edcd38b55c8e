/*
 * Builds directly on Y_OutTransferBeleg, names the class that receives it at the partner and
 * extends the stored fields.
 */
#pragma once
#include "lumo/documents/YOutTransferBeleg.h"

// Positions that we pass to a partner company.
class Y_AusgehenderAustauschBeleg final : public Y_OutTransferBeleg {
  Y_TRANSFERBELEG(AusgehenderAustauschBeleg)
  Y_BELEG_CTORS(AusgehenderAustauschBeleg, Y_OutTransferBeleg, AusgehenderAustauschBeleg)
  Y_LStringW GetEmpfaengerKlassenName() const override { return L"y_eingehenderaustauschbeleg"; }

 private:
  void Fields(Y_Fields& f) override;
};
