#pragma once
#include "lumo/boq/YLvTabEntry.h"

// An ordinary position of a bill of quantities.
class Y_ItemEntry final : public Y_LvTabEntry {
  Y_LVTABENTRY(ItemEntry)
  bool SupportsPreise() const override { return true; }
  bool SupportsMengen() const override { return true; }
  bool SupportsPosSplit() const override { return true; }
  bool SupportsPosUebernahme() const override { return true; }
  bool SupportsLvPreisRechner() const override { return true; }
  bool CopyFromMainItemEntry(const ILvTabEntry* entry);  // false: of another kind

 private:
  bool SetEigeneDaten(const Y_ExchangeItemClass& record, Y_Error& error) override;
};
