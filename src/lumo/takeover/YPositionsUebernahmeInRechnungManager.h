#pragma once
#include "lumo/takeover/YAbrechnenderUebernahmeManager.h"

// Fills an invoice from an order, a delivery note or a contract, and takes back from its credit notes.
class Y_PositionsUebernahmeInRechnungManager final : public Y_AbrechnenderUebernahmeManager {
  Y_UEBERNAHME_MANAGER(Y_PositionsUebernahmeInRechnungManager, Y_AbrechnenderUebernahmeManager, TextNeu)
};
