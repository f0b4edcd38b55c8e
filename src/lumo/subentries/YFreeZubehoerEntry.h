#pragma once
#include "lumo/entries/YFreeKind.h"

// An accessory that the user describes and prices himself. It is never summed.
class Y_FreeZubehoerEntry : public Y_FreeKind<Y_ArtikelKind<Y_SubPositionEntry>> {
  Y_ENTRY_KIND(FreeZubehoerEntry)
  explicit Y_FreeZubehoerEntry(IPositionEntry* owner) : Y_FreeKind(owner) {}  // to be loaded or copied into
  Y_FreeZubehoerEntry(const Y_ID& kid, IPositionEntry* owner);

  bool IsFreeZubehoerEntry() const override { return true; }
  bool FillBerModus(Y_BerModus& modus) const override;  // what the technique computes comes from its position
  bool SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) override;

 protected:
  unsigned GetModes() const override { return ModeAlle & ~ModeFormular; }
  bool AfterInsert(const Y_LumoCopySettings* copy) override;
  void ArchiveFields(Y_Fields& f, Y_Archive& archive) override;
};
