/*
 * Decides for which option an entry does not count in the sums, and which kind a reader sees for
 * it. YOptionVon() follows owners and windows upwards, and YGetGezeigteArt() builds on its answer
 * for variants.
 */
#include "lumo/postab/YStueckzahl.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/status/YPosTabEntryArt.h"

const IPosTabEntry* YOptionVon(const IPosTabEntry& entry) {
  if (entry.IsAlternativ() || entry.IsBedarf()) return &entry;
  if (entry.IsKonstruktionsVarEntry() && entry.GetPosTab()) {
    const IPosTabEntry* const fenster = static_cast<const Y_KonstruktionsVarEntry&>(entry).GetRefKonstruktion();
    // A variant shares the answer of its window: the window if that is an option, null if it
    // counts.
    return fenster ? YOptionVon(*fenster) : &entry;
  }
  if (YIsUnterVariante(entry)) return YPositionVon(entry);
  // Only what is included in the price or sum of its owner depends on that owner; any other entry
  // counts even below an option.
  const IPosTabEntry* const owner = entry.IsVerrechnet() || entry.IsSummiertesZubehoer() ? entry.GetOwner() : nullptr;
  return owner ? YOptionVon(*owner) : nullptr;
}

const Y_PosTabEntryArt& YGetGezeigteArt(const IPosTabEntry& entry) {
  // Static because a reference to it is returned.
  static const Y_PosTabEntryArtBedarf ohneFenster;
  const IPosTabEntry* const option = entry.IsKonstruktionsVarEntry() ? YOptionVon(entry) : nullptr;
  if (!option) return *entry.GetPosArt();
  return option->IsAlternativ() || option->IsBedarf() ? *option->GetPosArt() : ohneFenster;
}
