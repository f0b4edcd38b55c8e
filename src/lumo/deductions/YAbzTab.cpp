/*
 * Keeps the rows of a down payment's table in order and their sums up to date. Rows are placed by
 * their kind: the append methods look for the sum row with a fixed id and insert before it.
 * Inserting, replacing or removing a single row ends in NachAenderung, which recalculates the sums
 * at once or, while a Sammelaenderung lives, leaves that to its end. RemoveAll, copying and
 * loading bypass this and work on the row list directly. A copy can later take the place of the
 * table it was made from.
 */
#include "lumo/deductions/YAbzTab.h"

#include <unordered_set>

#include "lumo/deductions/YAbzTabEntryFactory.h"
#include "lumo/deductions/YAbzTabSummenAktualisierer.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/postab/YLumoHelper.h"
#include "platform/appfw/YRequired.h"
#include "platform/core/YEntlasse.h"
#include "platform/core/YHostCall.h"

bool Y_AbzTabEntryListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* values = YItemClass(item);
  return values && YListToItem(*this, values->AddNew<Y_ExchangeItemSequence>(L"abschlagspositionsliste"), info);
}

Y_AbzTab* Y_AbzTab::Of(const IBeleg& beleg) {
  const Y_AbschlagsZahlung* abschlag = beleg.GetAbschlagsZahlung();
  return abschlag ? abschlag->GetAbschlagsZahlungsDaten() : nullptr;
}

std::unique_ptr<Y_AbzTab> Y_AbzTab::CreateCopy(IBeleg* owner) const {
  auto copy = std::make_unique<Y_AbzTab>(owner ? owner : GetOwner());
  // The copies go straight into the list, so no sums are calculated; the amounts are copied below
  // instead.
  for (const IAbzTabEntry* zeile : m_zeilen) copy->m_zeilen.AddTail(zeile->CreateCopy(copy.get()));
  std::ranges::copy(m_betraege, copy->m_betraege);
  // Only a copy for the same document remembers its source. TakePlaceOf uses this to bring rows
  // into the copy or take them out of it.
  if (copy->GetOwner() == GetOwner()) copy->m_beiKopie.Remember(m_beiKopie, *this);
  return copy;
}

// PutBack still needs the rows of bisher, so they are released only after it. The sums are
// calculated at most once, when summenAmEnde is destroyed on return.
void Y_AbzTab::TakePlaceOf(std::unique_ptr<Y_AbzTab> bisher) {
  const Sammelaenderung summenAmEnde(*this);
  const auto add = [&](const IAbzTabEntry& zeile) {
    AppendEntry(zeile.CreateCopy(this));
    return pFindKey(zeile.GetKid());
  };
  if (bisher->GetOwner() != GetOwner()) m_beiKopie = {};  // it comes from another document
  m_beiKopie.PutBack(*this, *bisher, add, [&](const Y_ID& kid) {
    Y_ListPos pos;
    if (pFindKey(kid, pos)) RemoveEntry(pos);
  });
  bisher->RemoveAll();
  // The emptied table is not destroyed but kept here, behind the ones it had kept itself.
  m_bisherige = std::move(bisher->m_bisherige);
  m_bisherige.push_back(std::move(bisher));
}

// Null when there is no owner, when it is no down payment, or when it has none before it.
const Y_AbzTab* Y_AbzTab::GetVorige() const {
  const Y_AbschlagsZahlung* beleg = GetOwner() ? GetOwner()->GetAbschlagsZahlung() : nullptr;
  const IBeleg* vorgaenger = beleg && beleg->HasVorgaengerAbschlagsZahlung() ? beleg->GetVorgaengerBeleg() : nullptr;
  return vorgaenger ? Of(*vorgaenger) : nullptr;
}

bool Y_AbzTab::IsPosModeSet() const {
  const Y_AbschlagsZahlung* abschlag = GetOwner() ? GetOwner()->GetAbschlagsZahlung() : nullptr;
  return abschlag && abschlag->IsPosModeSet();
}

// Stops at the first row that fails. An abort also gives false but leaves error untouched.
bool Y_AbzTab::VisitZeilen(IAbzTabEntryVisitor& visitor, Y_Error& error, const IWorkerThread* thread) const {
  for (IAbzTabEntry* zeile : YHoldZeilen(*this)) {
    if (YHasToAbort(thread)) return false;
    if (!YNamed(zeile->Visit(visitor), error, zeile)) return false;
  }
  return true;
}

// ---- Finding

