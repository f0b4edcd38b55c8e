#pragma once
#include "lumo/takeover/YAbrechnenderUebernahmeManager.h"

// Fills the final invoice, also with what earlier invoices have billed, and takes back from its credit notes.
class Y_PositionsUebernahmeInSchlussRechnungManager final : public Y_AbrechnenderUebernahmeManager {
  Y_UEBERNAHME_MANAGER(Y_PositionsUebernahmeInSchlussRechnungManager, Y_AbrechnenderUebernahmeManager,
                       TextNeu | OhneBedarfsZubehoer)
  bool IsNurKopie(const Schritt& schritt) const;
  bool TakeAbzPos(const Schritt& schritt);
};
