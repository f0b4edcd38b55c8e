#pragma once
#include "lumo/import/YImportedEntry.h"

// A foreign line of a parts list.
class Y_ImportedFolgeZubehoerEntry : public Y_ImportedEntry<Y_FolgeZubehoerEntry> {
  Y_ENTRY_KIND(ImportedFolgeZubehoerEntry)
  explicit Y_ImportedFolgeZubehoerEntry(IZubehoerEntry* owner)
      : Y_ImportedEntry(owner) {}  // to be loaded or copied into
  Y_ImportedFolgeZubehoerEntry(const Y_ID& kid, IZubehoerEntry* owner) : Y_ImportedEntry(kid, owner) {}

  bool IsTechnikEntry() const override { return IsTechnikStueckListEntry(); }
  bool IsTechnikStueckListEntry() const override { return StandsFor(L"Y_TechnikStueckListEntry"); }
  bool FillBerModus(Y_BerModus&) const override { return false; }
  bool DoAfterDelete() override { return GetPosTab() != nullptr; }  // false: it was in no table
};
