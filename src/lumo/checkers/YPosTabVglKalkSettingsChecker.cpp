/*
 * Switches priced entries to calculation while a scope object holds the table in its mode without
 * hooks until DoWork returns.
 */
#include "lumo/checkers/YPosTabVglKalkSettingsChecker.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"

bool Y_PosTabVglKalkSettingsChecker::DoWork(Y_PosTab* posTab) {
  if (!posTab) return false;
  const Y_PosTabModeScope ohneHooks(*posTab, Y_PosTab::OhneHooks);  // each variant is switched by itself
  bool ok = true;
  for (IPositionEntry* position : Y_LumoVisitorHelper::GetVariantenZuletzt(*posTab)) ok &= position->Visit(*this);
  return ok;
}

bool Y_PosTabVglKalkSettingsChecker::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & (WithoutGoods | FreePositionEntry | ZuschlagFaktorEntry | AnyImported)) return true;
  // The result is kept until the end, so a failure here neither saves the factors from removal nor
  // keeps the children from their visit.
  const bool ok = entry.ChangeAuswertungToKalkulation();
  if (kind == KonstruktionsEntry) static_cast<Y_KonstruktionsEntry&>(entry).RemoveAllZuschlagsFaktorEintraege();
  return (!(kind & Parents) || VisitChildren(entry, GetError())) && ok;
}
