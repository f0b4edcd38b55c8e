/*
 * Stores the position table in an archive or an exchange item and reads it back, and builds
 * snapshots on the archive form. Both readers look at what comes before the lines first, then
 * clear the table, create the new lines through the entry factory and let the accessory sums be
 * given their prices. A snapshot appends a currency to the table's record, so that a restore can
 * tell whether the partner's amounts must be converted.
 */
#include "lumo/managers/YSumZubehoerManager.h"
#include "lumo/postab/YJedeEinmal.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/process/YSnapshot.h"
#include "lumo/settlement/YPosTabGpPreisAktualisierer.h"
#include "platform/appfw/YRequired.h"
#include "platform/trade/YWaehrung.h"

// ---- The archive

void Y_PosTab::Fields(Y_Fields& f) {
  constexpr std::uint32_t pausen = OhneHooks | OhneBelegUpdate;  // of a change: they end with it, and not in the record
  const int version = f.Version(ClassName(), 7, f.Free, 2);
  auto modes = std::int32_t(m_modes.GetStates()), staticModes = std::int32_t(m_staticModes.GetStates() & ~pausen);
  // A record of version 5 has no such mode: the default stands, while the position number mode,
  // there since version 4, is read.
  At_PosNrInkrMode lvNrMode = version < 6 ? InkrTiefsteEbene : m_lvNrMode;
  At_PosNrInkrMode posNrMode = version < 4 ? InkrTiefsteEbene : m_posNrMode;
  f({}, modes);
  f({}, staticModes);
  f({}, lvNrMode, 6);
  f({}, posNrMode, 4);
  f({}, m_latestPosition, 5);
  f({}, m_priceThreshold, 7);
  // Modes and numbering modes were read into locals, so a failed load leaves those members as they
  // were.
  if (!f.IsLoading() || f.HasFailed()) return;
  m_modes = std::uint32_t(modes);
  // The pauses come from the running table: a record with 0x90, read under OhneBelegUpdate, gives
  // 0x10 | 0x2000 = 0x2010.
  m_staticModes = (std::uint32_t(staticModes) & ~pausen) | (m_staticModes.GetStates() & pausen);
  SetLvNrInkrMode(lvNrMode);
  SetPosNrInkrMode(posNrMode);
}

void Y_PosTab::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  Y_Fields f = Y_Fields::ToArchive(archive);
  const_cast<Y_PosTab*>(this)->Fields(f);  // only names the members
  YStoreRows(m_entries, archive);
}

void Y_PosTab::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  Y_Fields f = Y_Fields::FromArchive(archive);
  Fields(f);
  if (f.HasFailed()) return;
  // Not before the head is read: if that fails, the old lines stay.
  RemoveAll();
  YLoadRows(m_entries, archive, Y_PosTabEntryFactory::CreatePositionFromArchive, this);
  Y_SumZubehoerManager(this).GiveSummenPreise();
}

// ---- The exchange item

bool Y_PosTab::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const node = BeginItem(item);
  if (!node) return false;
  node->AddItem(L"lastposid", m_latestPosition);
  return YTableToItem(m_entries, node->AddNew<Y_ExchangeItemSequence>(L"positionsliste"), info);
}

bool Y_PosTab::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  const Y_ExchangeItemClass* const node = YItemClass(item);
  return YReadItem(item, [&] {
    // Optional: without it the table keeps the id it has.
    if (Y_ID kid; node && YReadValue(*node, L"lastposid", kid)) m_latestPosition = kid;
    const Y_ExchangeItemSequence* const liste = node ? YRequiredSequence(*node, L"positionsliste") : nullptr;
    if (!liste) return false;
    RemoveAll();
    if (!YRowsFromItem(m_entries, *liste, info, Y_PosTabEntryFactory::CreatePositionFromExchangeContainer, this))
      return false;
    // Two lines with the same number text make the read fail, after the old lines were removed.
    if (!YIsJedeEinmal(m_entries, [](const IPositionEntry& entry) { return entry.GetPosNbr().ToString(); }))
      return false;
    Y_SumZubehoerManager(this).GiveSummenPreise();
    return true;
  });
}

// ---- Snapshots

namespace {
constexpr Y_LStringW s_fehlschlag = L"PosTab Backup failed";  // of both steps, as hosts know it

// The lines with the currency of their partner's amounts: they may come back at a new rate, or into another document.
struct ZeilenMitWaehrung {
  Y_PosTab* PosTab;

  void StoreToArchive(Y_Archive& archive) const {
    PosTab->StoreToArchive(archive);
    // Without a currency a default one is written, as the reader expects one after the lines.
    const Y_Waehrung* const waehrung = PosTab->GetGpWaehrung();
    (waehrung ? *waehrung : Y_Waehrung()).StoreToArchive(archive);
  }
  void LoadFromArchive(Y_Archive& archive) const {
    PosTab->LoadFromArchive(archive);
    Y_Waehrung bisher;
    bisher.LoadFromArchive(archive);
    const Y_Waehrung* const waehrung = PosTab->GetGpWaehrung();
    // Without a currency now, or with an equal one, the amounts stay as read. If the conversion
    // fails, the loaded lines remain.
    if (Y_PosTabGpPreisAktualisierer preise; waehrung && *waehrung != bisher && !preise.DoWork(PosTab))
      YReportError(preise.GetError());
  }
};
}  // namespace

void Y_PosTabBackup::Backup(const Y_PosTab* posTab) {
  const ZeilenMitWaehrung zeilen{const_cast<Y_PosTab*>(posTab)};  // it is only read
  m_archive = YTakeSnapshot(posTab ? &zeilen : nullptr, s_fehlschlag);
}
void Y_PosTabBackup::Restore(Y_PosTab* posTab) {
  const std::unique_ptr<Y_PosTab> leere = posTab ? posTab->Clone() : nullptr;
  // These hold bare pointers, so leere must live until the load is done.
  const ZeilenMitWaehrung ziel{posTab}, probe{leere.get()};
  YLoadSnapshot(posTab ? &ziel : nullptr, m_archive, s_fehlschlag, [&] { return &probe; });
}
