#pragma once
#include "lumo/checkers/YPosTabEntryBaseSettingsChecker.h"

// The part that is split off a position keeps everything; only the technique module's data are its own.
class Y_PosTabEntrySplitSettingsChecker : public Y_PosTabEntryBaseSettingsChecker {
  Y_CLASS(Y_PosTabEntrySplitSettingsChecker)
  explicit Y_PosTabEntrySplitSettingsChecker(Y_PosTab* ziel) : Y_PosTabEntryBaseSettingsChecker(0, ziel) {}

 private:
  Kinds GetForbiddenKinds() const override { return SumZubehoerEntry | SumFolgeZubehoerEntry | KonstruktionsVarEntry; }
  bool Prepare(IPosTabEntry&, Kinds) override { return true; }
  bool CanDoWithoutAnbauten() const override { return false; }  // its pieces are ordered with them
};
