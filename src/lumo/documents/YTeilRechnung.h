#pragma once
#include "lumo/documents/YKettenRechnung.h"

// The partial invoice: bills a part of the work before all of it is done.
class Y_TeilRechnung final : public Y_KettenRechnung {
  Y_BELEG(TeilRechnung)
  Y_BELEG_CTORS(TeilRechnung, Y_KettenRechnung, TeilRechnung)

  bool GetUebNachfolgerBelegeIds(Y_Kid_Set& belege) const override;
  bool DoAfterInsert() override;
  bool AktualisiereStatusDaten() override;

 private:
  void Fields(Y_Fields& f) override { RechnungsFields(f, 5); }
};
