#pragma once
#include "platform/trade/YWaehrung.h"

// What the receiver of transfer data compares them with, before it reads them.
class Y_PositionsImportValidationContext {
 public:
  Y_LStringW MandantenIsoSprachCode, GpIsoSprachCode;
  Y_Waehrung MandantenWaehrung, GpWaehrung;
};

class Y_BelegImportValidationContext {
 public:
  Y_LStringW KundenNummer;  // of the receiving process
  Y_PositionsImportValidationContext Positionen;
};
