#pragma once
#include "lumo/subentries/YZubehoerKind.h"

// A sales article under a position: a handle, a sill. While it is summed, it names its sum-accessory position, which
// lists it and carries its price.
class Y_ZubehoerEntry : public Y_ZubehoerKind<Y_SubPositionEntry> {
  Y_ENTRY_KIND(ZubehoerEntry)
  explicit Y_ZubehoerEntry(IPositionEntry* owner) : Y_ZubehoerKind(owner) {}  // to be loaded or copied into
  Y_ZubehoerEntry(const Y_ID& kid, IPositionEntry* owner);

  bool IsZubehoerEntry() const override { return true; }
  bool FillBerModus(Y_BerModus& modus) const override;  // what the technique computes comes from its position

  const X_Id& GetSumZubId() const { return m_summe; }
  Y_SumZubehoerEntry* FindSumme() const;  // null: it is not summed, or its sum is not in this table
  bool CanBeUsedForSummierteDarstellung() const override;
  bool ResetSummiertesZubehoer() override;  // with its parts list
  bool CopyFromSumFolgeZubehoer(const IPosTabEntry* other);

  bool DoAfterDelete() override;
  bool ChangeIdTo(const Y_ID& kid) override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

 protected:
  bool AfterInsert(const Y_LumoCopySettings* copy) override;
  void ArchiveFields(Y_Fields& f, Y_Archive& archive) override;
  void ItemFields(Y_Fields& f) override;
  std::unique_ptr<Y_PosTabEntryTextManager> CreateTextManager() const override;

 private:
  Y_SumZubehoerEntry* RequireSumme() const;  // null: reported
  bool JoinSumme();
};
