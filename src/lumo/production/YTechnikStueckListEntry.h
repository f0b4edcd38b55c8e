#pragma once
#include "lumo/entries/YTechnikArtikelKind.h"

// A line in the parts list of an accessory that a technique module has configured. It is never summed.
class Y_TechnikStueckListEntry : public Y_TechnikArtikelKind<Y_StueckListEntry> {
  Y_ENTRY_KIND(TechnikStueckListEntry)
  explicit Y_TechnikStueckListEntry(IZubehoerEntry* owner)
      : Y_TechnikArtikelKind(owner) {}  // to be loaded or copied into
  Y_TechnikStueckListEntry(const Y_ID& kid, IZubehoerEntry* owner) : Y_TechnikArtikelKind(kid, owner) {}

  bool IsTechnikStueckListEntry() const override { return true; }
  bool CanBeUsedForSummierteDarstellung() const override { return false; }
  bool SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) override { return FillZubehoer(data, log); }
};
