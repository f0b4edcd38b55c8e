/*
 * Keeps the rows of a bill of quantities in order, finds them by key and has the sums renewed
 * after changes. The key index is built as searches need it; single insertions and removals only
 * note that rows have moved, while reordering drops it. NachAenderung adds up at once unless
 * m_sperren is above zero, as it is while TakePlaceOf merges in what the replaced table has
 * gathered. A divided item and its parts are separate rows linked by keys, so merging has to carry
 * them together.
 */
#include "lumo/boq/YLvTab.h"

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvTabEntry.h"
#include "lumo/boq/YLvTabEntryFactory.h"
#include "lumo/boq/YLvTabSummenAktualisierer.h"
#include "lumo/boq/YMainItemEntry.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/process/YSnapshot.h"
#include "platform/appfw/YRequired.h"
#include "platform/core/YContains.h"
#include "platform/core/YEntlasse.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YAtWorkFlowFault.h"

// ---- Items and their parts

namespace {
Y_Kid_Array GetTeile(const ILvTabEntry& entry) {  // none: it is not divided
  const Y_MainItemEntry* const kopf = entry.GetMainItemEntry();
  return kopf ? kopf->GetSubItemIds() : Y_Kid_Array();
}
// The item that a part belongs to; null: it is no part.
const ILvTabEntry* FindKopf(const Y_LvTab& table, const ILvTabEntry& teil) {
  if (!teil.IsSubItemEntry()) return nullptr;
  const auto hatTeil = [&](const ILvTabEntry* entry) { return YContains(GetTeile(*entry), teil.GetKid()); };
  // The search goes from the items to their parts: the first row that lists the part's key is its
  // item.
  const auto kopf = std::ranges::find_if(table, hatTeil);
  return kopf == table.end() ? nullptr : *kopf;
}
// Something has been done with it or one of its parts, and it is not divided as the other one is.
bool IsAndersVergeben(const ILvTabEntry& entry, const ILvTabEntry& andere) {
  const Y_Kid_Array teile = GetTeile(entry), andereTeile = GetTeile(andere);
  // An entry without parts can differ only from a divided one, and only if it is an item itself.
  if (teile.IsEmpty() && (andereTeile.IsEmpty() || !entry.IsItemEntry())) return false;
  // One common key is enough for the same division: parts A and B against B and C count as divided
  // alike.
  if (std::ranges::any_of(teile, [&](const Y_ID& kid) { return YContains(andereTeile, kid); })) return false;
  // An item answers by its own state; for other entries one part that is no longer merely recorded
  // is enough.
  if (entry.IsItemEntry()) return !entry.IsErfasst();
  return std::ranges::any_of(teile, [&](const Y_ID& kid) {
    const ILvTabEntry* const teil = entry.GetLvTab()->pFindKey(kid);
    return teil && !teil->IsErfasst();
  });
}
}  // namespace

// What has been offered since, whole or in parts, stays divided as it was then: else it could be offered again.
void Y_LvTab::TakeZerlegung(const Y_LvTab& bisher) {
  for (const ILvTabEntry* const entry : bisher) {
    const ILvTabEntry* const kopie = pFindKey(entry->GetKid());
    if (!kopie || !IsAndersVergeben(*entry, *kopie)) continue;
    // The copy's parts go first, while its row still stands there to name them; this can move the
    // row, so its position is looked up afterwards.
    for (const Y_ID& kid : GetTeile(*kopie))
      if (Y_ListPos teil; pFindKey(kid, teil)) RemoveAt(teil);
    Y_ListPos pos;  // also where a part stood before it
    pFindKey(entry->GetKid(), pos);
    ExchangeAt(pos, entry->CreateCopy(this));
    // Each part goes behind the one before: with the item at 4, the first part lands at 5 and the
    // second at 6. A part that the earlier table lacks is skipped.
    for (const Y_ID& kid : GetTeile(*entry))
      if (const ILvTabEntry* const teil = bisher.pFindKey(kid)) {
        InsertAfter(pos, teil->CreateCopy(this));
        pos = Y_ListPos(pos.GetIndex() + 1);
      }
  }
}

