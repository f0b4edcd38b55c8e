#pragma once
#include "lumo/documents/YOutTransferBeleg.h"

// Positions that we pass to a partner company.
class Y_AusgehenderAustauschBeleg final : public Y_OutTransferBeleg {
  Y_TRANSFERBELEG(AusgehenderAustauschBeleg)
  explicit Y_AusgehenderAustauschBeleg(const Y_ID& kid);
  explicit Y_AusgehenderAustauschBeleg(Y_VkVorgang* vorgang);
  Y_LStringW GetEmpfaengerKlassenName() const override { return L"y_eingehenderaustauschbeleg"; }

 private:
  void Fields(Y_Fields& f) override;
};
