#pragma once
#include "lumo/documents/YKettenRechnung.h"

// The final invoice: bills the whole order, less all that was billed before.
class Y_SchlussRechnung final : public Y_KettenRechnung {
  Y_BELEG(SchlussRechnung)
  Y_BELEG_CTORS(SchlussRechnung, Y_KettenRechnung, SchlussRechnung)

  bool DoAfterInsert() override;
  bool AktualisiereStatusDaten() override;
  bool TrenneAllePositionenVomVorgaenger(IBeleg* vorgaenger, Y_BelegListe& geaendert, bool, bool) override;

 private:
  void Fields(Y_Fields& f) override { RechnungsFields(f, 4); }
};
