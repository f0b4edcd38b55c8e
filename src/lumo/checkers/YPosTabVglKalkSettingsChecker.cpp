#include "lumo/checkers/YPosTabVglKalkSettingsChecker.h"

#include "lumo/entries/YKonstruktionsEntry.h"

bool Y_PosTabVglKalkSettingsChecker::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & (WithoutGoods | FreePositionEntry | ZuschlagFaktorEntry | AnyImported)) return true;
  const bool changed = entry.ChangeAuswertungToKalkulation();
  if (kind == KonstruktionsEntry) static_cast<Y_KonstruktionsEntry&>(entry).RemoveAllZuschlagsFaktorEintraege();
  return (!(kind & Parents) || VisitChildren(entry, GetError())) && changed;
}
