#pragma once
#include "lumo/checkers/YLvTabChecker.h"

// Finds the entries whose text has a gap that the bidder has yet to fill.
class Y_LvTabTextErgaenzungsChecker : public Y_LvTabChecker {
  Y_CLASS(Y_LvTabTextErgaenzungsChecker)
  Y_LvTabTextErgaenzungsChecker() : Y_LvTabChecker(L"ERR_EMPTY_TEXTERGAENZUNG") {}

 private:
  bool BreaksRule(const ILvTabEntry& entry) const override;
};
