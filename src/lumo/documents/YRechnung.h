#pragma once
#include "lumo/documents/YBeleg.h"

// The invoice for an order or a delivery note. One that bills a contract has that as its reference.
class Y_Rechnung final : public Y_Beleg {
  Y_BELEG(Rechnung)
  Y_BELEG_CTORS(Rechnung, Y_Beleg, Rechnung)

  using Y_Beleg::Supports;
  bool Supports(Y_BelegFeature feature) const override;
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;

  bool AktualisiereStatusDaten() override;
  bool UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                            const Y_MultiState& auswahl) override;
  bool UebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                    const Y_PosUebDatenListe& auftraege) override;
  bool TrenneAllePositionenVomVorgaenger(IBeleg* vorgaenger, Y_BelegListe& geaendert, bool, bool) override;

 private:
  void Fields(Y_Fields& f) override;
};
