#pragma once
#include "lumo/entries/YLayoutEntry.h"

// A page break. It has no number, and nothing of it can be edited.
class Y_UmbruchEntry : public Y_LayoutEntry {
  Y_ENTRY_KIND(UmbruchEntry)
  explicit Y_UmbruchEntry(Y_PosTab* posTab) : Y_LayoutEntry(posTab) {}  // to be loaded or copied into
  Y_UmbruchEntry(const Y_ID& kid, Y_PosTab* posTab) : Y_LayoutEntry(kid, posTab) {}
  bool IsUmbruchEntry() const override { return true; }
  bool SupportsTextUebernahme() const override { return false; }

  bool DoAfterUebernahme() override { return true; }
  bool CopyFromImportedPosTabEntry(const IPosTabEntry* other) override;  // both refused
  bool CopyFromLvTabEntry(const ILvTabEntry* entry) override;

 protected:
  Y_AtPosTabEntryArt GetEntryArt() const override;
  bool AfterInsert(const Y_LumoCopySettings* copy) override;
  void FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const override;
  unsigned GetEditCells() const override { return 0; }
};
