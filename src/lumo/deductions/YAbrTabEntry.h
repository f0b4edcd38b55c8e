#pragma once
#include "lumo/deductions/IAbrTabEntry.h"
#include "lumo/postab/YLumoAnsicht.h"

// What all lines of a billing table have: an id, and the way to their document.
class Y_AbrTabEntry : public IAbrTabEntry {
  Y_CLASSNAME(Y_AbrTabEntry)
  Y_AbrTabEntry(const Y_ID& kid, Y_AbrTab* table) : m_table(table), m_kid(kid) {}
  explicit Y_AbrTabEntry(Y_AbrTab* table) : m_table(table) {}  // to be loaded

  bool SupportsPosUebernahme() const override { return false; }
  const Y_LvAbrEntry* GetLvAbrEntry() const override { return nullptr; }
  Y_LvAbrEntry* GetLvAbrEntry() override { return nullptr; }
  const Y_ID& GetKid() const override { return m_kid; }
  Y_AbrTab* GetAbrTab() const override { return m_table; }
  const IBeleg* GetBeleg() const override;
  IBeleg* GetBeleg() override;
  Y_LStringW GetGpIsoSprachCode() const override;
  Y_LStringW GetMandantenIsoSprachCode() const override;
  const Y_Waehrung* GetWaehrung(Y_LumoAnsicht ansicht) const;
  void SetDirty(AT_CauseForDirty cause) override;
  void SetAbrTab(Y_AbrTab* table) override { m_table = table; }

  // The record of a kind follows that of the base.
  void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const override;
  void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) override;
  int ArchiveSize(Y_ArchiveInfo* info = nullptr) const override { return YArchiveSize(*this, info); }

 protected:
  bool BaseDataToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const;
  bool BaseDataFromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info);
  bool CopyBaseDataTo(Y_AbrTabEntry* other) const;                                       // the id
  static bool CopyBaseDataFrom(const Y_AbrTabEntry* other) { return other != nullptr; }  // the id stays

 private:
  Y_AbrTab* m_table;
  Y_ID m_kid;
};
