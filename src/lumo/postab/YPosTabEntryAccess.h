#pragma once
#include "lumo/postab/IPosTabEntry.h"
#include "platform/trade/YMenge.h"

// What the editors of an entry have in common that keep values computed from it: they watch it while they live, and
// compute anew at the first reading after a change. They must not outlive the entry. Who changes an entry without one
// holds this meanwhile, so that the lines follow which have their price from it.
class Y_PosTabEntryAccess : public IPosTabEntryAccess {
  Y_CLASS(Y_PosTabEntryAccess)
  explicit Y_PosTabEntryAccess(IPosTabEntry* entry);  // may be null
  Y_PosTabEntryAccess(const Y_PosTabEntryAccess&) = delete;
  ~Y_PosTabEntryAccess() override;
  void SetDirty(bool dirty) override { m_dirty = dirty; }

  int GetStueck() const { return m_entry ? m_entry->GetStueck() : 0; }  // 0 without entry
  Y_Menge GetArtikelMenge() const;                                      // of one piece; 0 without entry
  // The entry as what it is; null for another kind.
  IPositionEntry* GetPositionEntry() const;
  IZubehoerEntry* GetZubehoerEntry() const;
  IFolgeZubehoerEntry* GetFolgeZubehoerEntry() const;
  IPosExtensionEntry* GetPosExtensionEntry() const;

 protected:
  IPosTabEntry* const m_entry;
  mutable bool m_dirty = true;
};
