#pragma once
#include <limits>

#include "lumo/entries/IPositionEntry.h"

// The position that an entry is or stands below; null: an owner on the way is missing.
inline const IPositionEntry* YPositionVon(const IPosTabEntry& entry) {
  const IPosTabEntry* oben = &entry;
  while (oben && !oben->IsPosition()) oben = oben->GetOwner();
  return static_cast<const IPositionEntry*>(oben);
}

// How many pieces of an entry the whole document holds: its own times those of all above it. 1 for none.
inline int YStueckImBeleg(const IPosTabEntry* entry) {
  constexpr std::int64_t meiste = std::numeric_limits<int>::max();
  std::int64_t stueck = 1;
  for (; entry; entry = entry->GetOwner()) stueck = std::clamp(stueck * entry->GetStueck(), -meiste, meiste);
  return int(stueck);
}