// ---- Copies

std::unique_ptr<Y_LvTab> Y_LvTab::CreateCopyExeptPos(IBeleg* owner) const {
  // Without an owner given, the copy belongs to the same document.
  auto kopie = std::make_unique<Y_LvTab>(owner ? owner : GetOwner());
  kopie->SetModes(GetModes());
  kopie->m_staticModes = m_staticModes;
  return kopie;
}
std::unique_ptr<Y_LvTab> Y_LvTab::CreateCopy(IBeleg* owner) const {
  auto kopie = CreateCopyExeptPos(owner);
  kopie->m_entries.SetMemoryTo(Anzahl());
  for (const ILvTabEntry* const entry : *this) kopie->m_entries.AddTail(entry->CreateCopy(kopie.get()));
  // TakePlaceOf needs this record to merge later changes; it discards it when the tables belong to
  // different documents, so such a copy gets none.
  if (kopie->GetOwner() == GetOwner()) kopie->m_beiKopie.Remember(m_beiKopie, *this);
  return kopie;
}
void Y_LvTab::SetOwner(IBeleg* owner) {
  if (owner == GetOwner()) return;
  Y_BelegTabelle::SetOwner(owner);
  // Done after the base class has the new owner, so that an entry asking its table for the
  // document gets the new one.
  for (ILvTabEntry* const entry : *this) entry->SetLvTab(this);
}
void Y_LvTab::TakePlaceOf(std::unique_ptr<Y_LvTab> bisher) {
  // Checks the key first, so that an item or part reached in several ways is added only once.
  const auto addFehlenden = [&](const ILvTabEntry& entry) {
    if (!pFindKey(entry.GetKid())) AddTail(entry.CreateCopy(this));
  };
  const auto add = [&](const ILvTabEntry& entry) {
    const ILvTabEntry* const kopf = FindKopf(*bisher, entry);
    if (kopf && !pFindKey(kopf->GetKid())) {  // alone a part would not count in the bid
      addFehlenden(*kopf);
      for (const Y_ID& kid : GetTeile(*kopf))
        if (const ILvTabEntry* const teil = bisher->pFindKey(kid)) addFehlenden(*teil);
    }
    addFehlenden(entry);
    // Gives the entry of this table, not the one passed in, which belongs to the table being
    // replaced.
    return pFindKey(entry.GetKid());
  };
  // While this is above zero, the many insertions and exchanges below do not each add up the whole
  // table.
  ++m_sperren;  // the document adds up when it has the table
  const bool ausAnderemBeleg = bisher->GetOwner() != GetOwner();
  if (ausAnderemBeleg) m_beiKopie = {};
  else TakeZerlegung(*bisher);
  const auto gibFrei = [&](const Y_ID& kid) { pFindKey(kid)->ResetState(); };  // its quote has given it back
  m_beiKopie.PutBack(*this, *bisher, add, gibFrei);
  --m_sperren;
  // The rows go, but the table object is kept, along with those it had kept itself, so a pointer
  // to one of them still leads to an object.
  bisher->RemoveAll();
  m_bisherige = std::move(bisher->m_bisherige);
  m_bisherige.push_back(std::move(bisher));
}

// ---- Finding

