#pragma once
#include "lumo/takeover/YAbrechnenderUebernahmeManager.h"

class Y_AbzTeilSumme;

// Fills the deductions table of a down payment: with a row for each position that it bills, and with what the down
// payment before it has billed. Takes back from the next one.
class Y_PositionsUebernahmeInAbschlagZahlungManager final : public Y_AbrechnenderUebernahmeManager {
  Y_UEBERNAHME_MANAGER(Y_PositionsUebernahmeInAbschlagZahlungManager, Y_AbrechnenderUebernahmeManager, 0)
  bool TakeAsNew(const Schritt& schritt, Y_StueckWeg& weg, const Y_StatusZeile& vorlage,
                 std::unique_ptr<Y_PositionsStatus> status) override;
  static bool TakeTeilSumme(const Schritt& schritt, const Y_StatusZeile& zeile);
  static std::unique_ptr<IAbzTabEntry> CreateVorgTeilSumme(Y_AbzTab* ziel, const Y_AbzTeilSumme& teilSumme);
};
