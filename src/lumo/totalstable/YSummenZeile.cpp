// The four lines that only show a sum.
#include "lumo/managers/YBelegManager.h"
#include "lumo/totalstable/YNettoSummenEntry.h"
#include "lumo/totalstable/YPositionsSummenEntry.h"
#include "lumo/totalstable/YPositionsSummenUnrabattiertEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlBarSummenEntry.h"

bool Y_PositionsSummenUnrabattiertEntry::DoAfterInsert() {
  return Beschrifte(Y_BelegManager::GetPositionsSummenUnrabattiertText);
}
bool Y_PositionsSummenEntry::DoAfterInsert() { return Beschrifte(Y_BelegManager::GetPositionsSummenText); }
bool Y_NettoSummenEntry::DoAfterInsert() { return Beschrifte(Y_BelegManager::GetNettoSummenText); }
bool Y_ZahlBarSummenEntry::DoAfterInsert() { return Beschrifte(Y_BelegManager::GetZuZahlenderBetragText); }

Y_SumTabEntry::Zellen Y_PositionsSummenUnrabattiertEntry::GetZellen(Y_LumoAnsicht ansicht) const {
  Zellen zellen = Y_SummenZeile::GetZellen(ansicht);
  zellen.Sichtbar = IsTabModeSet(Y_SumTab::MitRabattSummen);
  return zellen;
}

void Y_SummenZeile::Fields(Y_Fields& f) {
  Y_SumTabEntry::Fields(f);
  f.Version(ClassName(), 1);
}
