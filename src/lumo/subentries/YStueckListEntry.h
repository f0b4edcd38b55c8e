#pragma once
#include "lumo/subentries/YZubehoerKind.h"

class Y_EntryRecord;

// A line of the parts list of an accessory: the screws of a handle. While it is summed, it names its summed follow-up
// accessory, which lists it and carries its price.
class Y_StueckListEntry : public Y_ZubehoerKind<Y_FolgeZubehoerEntry> {
  Y_ENTRY_KIND(StueckListEntry)
  explicit Y_StueckListEntry(IZubehoerEntry* owner) : Y_ZubehoerKind(owner) {}  // to be loaded or copied into
  Y_StueckListEntry(const Y_ID& kid, IZubehoerEntry* owner) : Y_ZubehoerKind(kid, owner) {}

  const X_Id& GetSumFolgeZubId() const { return m_summe; }
  bool FillBerModus(Y_BerModus&) const override { return false; }  // nothing stands below it

  bool DoAfterDelete() override;
  bool ChangeIdTo(const Y_ID& kid) override;

 protected:
  bool AfterInsert(const Y_LumoCopySettings* copy) override;
  void BaseFields(Y_Fields& f, Y_Archive& archive) override;  // and its own record: once the two were one
  void ItemFields(Y_Fields& f) override;
  std::unique_ptr<Y_PosTabEntryTextManager> CreateTextManager() const override;

 private:
  void LoadFromArchiveUntilVersion12(Y_Fields& f, Y_Archive& archive);
  void LoadOldZubehoerDaten(Y_EntryRecord& r);
};
