/*
 * Resets the life of a taken over position in every mode, but cuts references and sums only where
 * the table is not kept whole.
 */
#include "lumo/checkers/YPosTabEntryTakeoverSettingsChecker.h"

#include "lumo/entries/IPositionEntry.h"

bool Y_PosTabEntryTakeoverSettingsChecker::Prepare(IPosTabEntry& entry, Kinds) {
  SetStandardIfNachtragOrBedarf(entry);
  if (entry.IsPosition()) ResetLife(static_cast<IPositionEntry&>(entry));
  if (IsKeep()) return true;
  if (entry.IsPosition()) ResetRefs(static_cast<IPositionEntry&>(entry));
  else ResetSummiertesZubehoer(entry);
  return true;
}