IAbzTabEntry* Y_AbzTab::pFindKey(const Y_ID& kid, Y_ListPos& pos) const {
  const auto hasKid = [&](const IAbzTabEntry& zeile) { return zeile.GetKid() == kid; };
  pos = m_suche.SearchKid(*this, kid, hasKid, [](const IAbzTabEntry& zeile, const auto& add) { add(zeile.GetKid()); });
  return pCurr(pos);
}

IAbzTabEntry* Y_AbzTab::pFindKey(const Y_ID& kid) const {
  Y_ListPos pos;
  return pFindKey(kid, pos);
}

IAbzTabEntry* Y_AbzTab::FindAftSummeEntry(Y_ListPos& pos) const {
  return m_zeilen.pFindKey(Y_AbzTabEntry::GetIdAftSummeEntry(), pos);
}
IAbzTabEntry* Y_AbzTab::FindAftOffeneSummeEntry(Y_ListPos& pos) const {
  return m_zeilen.pFindKey(Y_AbzTabEntry::GetIdAftOffeneSummeEntry(), pos);
}
IAbzTabEntry* Y_AbzTab::FindAftRestSummeEntry(Y_ListPos& pos) const {
  return m_zeilen.pFindKey(Y_AbzTabEntry::GetIdAftRestSummeEntry(), pos);
}
IAbzTabEntry* Y_AbzTab::FindAbzZuZahlendeSummeEntry(Y_ListPos& pos) const {
  return m_zeilen.pFindKey(Y_AbzTabEntry::GetIdAftZahlbarSummeEntry(), pos);
}
IAbzTabEntry* Y_AbzTab::FindFirstNeueAbzTeilSummenEntry(Y_ListPos& pos) const {
  return pFind(&IAbzTabEntry::IsNeueAbzTeilSummenEntry, true, pos);
}

// Only two kinds of rows name a document here; the others yield an empty id.
IAbzTabEntry* Y_AbzTab::pFindByBelegId(const Y_ID& beleg, Y_ListPos& pos) const {
  const auto belegOf = [](const IAbzTabEntry& zeile) -> X_Id {
    if (const Y_AftTeilSummenEntry* auftrag = zeile.GetAftTeilSummenEntry()) return auftrag->GetBelegId();
    if (const Y_VorgAbzTeilSummenEntry* abschlag = zeile.GetVorgAbzTeilSummenEntry()) return abschlag->GetBelegId();
    return {};
  };
  return pFind(belegOf, X_Id(beleg), pos);
}

IAbzTabEntry* Y_AbzTab::pFindUebernommenePosition(const Y_ID& sourcePos, Y_ListPos& pos) const {
  const auto cameFromIt = [&](const IAbzTabEntry& zeile) {
    return zeile.GetPosState() && zeile.GetPosState()->GetVorgaengerPosId() == sourcePos;
  };
  return pFind(cameFromIt, true, pos);
}

// Both ids must match: a row with the same source position but another source document is passed
// over.
IAbzTabEntry* Y_AbzTab::pFindUebernommenePosition(const Y_ID& sourcePos, const Y_ID& sourceBeleg,
                                                  Y_ListPos& pos) const {
  pos = m_suche.Search(*this, [&](const IAbzTabEntry& zeile) {
    const Y_PositionsStatus* status = zeile.GetPosState();
    return status && status->GetVorgaengerPosId() == sourcePos && status->GetVorgaengerBelegId() == sourceBeleg;
  });
  return pCurr(pos);
}

// An origin in the table's own document names the row itself. One in another document names the
// position that a row was taken over from.
IAbzTabEntry* Y_AbzTab::pFindZeile(const Y_PosHerkunft& herkunft) const {
  Y_ListPos pos;
  return GetOwner() && GetOwner()->GetKid() == herkunft.BelegId
             ? pFindKey(herkunft.PosId)
             : pFindUebernommenePosition(herkunft.PosId, herkunft.BelegId, pos);
}

// From the end: each new position goes before the rest sum, which stands behind all of them.
Y_ListPos Y_AbzTab::FindSumme(const Y_ID& kid) const {
  Y_ListPos pos;
  while (const IAbzTabEntry* zeile = pPrev(pos))
    if (zeile->GetKid() == kid) return pos;
  // The default position returned here is no place to insert at, so a caller that must not lose
  // rows tests it with IsValid first.
  YReportError(L"ERF_ERR_ABZTAB_SUMME_MISSING");
  return {};
}

// ---- Changes

