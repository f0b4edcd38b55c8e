#pragma once
#include "lumo/fwd.h"
#include "platform/core/YID.h"
#include "platform/core/YMultiState.h"
#include "platform/core/YObject.h"

// A line of the table with which a bill of quantities is billed.
class IAbrTabEntry : public IObject {
  Y_CLASSNAME(IAbrTabEntry)
  enum AT_CauseForDirty : int { CauseDaten = 0, CauseStueck = 4, CauseMenge = 6, CausePreis = 7, CauseFehler = 8 };
  enum AT_KindOfDirty { DirtyZeile = 0x01, DirtyPreis = 0x08, DirtyFehler = 0x20 };

  virtual bool IsLvAbrEntry() const = 0;
  virtual bool SupportsPosUebernahme() const = 0;
  virtual const Y_LvAbrEntry* GetLvAbrEntry() const = 0;  // null for another kind
  virtual Y_LvAbrEntry* GetLvAbrEntry() = 0;

  virtual const Y_ID& GetKid() const = 0;
  virtual Y_AbrTab* GetAbrTab() const = 0;  // this and the next four: null or empty without a table
  virtual const IBeleg* GetBeleg() const = 0;
  virtual IBeleg* GetBeleg() = 0;
  virtual Y_LStringW GetGpIsoSprachCode() const = 0;
  virtual Y_LStringW GetMandantenIsoSprachCode() const = 0;
  bool IsDirty(AT_KindOfDirty kind) const { return m_dirty.IsStateSet(kind); }
  virtual void SetDirty(AT_CauseForDirty cause) = 0;
  virtual void SetAbrTab(Y_AbrTab* table) = 0;

  virtual bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const = 0;
  virtual bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) = 0;
  virtual std::unique_ptr<IAbrTabEntry> Clone() const = 0;                      // with a new id
  virtual std::unique_ptr<IAbrTabEntry> CreateCopy(Y_AbrTab* table) const = 0;  // keeps the id; null: the own table
  virtual bool CopyFrom(const IAbrTabEntry* other) = 0;
  virtual void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const = 0;
  virtual void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) = 0;
  virtual int ArchiveSize(Y_ArchiveInfo* info = nullptr) const = 0;

 protected:
  Y_MultiState m_dirty;
};
