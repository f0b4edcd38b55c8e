#pragma once
#include "lumo/checkers/YLvTabChecker.h"

// Finds the items that have no price yet.
class Y_LvTabNullPreisChecker : public Y_LvTabChecker {
  Y_CLASS(Y_LvTabNullPreisChecker)
  Y_LvTabNullPreisChecker() : Y_LvTabChecker(L"ERR_PREIS_NULL") {}

 private:
  bool BreaksRule(const ILvTabEntry& entry) const override;
};
