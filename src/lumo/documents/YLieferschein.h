/*
 * Takes over pieces from orders and production orders: taking all positions gathers the
 * deliverable pieces as requests and hands them to UebernehmePositionenAusBeleg or TakeAlles, and
 * a source of another kind is refused with an error.
 */
#pragma once
#include "lumo/documents/YBeleg.h"

// The delivery note. Its reference is the order whose positions are delivered.
class Y_Lieferschein final : public Y_Beleg {
  Y_BELEG(Lieferschein)
  Y_BELEG_CTORS(Lieferschein, Y_Beleg, Lieferschein)

  using Y_Beleg::Supports;
  bool Supports(Y_BelegFeature feature) const override;
  bool GetUebNachfolgerBelegeIds(Y_Kid_Set& belege) const override;

  bool SetStateAfterAbSchluss() override;
  bool SetStateAfterReaktivierung() override;
  // Rebuilds the predecessor ids from nothing, so ids added elsewhere do not last.
  bool AktualisiereStatusDaten() override;
  bool UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                            const Y_MultiState& auswahl) override;
  bool UebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                    const Y_PosUebDatenListe& auftraege) override;

 private:
  void Fields(Y_Fields& f) override;
};
