#pragma once
#include "lumo/documents/YOutTransferBeleg.h"

// Our purchase order to a supplier.
class Y_AusgehendeBestellung final : public Y_LieferantenBeleg {
  Y_TRANSFERBELEG(AusgehendeBestellung)
  explicit Y_AusgehendeBestellung(const Y_ID& kid);
  explicit Y_AusgehendeBestellung(Y_VkVorgang* vorgang);
  Y_LStringW GetEmpfaengerKlassenName() const override { return L"y_eingehendebestellung"; }
  bool UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                            const Y_MultiState& auswahl) override;

 private:
  bool UebernehmeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) override;
  bool IsWanted(const IPositionEntry& position, const Y_MultiState& auswahl) const override;
};