ILvTabEntry* Y_LvTab::pFindKey(const Y_ID& kid, Y_ListPos& pos) const {
  // The last hit and the row behind it are tried before the index. The second place may lie past
  // the end, hence the check for null.
  for (const int index : {m_gefunden, m_gefunden + 1})  // most ask for one after the other
    if (ILvTabEntry* const entry = pElement(index); entry && entry->GetKid() == kid) {
      pos = Y_ListPos(m_gefunden = index);
      return entry;
    }
  // Only rows not yet indexed are added, and of two with the same key the first one's place is
  // kept.
  for (; m_indiziert < Anzahl(); ++m_indiziert) m_index.try_emplace(pElement(m_indiziert)->GetKid(), m_indiziert);
  pos = {};
  const auto fund = m_index.find(kid);
  if (fund == m_index.end()) return nullptr;
  // Each noted change moves a row by one place at most, so the search widens from the recorded
  // place: for 10 with two changes it looks at 10, then 9 and 11, then 8 and 12.
  for (int abstand = 0; abstand <= m_verschoben; ++abstand)
    for (const int index : {fund->second - abstand, fund->second + abstand})
      if (ILvTabEntry* const entry = pElement(index); entry && entry->GetKid() == kid) {
        pos = Y_ListPos(m_gefunden = index);
        return entry;
      }
  // With no changes noted the recorded places are exact, so looking further would be pointless.
  if (m_verschoben == 0) return nullptr;
  ForgetIndex();  // it has gone, unless it stood there twice
  // Ends after one more round, since ForgetIndex has set m_verschoben to 0.
  return pFindKey(kid, pos);
}
ILvTabEntry* Y_LvTab::pFindKey(const Y_ID& kid) const {
  Y_ListPos pos;
  return pFindKey(kid, pos);
}
ILvTabEntry* Y_LvTab::pFindGaebKey(const Y_LStringW& gaebId) const {
  for (; m_gaebIndiziert < Anzahl(); ++m_gaebIndiziert)
    m_gaebIndex.try_emplace(pElement(m_gaebIndiziert)->GetGaebId(), m_gaebIndiziert);
  const auto fund = m_gaebIndex.find(gaebId);
  ILvTabEntry* const entry = fund == m_gaebIndex.end() ? nullptr : pElement(fund->second);
  // The hit is checked against the entry's present id. If it does not match, or there is none, all
  // rows are searched, so an id given after indexing is still found; an unknown id costs the whole
  // walk.
  return entry && entry->GetGaebId() == gaebId ? entry : pFind(&ILvTabEntry::GetGaebId, gaebId);
}
// Clearing takes as long as a map was ever large, also when it is empty: not for each of many changes.
void Y_LvTab::ForgetIndex() const {
  if (std::exchange(m_gaebIndiziert, 0) > 0) m_gaebIndex.clear();
  if (!m_index.empty()) m_index.clear();  // also of entries that have all gone
  m_indiziert = m_verschoben = 0;
}
// An entry has come there, or gone. Those behind it are found beside their places, until that is too far to look.
void Y_LvTab::Shift(int index, int um) {
  constexpr int weit = 64;
  if (std::exchange(m_gaebIndiziert, 0) > 0) m_gaebIndex.clear();
  // Rows behind the indexed part have no recorded places yet that could become wrong.
  if (index >= m_indiziert) return;
  m_indiziert += um;
  // The 65th change drops the index, so a search never looks further than 64 places to either
  // side.
  if (++m_verschoben > weit) ForgetIndex();
}

bool Y_LvTab::GetGroupedEndIdx(const Y_ListPos& pos, int& endIdx) const {
  const ILvTabEntry* const category = pCurr(pos);
  if (!category || !category->SupportsGruppierung()) return false;
  const auto beendet = [&](const ILvTabEntry* entry) {
    return !entry || (entry->IsCategoryEntry() && entry->GetLvNbr().GetLevel() <= category->GetLvNbr().GetLevel());
  };
  // A category of level 1 at 3 runs on over items and a level 2 category until the next level 1
  // category. If that stands at 8, the end is 7 and GetGroupedAnzahl gives 5, the category
  // included.
  endIdx = pos.GetIndex();
  while (!beendet(pElement(endIdx + 1))) ++endIdx;
  return true;
}
int Y_LvTab::GetGroupedAnzahl(const Y_ListPos& pos) const {
  int endIdx = 0;
  return GetGroupedEndIdx(pos, endIdx) ? endIdx - pos.GetIndex() + 1 : 0;
}

// ---- Changes

