#pragma once
#include "lumo/deductions/YAbrTabEntry.h"

// The line that bills an entry of a bill of quantities. It has an id and nothing else to copy or to store.
class Y_LvAbrEntry final : public Y_AbrTabEntry {
  Y_CLASS(Y_LvAbrEntry)
  using Y_AbrTabEntry::Y_AbrTabEntry;
  bool IsLvAbrEntry() const override { return true; }
  bool SupportsPosUebernahme() const override { return true; }
  const Y_LvAbrEntry* GetLvAbrEntry() const override { return this; }
  Y_LvAbrEntry* GetLvAbrEntry() override { return this; }

  std::unique_ptr<IAbrTabEntry> Clone() const override;
  std::unique_ptr<IAbrTabEntry> CreateCopy(Y_AbrTab* table) const override;
  bool CopyFrom(const IAbrTabEntry* other) override { return other && CopyBaseDataFrom(other->GetLvAbrEntry()); }

  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override {
    return BaseDataToExchangeItem(item, info);
  }
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override {
    return BaseDataFromExchangeItem(item, info);
  }
  void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const override;
  void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) override;
  int GetArchiveSize() const { return ArchiveSize(); }
};
