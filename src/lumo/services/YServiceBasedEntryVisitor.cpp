/*
 * Visits entries and marks, unmarks or settles the technique data behind the service-based ones.
 * The public calls store the mode, and for saving and rejecting the reference too, before the
 * visit starts; VisitEntry then picks the entries by kind, and Settle does the work of the mode on
 * them. Deletion goes through dropDataOf, which spares data flagged dirty.
 */
#include "lumo/services/YServiceBasedEntryVisitor.h"

#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/subentries/YAnbauEntry.h"

bool Y_ServiceBasedEntryVisitor::Run(AT_Mode mode, IPosTabEntry* entry) {
  m_mode = mode;
  return entry && entry->Visit(*this);
}

bool Y_ServiceBasedEntryVisitor::SetDirty(Y_PosTab* posTab) {
  m_mode = Set;
  return VisitAllPositions(posTab);
}

bool Y_ServiceBasedEntryVisitor::SaveChanges(IPosTabEntry* entry, IPosTabEntry* reference) {
  m_reference = reference;
  return reference && Run(Save, entry);
}

bool Y_ServiceBasedEntryVisitor::RejectChanges(IPosTabEntry* entry, IPosTabEntry* reference) {
  m_reference = reference;
  return reference && Run(Reject, entry);
}

bool Y_ServiceBasedEntryVisitor::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind == AnbauEntry) {
    if (!entry.GetOwner()) return false;  // it is in no document
    IPosTabEntry* before = nullptr;
    // Only saving needs the former attachment, looked up by its kid. If the reference has none,
    // the attachment is new: there is nothing to replace, and its flag stays as it is.
    const bool isNew = m_mode == Save && !m_reference->ElementKid(entry.GetKid(), before);
    return !entry.IsServiceBased() || isNew ||
           Settle(static_cast<Y_AnbauEntry&>(entry), dynamic_cast<Y_AnbauEntry*>(before));
  }
  if (kind == TechnikArtikelEntry && entry.IsServiceBased()) {
    const bool settles = m_mode == Save || m_mode == Reject;
    const bool ok = Settle(static_cast<Y_TechnikArtikelEntry&>(entry),
                           settles ? dynamic_cast<Y_TechnikArtikelEntry*>(m_reference) : nullptr);
    if (settles) return ok;  // the attachments, which are settled too, stand on constructions only
  }
  return !(kind & (TechnikArtikelEntry | KonstruktionsEntry)) || VisitChildren(entry, GetError());
}

template <class Entry>
bool Y_ServiceBasedEntryVisitor::Settle(Entry& entry, Entry* reference) {
  const auto isDirty = [](const Entry& of) { return of.GetTechnikPosStatus().IsDirty(); };
  const auto dropDataOf = [&](Entry& of) {
    if (!isDirty(of)) Y_BelegManager::DeleteServiceBasedEntry(Y_LumoHelper::GetDefaultWorkSpace(), &of, GetError());
  };
  if (m_mode == Set || m_mode == Reset) entry.SetTechnikPosStatusDirty(m_mode == Set);
  if (m_mode == Reject) dropDataOf(entry);
  if (m_mode != Save) return true;
  if (!reference) return false;
  // A clean entry no longer shares the old data, so those go unless the reference is dirty: with a
  // clean entry and a dirty reference both versions stay.
  if (isDirty(entry)) entry.SetTechnikPosStatusDirty(isDirty(*reference));  // the edit has left the data as they were
  else dropDataOf(*reference);
  return true;
}
