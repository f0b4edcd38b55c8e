#pragma once
#include "lumo/boq/YLvTabEntry.h"

// One part of an item that was split. It stands behind its main item, through which alone it counts.
class Y_SubItemEntry final : public Y_LvTabEntry {
  Y_LVTABENTRY(SubItemEntry)
  bool SupportsPreise() const override { return true; }
  bool SupportsMengen() const override { return true; }
  bool SupportsPosUebernahme() const override { return true; }
  bool SupportsLvPreisRechner() const override { return true; }
  bool IsUebergebbar() const override;               // not below an item that is whole again
  bool CopyFromItemEntry(const ILvTabEntry* entry);  // false: of another kind
  bool SetEntryData(const Y_ExchangeItemClass&, const Y_MultiState&, Y_ErrorLog&) override;  // no tender has one
};
