/*
 * Gives the lines of a billing table their common part: an id, the dirty states and a plain
 * pointer to the table. Document, languages and currency are not kept but asked of the table on
 * each call, so they follow when SetAbrTab changes it.
 */
#include "lumo/deductions/YAbrTabEntry.h"

#include "lumo/deductions/YAbrTab.h"
#include "platform/core/YKidFactory.h"
#include "platform/core/YRecord.h"

const IBeleg* Y_AbrTabEntry::GetBeleg() const { return m_table ? m_table->GetOwner() : nullptr; }
IBeleg* Y_AbrTabEntry::GetBeleg() { return m_table ? m_table->GetOwner() : nullptr; }
Y_LStringW Y_AbrTabEntry::GetGpIsoSprachCode() const { return m_table ? m_table->GetGpIsoSprachCode() : Y_LStringW(); }

Y_LStringW Y_AbrTabEntry::GetMandantenIsoSprachCode() const {
  return m_table ? m_table->GetMandantenIsoSprachCode() : Y_LStringW();
}

const Y_Waehrung* Y_AbrTabEntry::GetWaehrung(Y_LumoAnsicht ansicht) const {
  return m_table ? m_table->GetWaehrung(ansicht) : nullptr;
}

void Y_AbrTabEntry::SetDirty(AT_CauseForDirty cause) {
  // States are only added here. On a line without any, CauseMenge gives 0x01 and 0x08, together
  // 0x09, CauseFehler gives 0x21, and CauseDaten just 0x01.
  m_dirty.SetState(DirtyZeile);
  if (cause == CauseStueck || cause == CauseMenge || cause == CausePreis) m_dirty.SetState(DirtyPreis);
  if (cause == CauseFehler) m_dirty.SetState(DirtyFehler);
}

bool Y_AbrTabEntry::CopyBaseDataTo(Y_AbrTabEntry* other) const {
  if (other) other->m_kid = m_kid;
  return other != nullptr;
}

void Y_AbrTabEntry::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  archive.StoreUByte(1);
  m_kid.StoreToArchive(archive);
}

void Y_AbrTabEntry::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  // If the version is not accepted, the line keeps the id it had.
  if (archive.LoadVersion(StaticClassName(), 1) != 0) m_kid.LoadFromArchive(archive);
}

bool Y_AbrTabEntry::BaseDataToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo*) const {
  Y_ExchangeItemClass* values = YItemClass(item);
  if (!values) return false;
  values->AddVersionEntry(1, LowerClassName());
  return values->AddItem(L"id", m_kid);
}

bool Y_AbrTabEntry::BaseDataFromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  const Y_ExchangeItemClass* values = YItemClass(item);
  if (!values || values->CheckVersionRange(LowerClassName(), 1, 2) < 1) return false;  // both are alike
  Y_Fields f = Y_Fields::FromItem(item);
  // Set only after the version check, and before the field is read, so that the old id cannot
  // remain when the item brings none.
  m_kid = Y_KidFactory::GetNewKid();
  f(L"id", m_kid);
  return !f.HasFailed();
}