bool Y_LvTab::InsertAfter(const Y_ListPos& pos, Entry entry) {
  if (!entry) return false;
  if (entry->GetLvTab() != this) entry->SetLvTab(this);  // it may come from the one before
  // An index of -1 stands for the place before the first row.
  const int index = std::max(pos.GetIndex() + 1, 0);
  if (index < m_indiziert) m_index.insert_or_assign(entry->GetKid(), index);  // a search adds only what is behind
  // Anzahl() is still the old count here. A row added at the end moves no other, so nothing is
  // noted for it.
  if (index < Anzahl()) Shift(index, 1);
  m_entries.InsertAfter(pos, std::move(entry));
  return NachAenderung();
}
bool Y_LvTab::ExchangeAt(const Y_ListPos& pos, Entry entry) {
  if (!entry || !IsValid(pos)) return false;
  if (entry->GetLvTab() != this) entry->SetLvTab(this);
  // With the same key the recorded place stays right; another key would leave the old one in the
  // index.
  if (entry->GetKid() != pCurr(pos)->GetKid()) ForgetIndex();
  YErsetzeZeile(m_entries, pos, std::move(entry));
  return NachAenderung();
}
bool Y_LvTab::UpdateAt(const Y_ListPos& pos, Entry entry) {
  const ILvTabEntry* const bisher = pCurr(pos);
  auto* const kopie = dynamic_cast<Y_LvTabEntry*>(entry.get());
  if (kopie && bisher && kopie->GetKid() == bisher->GetKid()) {
    // If the present row has been divided otherwise and used meanwhile, the edited copy is refused
    // and the row stays. Otherwise the copy takes over from the row what TakeSeither covers before
    // it replaces it. An entry with another key replaces the row without this check.
    if (IsAndersVergeben(*bisher, *kopie)) return YReportError(Y_AtWorkFlowFault::WorkFlowFaultPosState().Get());
    kopie->TakeSeither(*bisher);
  }
  return ExchangeAt(pos, std::move(entry));
}
// For an entry changed in place: nothing is exchanged, only the sums are renewed.
bool Y_LvTab::UpdateAt(const Y_ListPos& pos) { return IsValid(pos) && NachAenderung(); }
bool Y_LvTab::UebernehmePosition(Entry entry) {
  Y_ListPos pos;
  // pFindKey has set pos by the time ExchangeAt reads it; an unknown key is added at the end.
  return entry && pFindKey(entry->GetKid(), pos) ? ExchangeAt(pos, std::move(entry)) : AddTail(std::move(entry));
}
Y_LvTab::Entry Y_LvTab::ExtractAliveAt(const Y_ListPos& pos) {
  Entry entry = m_entries.ExtractAliveAt(pos);
  if (!entry) return nullptr;
  // Noted only after a row has really come out, so a bad position leaves the index alone. The
  // caller then owns the entry.
  Shift(pos.GetIndex(), -1);
  NachAenderung();
  return entry;
}
bool Y_LvTab::RemoveAt(const Y_ListPos& pos) {
  const std::shared_ptr<ILvTabEntry> entry = ExtractAliveAt(pos);
  // By now the entry is out of the rows and the index has been adjusted.
  YEntlasse(entry);
  return entry != nullptr;
}
void Y_LvTab::RemoveAll() {
  // The sums are not renewed here, unlike in RemoveAt; loading starts with this and fills the rows
  // directly.
  ForgetIndex();
  YEntlasseZeilen(m_entries);
}

bool Y_LvTab::MoveElementsTo(const Y_ObjArray<Y_ListPos>& positions, Y_ListPos target) {
  // Rows may move by any distance here, which the search around recorded places does not cover, so
  // the index is built anew at the next search.
  ForgetIndex();
  return m_entries.MoveElementsTo(positions, target) && NachAenderung();
}
bool Y_LvTab::MoveElementsToEnd(const Y_ObjArray<Y_ListPos>& positions) {
  ForgetIndex();
  m_entries.MoveElementsToEnd(positions);
  return NachAenderung();
}
bool Y_LvTab::SwapElements(Y_ListPos a, Y_ListPos b) {
  return IsValid(a) && IsValid(b) && (a == b || MoveElementsTo({std::max(a, b)}, std::min(a, b)));
}
bool Y_LvTab::OrderElements(const Y_Kid_Array& kids) {
  ForgetIndex();
  return m_entries.OrderElements(kids, &ILvTabEntry::GetKid);
}

