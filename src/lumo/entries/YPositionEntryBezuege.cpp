/*
 * Keeps the ids of the sum lines and construction variants that refer to a position, and passes an
 * id change on to those entries. The sets hold ids only; the entries themselves are looked up in
 * the table, and an id of another type or of no entry is passed over.
 */
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YPositionEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/postab/YPosTab.h"

namespace {

// The ids are a copy: whoever follows may change those of the position.
template <class Bezieher>
void LetFollow(const Y_PosTab& posTab, Y_Kid_Set bezieher, const Y_ID& neu, const Y_ID& bisher) {
  for (const Y_ID kid : bezieher)
    if (auto* const entry = dynamic_cast<Bezieher*>(posTab.pFindPosition(kid))) entry->ChangePosBezug(neu, bisher);
}

Y_Kid_Set Mapped(const Y_Kid_Set& kids, const IPosTabEntry::IdMapping& map) {
  Y_Kid_Set mapped;
  for (const Y_ID kid : kids) mapped.Add(map(kid));
  return mapped;
}

}  // namespace

bool Y_PositionEntry::AddRefToSumPosTabEntry(const Y_ID& kid) {
  // A position without support for such references keeps the set as it is and still reports
  // success.
  if (SupportsPositionsBezug()) m_sumPosRefs.Add(kid);
  return true;
}

bool Y_PositionEntry::RemoveRefToSumPosTabEntry(const Y_ID& kid) {
  m_sumPosRefs.Remove(kid);
  return true;
}

bool Y_PositionEntry::AddRefToKonstruktionsVarEntry(const Y_ID& kid) {
  if (SupportsVariantenBezug()) m_variantenRefs.Add(kid);
  return true;
}

bool Y_PositionEntry::RemoveRefToKonstruktionsVarEntry(const Y_ID& kid) {
  m_variantenRefs.Remove(kid);
  return true;
}

bool Y_PositionEntry::ChangeIdTo(const Y_ID& kid) {
  // Before the base call, because m_kid is still the old id that the entries have to replace.
  if (m_posTab && HasRefToSumPosTabEntry()) LetFollow<Y_SumPosTabEntry>(*m_posTab, m_sumPosRefs, kid, m_kid);
  if (m_posTab && HasRefToKonstruktionsVarEntry())
    LetFollow<Y_KonstruktionsVarEntry>(*m_posTab, m_variantenRefs, kid, m_kid);
  return Y_PosTabEntryBasis::ChangeIdTo(kid);
}

void Y_PositionEntry::MapIds(const IdMapping& map) {
  Y_PosTabEntryBasis::MapIds(map);
  m_sumPosRefs = Mapped(m_sumPosRefs, map);
  m_variantenRefs = Mapped(m_variantenRefs, map);
}
