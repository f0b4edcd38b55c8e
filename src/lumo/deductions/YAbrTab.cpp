/*
 * Keeps the lines of a billing table in order while they are copied, replaced, moved and stored. A
 * line handed in singly passes through Adopt, so that it points to this table. Reading from an
 * archive or an exchange item empties the table first and then has the factory make each line by
 * its kind. The backup class holds a whole table as a snapshot in archive form.
 */
#include "lumo/deductions/YAbrTab.h"

#include "lumo/deductions/YAbrTabEntryFactory.h"
#include "lumo/process/YSnapshot.h"
#include "platform/appfw/YRequired.h"

bool Y_AbrTabEntryListe::ToExchangeItem(Y_ExchangeItem* sequence, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemSequence* target = YItemSequence(sequence);
  return target && YListToItem(*this, *target, info);
}

std::unique_ptr<Y_AbrTab> Y_AbrTab::CreateCopyExeptPos(IBeleg* owner) const {
  auto copy = std::make_unique<Y_AbrTab>(owner ? owner : GetOwner());
  copy->m_modes = m_modes;
  copy->m_staticModes = m_staticModes;
  return copy;
}

std::unique_ptr<Y_AbrTab> Y_AbrTab::CreateCopy(IBeleg* owner) const {
  std::unique_ptr<Y_AbrTab> copy = CreateCopyExeptPos(owner);
  // The new table is passed along because null would tie the copied line to the old one. The ids
  // stay the same.
  for (const IAbrTabEntry* zeile : m_zeilen) copy->AddTail(zeile->CreateCopy(copy.get()));
  return copy;
}

bool Y_AbrTab::UebernehmePosition(Entry zeile) {
  Y_ListPos pos;
  // The line is moved only after its id has been looked up. A null line takes the second branch,
  // where AddTail refuses it.
  return zeile && pFindKey(zeile->GetKid(), pos) ? ExchangeAt(pos, std::move(zeile)) : AddTail(std::move(zeile));
}

bool Y_AbrTab::MoveElementsToEnd(const Y_ObjArray<Y_ListPos>& positions) {
  m_zeilen.MoveElementsToEnd(positions);
  return true;
}

bool Y_AbrTab::SwapElements(Y_ListPos a, Y_ListPos b) {
  // With positions 1 and 4 the line from 4 is put before the one at 1, which thereby moves to 2.
  // Taking out the later line leaves the earlier position valid.
  return IsValid(a) && IsValid(b) && InsertBefore(std::min(a, b), ExtractAliveAt(std::max(a, b)));
}

void Y_AbrTab::SetDirty(int cause) {
  for (IAbrTabEntry* zeile : m_zeilen) zeile->SetDirty(IAbrTabEntry::AT_CauseForDirty(cause));
}

void Y_AbrTab::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  archive.StoreUByte(1);
  archive.StoreInt32(std::int32_t(m_modes.GetStates()));
  archive.StoreInt32(std::int32_t(m_staticModes.GetStates()));
  YStoreRows(m_zeilen, archive);
}

void Y_AbrTab::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  // Leaves before RemoveAll, so the present lines survive a record whose version is not accepted.
  if (archive.LoadVersion(ClassName(), 1) == 0) return;
  RemoveAll();
  // The modes are read in the order in which StoreToArchive wrote them, and before the rows.
  m_modes = std::uint32_t(archive.LoadInt32());
  m_staticModes = std::uint32_t(archive.LoadInt32());
  YLoadRows(m_zeilen, archive, Y_AbrTabEntryFactory::CreatePositionFromArchive, this);
}

bool Y_AbrTab::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* ziel = BeginItem(item);
  return ziel && YTableToItem(m_zeilen, ziel->AddNew<Y_ExchangeItemSequence>(L"abrtab"), info);
}

bool Y_AbrTab::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  const Y_ExchangeItemClass* quelle = YItemClass(item);
  // Looked up before anything is removed: an item without this sequence leaves the table
  // unchanged.
  const Y_ExchangeItemSequence* zeilen = quelle ? YRequiredSequence(*quelle, L"abrtab") : nullptr;
  if (!zeilen) return false;
  RemoveAll();
  return YRowsFromItem(m_zeilen, *zeilen, info, Y_AbrTabEntryFactory::CreatePositionFromExchangeContainer, this);
}

constexpr Y_LStringW s_fehlschlag = L"AbrTab Backup failed";  // of both steps, as hosts know it
void Y_AbrTabBackup::Backup(const Y_AbrTab* table) { m_archive = YTakeSnapshot(table, s_fehlschlag); }
void Y_AbrTabBackup::Restore(Y_AbrTab* table) {
  YLoadSnapshot(table, m_archive, s_fehlschlag, [&] { return table->Clone(); });
}