void Y_LvTab::SetDirty(int cause) {
  for (ILvTabEntry* const entry : *this) entry->SetDirty(ILvTabEntry::AT_CauseForDirty(cause));
}

bool Y_LvTab::NachAenderung() {
  if (m_sperren == 0) AktualisiereAlles();
  // True even if adding up failed, which is reported separately: the result of a change tells only
  // whether the change was made.
  return true;
}
bool Y_LvTab::AktualisiereAlles() {
  Y_LvTabSummenAktualisierer aktualisierer;
  return aktualisierer.DoWork(this) || YReportError(aktualisierer.GetError());
}

// ---- Of its document

const Y_LeistungsVerzeichnis* Y_LvTab::GetLv() const {
  return GetOwner() ? GetOwner()->GetLeistungsVerzeichnis() : nullptr;
}
int Y_LvTab::GetAnzEpSplits() const { return GetLv() ? GetLv()->GetAnzEpSplits() : 0; }
// Without an owner, or with one that has no bill of quantities, the result is false and the
// caller's value stays untouched; the same holds for the two getters below.
bool Y_LvTab::GetEpSplitInfo(Y_LvTabEpSplitInfo& info) const {
  if (GetLv()) info = GetLv()->GetEpSplitInfo();
  return GetLv();
}
bool Y_LvTab::GetLvPreisKalkSettings(Y_LvPreisKalkSettings& settings) const {
  if (GetLv()) settings = GetLv()->GetLvPreisKalkSettings();
  return GetLv();
}
bool Y_LvTab::GetLvTabNummerFormat(Y_LvTabNummerFormat& format) const {
  if (GetLv()) format = GetLv()->GetLvTabNummerFormat();
  return GetLv();
}

// ---- Storage and exchange

void Y_LvTab::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  archive.StoreUByte(1);
  // LoadFromArchive reads in this same order: version, modes, static modes, rows. The cast keeps
  // all 32 bits, so a set top bit is stored as a negative number and comes back unchanged.
  for (const Y_MultiState& modes : {m_Modes, m_staticModes}) archive.StoreInt32(std::int32_t(modes.GetStates()));
  YStoreRows(m_entries, archive);
}
void Y_LvTab::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  // Checked before anything is cleared, so an archive of an unsuitable version leaves the table as
  // it was.
  if (!archive.LoadVersion(StaticClassName(), 1)) return;
  RemoveAll();
  for (Y_MultiState* const modes : {&m_Modes, &m_staticModes}) *modes = std::uint32_t(archive.LoadInt32());
  YLoadRows(m_entries, archive, Y_LvTabEntryFactory::CreatePositionFromArchive, this);
}

bool Y_LvTab::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const ziel = BeginItem(item);
  return ziel && YTableToItem(m_entries, ziel->AddNew<Y_ExchangeItemSequence>(L"lvtab"), info);
}
bool Y_LvTab::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  const Y_ExchangeItemClass* const quelle = YItemClass(item);
  const Y_ExchangeItemSequence* const zeilen = quelle ? YRequiredSequence(*quelle, L"lvtab") : nullptr;
  if (!zeilen) return false;
  // The old rows go only once the new sequence has been found.
  RemoveAll();
  return YRowsFromItem(m_entries, *zeilen, info, Y_LvTabEntryFactory::CreatePositionFromExchangeContainer, this);
}

constexpr Y_LStringW s_fehlschlag = L"LvTab Backup failed";  // of both steps, as hosts know it
// The state is held as an archive, not as a second table; Restore leaves it unchanged, so one
// backup can serve several times.
void Y_LvTabBackup::Backup(const Y_LvTab* table) { m_archive = YTakeSnapshot(table, s_fehlschlag); }
void Y_LvTabBackup::Restore(Y_LvTab* table) const {
  YLoadSnapshot(table, m_archive, s_fehlschlag, [&] { return table->Clone(); });
}
