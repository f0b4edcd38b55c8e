#pragma once
#include <limits>

#include "lumo/entries/IPositionEntry.h"

// So many pieces can be worked with. There is a limit because each takes memory of its own: a piece of a position has a
// status, and one of a profile its cut.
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

// A variant is offered without accessories, and becomes a window without them: those that somebody has put below it are
// in no price and no sum.
inline bool YIsUnterVariante(const IPosTabEntry& entry) {
  const IPositionEntry* const position = entry.IsPosition() ? nullptr : YPositionVon(entry);
  return position && position->IsKonstruktionsVarEntry();
}

// An option, which is an alternative or an entry on demand, is offered and not sold: it counts in no sum. This finds
// the option for which an entry does not count: itself, the entry above in whose price or sum it is, the variant
// that it stands below, or the window of which it is a variant. A variant whose window has gone is named itself. Null:
// the entry counts.
const IPosTabEntry* YOptionVon(const IPosTabEntry& entry);
inline bool YZaehlt(const IPosTabEntry& entry) { return !YOptionVon(entry); }
// The kind that a line has for who reads the document: a variant has that of its window, where that is an option, and
// is on demand without one.
const Y_PosTabEntryArt& YGetGezeigteArt(const IPosTabEntry& entry);
// What its position costs includes it. In one that is an option, nothing counts for the document.
inline bool YZaehltInPosition(const IPosTabEntry& entry) {
  const IPositionEntry* const position = YPositionVon(entry);
  return YZaehlt(entry) || (position && !YZaehlt(*position));
}

// An alternative where none are wanted, or an entry on demand where none of those are. Also asked of a kind alone.
inline bool YIsUnerwuenscht(const auto& entry, bool mitAlternativen, bool mitBedarf) {
  return (entry.IsAlternativ() && !mitAlternativen) || (entry.IsBedarf() && !mitBedarf);
}

// Can a stored or received position be believed, which says how many pieces it has beside the status of each? Damaged
// data may claim billions: sums would run over, and a copy would get a status for each.
inline bool YIsMoeglicheStueckzahl(int stueck, int imStatus) {
  return std::abs(std::int64_t(stueck)) <= std::max(imStatus, 100'000);
}
