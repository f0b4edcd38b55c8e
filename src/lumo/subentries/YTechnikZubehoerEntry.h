#pragma once
#include "lumo/entries/YTechnikArtikelKind.h"

// An accessory that a technique module has configured. No two are alike, so it is never summed.
class Y_TechnikZubehoerEntry : public Y_TechnikArtikelKind<Y_ZubehoerEntry> {
  Y_ENTRY_KIND(TechnikZubehoerEntry)
  explicit Y_TechnikZubehoerEntry(IPositionEntry* owner)
      : Y_TechnikArtikelKind(owner) {}  // to be loaded or copied into
  Y_TechnikZubehoerEntry(const Y_ID& kid, IPositionEntry* owner) : Y_TechnikArtikelKind(kid, owner) {}

  bool IsTechnikZubehoerEntry() const override { return true; }
  bool CanBeUsedForSummierteDarstellung() const override { return false; }
  bool SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) override { return FillZubehoer(data, log); }
};