bool Y_AbzTab::InsertBefore(Y_ListPos pos, Entry zeile) {
  // The row is taken by value: a caller that moved it in has lost it even when the answer is
  // false.
  if (!zeile || IsBeforeFirst(pos)) return false;
  m_zeilen.InsertBefore(pos, std::move(zeile))->SetAbzTab(this);
  NachAenderung();
  return true;
}

// The position is one behind the last row: with 5 rows, at 0 to 4, the new one goes to 5.
bool Y_AbzTab::AddTail(Entry zeile) { return InsertBefore(Y_ListPos(Anzahl()), std::move(zeile)); }

bool Y_AbzTab::AppendEntry(Entry zeile) {
  if (!zeile) return false;
  if (zeile->IsAftTeilSummenEntry()) return AppendAftTeilSummenEntry(std::move(zeile));
  if (zeile->IsVorgAbzTeilSummenEntry()) return AppendVorgAbzTeilSummenEntry(std::move(zeile));
  if (zeile->IsNeueAbzTeilSummenEntry() || zeile->IsAbzPosEntry()) return AppendAbzPosEntry(std::move(zeile));
  return AddTail(std::move(zeile));
}

bool Y_AbzTab::AppendAftTeilSummenEntry(Entry zeile) {
  return InsertBefore(FindSumme(Y_AbzTabEntry::GetIdAftSummeEntry()), std::move(zeile));
}

bool Y_AbzTab::AppendAftTeilSummenEntry(Y_AbzTabEntryListe& zeilen) {
  // Tested before a row is taken out of zeilen, because a row that is then refused is gone.
  // Without the sum row the list stays complete.
  if (!IsValid(FindSumme(Y_AbzTabEntry::GetIdAftSummeEntry()))) return false;
  const Sammelaenderung sammeln(*this);
  bool alle = true;
  while (!zeilen.IsEmpty()) alle &= AppendAftTeilSummenEntry(zeilen.ExtractAliveAt(zeilen.GetFirstPos()));
  NachAenderung();  // once, also after an empty list
  return alle;
}

bool Y_AbzTab::AppendVorgAbzTeilSummenEntry(Entry zeile) {
  const Y_ListPos offeneSumme = FindSumme(Y_AbzTabEntry::GetIdAftOffeneSummeEntry());
  const Y_VorgAbzTeilSummenEntry* neu = zeile ? zeile->GetVorgAbzTeilSummenEntry() : nullptr;
  // Walks back over the block of earlier down payments right before the open sum and ends at the
  // first row of another kind. With the sum at 5 and such rows at 4 and 3, it looks at these two
  // and stops at 2. A match absorbs the new row, which is then not inserted.
  for (int index = offeneSumme.GetIndex() - 1; neu && index >= 0; --index) {
    Y_VorgAbzTeilSummenEntry* bisher = pElement(index)->GetVorgAbzTeilSummenEntry();
    if (!bisher) break;
    if (!bisher->Matches(*neu)) continue;
    bisher->Merge(*neu);
    NachAenderung();
    return true;
  }
  return InsertBefore(offeneSumme, std::move(zeile));
}

// Rows of other kinds have nothing to calculate and count as a success. On false the callers do
// not let a new row into the table.
bool Y_AbzTab::ComputeBrutto(IAbzTabEntry& zeile) {
  Y_NeueAbzTeilSummenEntry* const neu = zeile.GetNeueAbzTeilSummenEntry();
  if (!neu) return true;
  neu->SetAbzTab(this);  // whose document knows the rates
  return neu->Besteuere(neu->GetMwstId(), neu->IsDoppel());
}

bool Y_AbzTab::AppendAbzPosEntry(Entry zeile) {
  if (!zeile || !ComputeBrutto(*zeile)) return false;
  return InsertBefore(FindSumme(Y_AbzTabEntry::GetIdAftRestSummeEntry()), std::move(zeile));
}

bool Y_AbzTab::UebernehmeEntry(Entry zeile) {
  Y_ListPos pos;
  // A null row also takes the second way, where AppendEntry refuses it.
  return zeile && pFindKey(zeile->GetKid(), pos) ? Replace(pos, std::move(zeile)) : AppendEntry(std::move(zeile));
}

bool Y_AbzTab::UpdateEntry(Y_ListPos pos, Entry zeile) {
  // The new state is made from the row that still stands at pos, so this has to happen before
  // Replace takes that row out.
  if (const auto* const kopie = dynamic_cast<const Y_AbzTabEntry*>(zeile.get()); kopie && pCurr(pos))
    if (auto status = kopie->CreateStateFor(*pCurr(pos))) zeile->SetState(std::move(status));
  return Replace(pos, std::move(zeile));
}

