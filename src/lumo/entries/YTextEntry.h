#pragma once
#include "lumo/entries/YLayoutEntry.h"

// A text between the positions, with a number of its own.
class Y_TextEntry : public Y_LayoutEntry {
  Y_ENTRY_KIND(TextEntry)
  explicit Y_TextEntry(Y_PosTab* posTab) : Y_LayoutEntry(posTab) {}  // to be loaded or copied into
  Y_TextEntry(const Y_ID& kid, Y_PosTab* posTab) : Y_LayoutEntry(kid, posTab) {}
  bool IsTextEntry() const override { return true; }

 protected:
  Y_AtPosTabEntryArt GetEntryArt() const override;
};
