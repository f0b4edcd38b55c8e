/*
 * Registers the helper as an observer of its entry in the constructor and removes it in the
 * destructor, which is why the entry has to live longer. The typed getters view the same entry
 * through its other interfaces.
 */
#include "lumo/postab/YPosTabEntryAccess.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "platform/trade/YMenge.h"

Y_PosTabEntryAccess::Y_PosTabEntryAccess(IPosTabEntry* entry) : m_entry(entry) {
  if (m_entry) m_entry->AddObserver(this);
}
Y_PosTabEntryAccess::~Y_PosTabEntryAccess() {
  if (m_entry) m_entry->RemoveObserver(this);
}

Y_Menge Y_PosTabEntryAccess::GetArtikelMenge() const { return m_entry ? m_entry->GetMenge() : Y_Menge::GetNullMenge(); }

// dynamic_cast gives null for a null entry as well as for another kind, so one check covers both.
IPositionEntry* Y_PosTabEntryAccess::GetPositionEntry() const { return dynamic_cast<IPositionEntry*>(m_entry); }
IZubehoerEntry* Y_PosTabEntryAccess::GetZubehoerEntry() const { return dynamic_cast<IZubehoerEntry*>(m_entry); }
IFolgeZubehoerEntry* Y_PosTabEntryAccess::GetFolgeZubehoerEntry() const {
  return dynamic_cast<IFolgeZubehoerEntry*>(m_entry);
}
IPosExtensionEntry* Y_PosTabEntryAccess::GetPosExtensionEntry() const {
  return dynamic_cast<IPosExtensionEntry*>(m_entry);
}
