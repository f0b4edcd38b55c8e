#pragma once
#include "lumo/entries/YLayoutEntry.h"

// A subtotal: what the positions of its kind above it come to, since the subtotal before.
class Y_ZwSumEntry : public Y_LayoutEntry {
  Y_ENTRY_KIND(ZwSumEntry)
  explicit Y_ZwSumEntry(Y_PosTab* posTab) : Y_LayoutEntry(posTab) {}  // to be loaded or copied into
  Y_ZwSumEntry(const Y_ID& kid, Y_PosTab* posTab);
  bool IsZwSumEntry() const override { return true; }
  int GetStornierbareStueckZahl() const { return 0; }

  bool AktualisiereArtikelPreis(const Y_Currency& gp, const Y_Currency& mandant);  // by the update of the sums
  bool CopyFromLvTabEntry(const ILvTabEntry* entry) override;

 protected:
  Y_AtPosTabEntryArt GetEntryArt() const override;
  void FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const override;
};