bool Y_AbzTab::Replace(Y_ListPos pos, Entry zeile) {
  // All that can be refused is checked before the list is touched, so after false the old row is
  // still in place.
  if (!zeile || !pCurr(pos) || !ComputeBrutto(*zeile)) return false;
  zeile->SetAbzTab(this);
  YErsetzeZeile(m_zeilen, pos, std::move(zeile));
  NachAenderung();
  return true;
}

// For a row that was changed in place: it must be the very object at pos, not a copy. The sums are
// renewed even if the tax calculation fails, since the table already holds the changed row.
bool Y_AbzTab::UpdateEntry(Y_ListPos pos, const IAbzTabEntry* zeile) {
  if (!zeile || pCurr(pos) != zeile) return false;
  const bool berechnet = ComputeBrutto(*pCurr(pos));
  NachAenderung();
  return berechnet;
}

void Y_AbzTab::RemoveEntry(Y_ListPos pos) {
  if (!IsValid(pos)) return;
  YEntlasse(m_zeilen.ExtractAliveAt(pos));
  NachAenderung();
}

// The sum rows go too, and no sums are calculated.
void Y_AbzTab::RemoveAll() { YEntlasseZeilen(m_zeilen); }

bool Y_AbzTab::SwapEntrys(Y_ListPos a, Y_ListPos b) {
  // Takes the later row out and puts it before the earlier one, whose position stays valid that
  // way. Rows at 2 and 3 change places.
  return IsValid(a) && IsValid(b) && InsertBefore(std::min(a, b), m_zeilen.ExtractAliveAt(std::max(a, b)));
}

bool Y_AbzTab::AktualisiereSummen() {
  // Cleared before the work, so a change reported during it marks the sums again.
  m_summenVeraltet = false;
  return Y_AbzTabSummenAktualisierer(this).DoWork();
}

void Y_AbzTab::NachAenderung() {
  m_summenVeraltet = true;
  if (m_sammelt == 0) AktualisiereSummen();
}

Y_AbzTab::Sammelaenderung::~Sammelaenderung() {
  // Only the outermost one calculates: with two nested, the inner brings the count from 2 to 1 and
  // does nothing. Without a change in between the sums stay as they are.
  if (--m_table.m_sammelt == 0 && m_table.m_summenVeraltet) m_table.AktualisiereSummen();
}

// ---- Stored forms

void Y_AbzTab::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  // LoadFromArchive reads in this same order: version, rows, amounts.
  archive.StoreUByte(2);
  YStoreRows(m_zeilen, archive);
  for (const Y_Currency& betrag : m_betraege) betrag.StoreToArchive(archive);
}

void Y_AbzTab::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  if (Y_Fields::FromArchive(archive).Version(ClassName(), 2, Y_Fields::Free, 2) == 0) return;
  YLoadRows(m_zeilen, archive, Y_AbzTabEntryFactory::CreateEntryFromArchive, this);
  for (Y_Currency& betrag : m_betraege) betrag.LoadFromArchive(archive);
}

bool Y_AbzTab::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* ziel = BeginItem(item);
  return ziel && YTableToItem(m_zeilen, ziel->AddNew<Y_ExchangeItemSequence>(L"abschlagsliste"), info);
}

bool Y_AbzTab::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  const Y_ExchangeItemClass* quelle = YItemClass(item);
  const Y_ExchangeItemSequence* sequence = quelle ? YRequiredSequence(*quelle, L"abschlagsliste") : nullptr;
  if (!sequence) return false;
  // A row looks through the table before it takes an id. Those that are read with it are looked through only once.
  Y_AbzTabEntryListe zeilen;
  const bool alle =
      YRowsFromItem(zeilen, *sequence, info, Y_AbzTabEntryFactory::CreateEntryFromExchangeContainer, this);
  std::unordered_set<Y_ID> kids;
  Y_ListPos pos;
  while (const IAbzTabEntry* zeile = zeilen.pNext(pos)) {
    // With the ids A, B, A the first two rows stay. The third fails the insert and is replaced by
    // a new row of its class that takes over its content.
    if (kids.insert(zeile->GetKid()).second) continue;
    auto mitEigenerId = Y_AbzTabEntryFactory::CreateEntryByClassName(this, zeile->ClassName());
    mitEigenerId->CopyFrom(zeile);
    zeilen.UpdateAt(pos, std::move(mitEigenerId));
  }
  // Rows that could be read are added even when others failed; only the result tells of it.
  m_zeilen.AddTailList(std::move(zeilen));
  return alle;
}
