#pragma once
#include "lumo/documents/YKettenRechnung.h"

// The partial invoice: bills a part of the work before all of it is done.
class Y_TeilRechnung final : public Y_KettenRechnung {
  Y_BELEG(TeilRechnung)
  explicit Y_TeilRechnung(const Y_ID& kid);
  explicit Y_TeilRechnung(Y_VkVorgang* vorgang);

  bool GetUebNachfolgerBelegeIds(Y_Kid_Set& belege) const override;
  bool DoAfterInsert() override;
  bool AktualisiereStatusDaten() override;

 private:
  void Fields(Y_Fields& f) override { RechnungsFields(f, 5); }
};
