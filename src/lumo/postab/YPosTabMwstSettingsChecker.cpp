#include "lumo/postab/YPosTabMwstSettingsChecker.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTabEntryDaten.h"

bool Y_PosTabMwstSettingsChecker::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & (WithoutGoods | ImportedPositionEntry | ImportedPosExtensionEntry)) return true;
  // An accessory that was received and nobody has matched yet is sold with its position all the same.
  return CheckMwstKeys(entry) && (!(kind & (Parents | ImportedSubPositionEntry)) || VisitChildren(entry, Error()));
}

bool Y_PosTabMwstSettingsChecker::CheckMwstKeys(IPosTabEntry& entry) const {
  Y_ID key = entry.GetIdMwstKey(), key2 = entry.GetIdMwst2Key();
  Y_Error hinweise;
  if (!m_settings || !Y_BelegManager::GetResultingMwstSettings(m_settings, key, key2, hinweise)) return false;
  if (key == entry.GetIdMwstKey() && key2 == entry.GetIdMwst2Key()) return true;

  if (key == entry.GetIdMwstKey() && !m_settings->IsDoppelBerechnungAktiv()) {
    entry.GetDaten().m_mwst2Key = key2;  // unused, and missing in older records: what stands below keeps its own rate
    return true;
  }
  entry.SetMwst(key);
  entry.SetMwst2(key2);
  Tell(entry, hinweise);
  return true;
}

void Y_PosTabMwstSettingsChecker::Tell(const IPosTabEntry& entry, Y_Error& hinweise) {
  if (hinweise.IsEmpty()) return;
  hinweise.AddHeadError(Y_LumoHelper::GetPosTabEntryIdentification(&entry));
  YGetActiveErrorHandler().HandleHints(hinweise);
}
