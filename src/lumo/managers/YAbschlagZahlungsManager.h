#pragma once
#include "lumo/fwd.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YObject.h"

// What the host needs while a down-payment invoice is edited.
class Y_AbschlagZahlungsManager : public IObject {
  Y_CLASS(Y_AbschlagZahlungsWorkFlowManager)  // as the host knows it
  // The user is told about a value beyond the limits. Only the down payment itself may be kept all the same.
  static bool CheckRangeAbschlagsBetrag(const Y_Currency& wert, const Y_Currency& von, const Y_Currency& bis);
  static bool CheckRangeDienstleistungsAnteil(const Y_Currency& wert, const Y_Currency& von, const Y_Currency& bis);
  static bool CheckRangeSkontoBetrag(const Y_Currency& wert, const Y_Currency& von, const Y_Currency& bis);

  // New lines, not yet in the table: for a sum that is billed, and for a position of the order
  static std::unique_ptr<IAbzTabEntry> CreateAbschlagsPosition(Y_AbzTab* abzTab);
  static std::unique_ptr<IAbzTabEntry> CreateAbschlagsPosition(Y_AbzTab* abzTab, IPositionEntry* position);
};
