#pragma once
#include "lumo/checkers/YPosTabEntryBaseSettingsChecker.h"

// A position that is taken over keeps its numbers, and begins its states and dates anew.
class Y_PosTabEntryTakeoverSettingsChecker : public Y_PosTabEntryBaseSettingsChecker {
  Y_CLASS(Y_PosTabEntryTakeoverSettingsChecker)
  explicit Y_PosTabEntryTakeoverSettingsChecker(Y_PosTab* ziel) : Y_PosTabEntryBaseSettingsChecker(0, ziel) {}
  Y_PosTabEntryTakeoverSettingsChecker(int mode, Y_PosTab* ziel) : Y_PosTabEntryBaseSettingsChecker(mode, ziel) {}

 private:
  Kinds GetForbiddenKinds() const override { return KonstruktionsVarEntry; }
  bool Prepare(IPosTabEntry& entry, Kinds kind) override;
  bool DuplicatesTechnikDaten() const override { return false; }  // the entry does, in DoAfterUebernahme
};
