#pragma once
#include "lumo/checkers/YPosTabEntryBaseSettingsChecker.h"

// A duplicate has the pieces of its source, but none of its numbers, dates, states and references.
class Y_PosTabEntryDuplicateSettingsChecker : public Y_PosTabEntryBaseSettingsChecker {
  Y_CLASS(Y_PosTabEntryDuplicateSettingsChecker)
  explicit Y_PosTabEntryDuplicateSettingsChecker(Y_PosTab* ziel) : Y_PosTabEntryBaseSettingsChecker(Einzeln, ziel) {}
  Y_PosTabEntryDuplicateSettingsChecker(int mode, Y_PosTab* ziel) : Y_PosTabEntryBaseSettingsChecker(mode, ziel) {}

 private:
  Kinds GetForbiddenKinds() const override { return IsKeep() ? 0 : KonstruktionsVarEntry; }
  bool Prepare(IPosTabEntry& entry, Kinds kind) override;
};
