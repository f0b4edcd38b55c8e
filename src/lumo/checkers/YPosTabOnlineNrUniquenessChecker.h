#pragma once
#include "lumo/checkers/YPosTabUniquenessChecker.h"

// No two constructions may have the same online number, not even an empty one.
class Y_PosTabOnlineNrUniquenessChecker : public Y_PosTabUniquenessChecker {
  Y_CLASS(Y_PosTabOnlineNrUniquenessChecker)
  Y_PosTabOnlineNrUniquenessChecker() : Y_PosTabUniquenessChecker(L"ERR_ONLINENR_UNIQUENESS_VIOLATION") {}
  bool VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) override;
};
