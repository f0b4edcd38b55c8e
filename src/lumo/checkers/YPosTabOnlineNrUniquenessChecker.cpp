/*
 * Tests constructions alone, comparing their online numbers as text; a null entry fails.
 */
#include "lumo/checkers/YPosTabOnlineNrUniquenessChecker.h"

#include "lumo/entries/YKonstruktionsEntry.h"

bool Y_PosTabOnlineNrUniquenessChecker::VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) {
  return entry && CheckUnique(entry->GetPosNbrOnline().ToString(), *entry);
}
