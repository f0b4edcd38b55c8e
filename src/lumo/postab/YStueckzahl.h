#pragma once
#include <limits>

#include "lumo/entries/IPositionEntry.h"

// Each piece of a position gets a status, and each piece of a profile a cut of its own.
inline bool YIsStueckZahl(double stueck) { return stueck >= 0 && stueck <= 1e6; }

// The position that an entry is or stands below; null: an owner on the way is missing.
inline const IPositionEntry* YPositionVon(const IPosTabEntry& entry) {
  const IPosTabEntry* oben = &entry;
  while (oben && !oben->IsPosition()) oben = oben->GetOwner();
  return static_cast<const IPositionEntry*>(oben);
}
inline IPositionEntry* YPositionVon(IPosTabEntry& entry) {
  return const_cast<IPositionEntry*>(YPositionVon(std::as_const(entry)));
}

// The pieces of an entry for so many of its owner. Like money, the product stops at the largest number.
inline int YStueckFuer(int ownerStueck, const IPosTabEntry& entry) {
  constexpr std::int64_t meiste = std::numeric_limits<int>::max();
  return int(std::clamp(std::int64_t(ownerStueck) * entry.GetStueck(), -meiste, meiste));
}

// The pieces of an entry for one piece of its position. 1 for the position.
inline int YStueckJePosition(const IPosTabEntry& entry) {
  return entry.GetOwner() ? YStueckFuer(YStueckJePosition(*entry.GetOwner()), entry) : 1;
}

// How many pieces of an entry the whole document holds: its own times those of all above it. 1 for none.
inline int YStueckImBeleg(const IPosTabEntry* entry) {
  int stueck = 1;
  for (; entry; entry = entry->GetOwner()) stueck = YStueckFuer(stueck, *entry);
  return stueck;
}

// An option, which is an alternative or an entry on demand, is offered and not sold: it counts in no sum. Neither does
// what stands in the line of another, settled or summed, while the entry above it is an option, nor the variant of a
// window that is one or has gone. Null: the entry counts.
const IPosTabEntry* YOptionVon(const IPosTabEntry& entry);
inline bool YZaehlt(const IPosTabEntry& entry) { return !YOptionVon(entry); }
// What its position costs includes it. In one that is an option, nothing counts for the document.
inline bool YZaehltInPosition(const IPosTabEntry& entry) {
  const IPositionEntry* const position = YPositionVon(entry);
  return YZaehlt(entry) || (position && !YZaehlt(*position));
}

// An alternative where none are wanted, or an entry on demand where none of those are. Also asked of a kind alone.
inline bool YIsUnerwuenscht(const auto& entry, bool mitAlternativen, bool mitBedarf) {
  return (entry.IsAlternativ() && !mitAlternativen) || (entry.IsBedarf() && !mitBedarf);
}

// For a position that is read. Sums would run over with a number that claims far more pieces than its status lists,
// and a copy would get a status for each.
inline bool YIsMoeglicheStueckzahl(int stueck, int imStatus) {
  return std::abs(std::int64_t(stueck)) <= std::max(imStatus, 100'000);
}
