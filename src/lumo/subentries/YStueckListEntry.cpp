/*
 * Ties a parts-list line to the sum that may list it, and stores both. While m_summiert is set,
 * m_summe holds the id of that sum; deleting the line or giving it a new id goes to the sum as
 * well, so that its references stay right. Loading sends old records to a reader of their own, and
 * the current record starts with that of the base class.
 */
#include "lumo/subentries/YStueckListEntry.h"

#include "lumo/entries/YEntrySteps.h"
#include "lumo/managers/YStueckListEntryTextManager.h"
#include "lumo/managers/YSumFolgeZubehoerManager.h"
#include "lumo/postab/YEntryRecord.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"

std::unique_ptr<Y_PosTabEntryTextManager> Y_StueckListEntry::CreateTextManager() const {
  return std::make_unique<Y_StueckListEntryTextManager>(this);
}

// ---- Life cycle

// What is settled into its accessory is settled anew: into a hidden one it cannot be, and gets a price of its own.
bool Y_StueckListEntry::AfterInsert(const Y_LumoCopySettings* copy) {
  if (!m_owner || !Y_EntrySteps::ApplySchemata(*this, copy) || !Y_EntrySteps::ResolveMwst(*this, copy) ||
      (IsVerrechnet() && !ChangePreisDarstellungTo(Y_AtZubehoerPreisDarst::Verrechnet())))
    return false;
  // The quantity is worked out from the quantity server, so this has to wait until the line has
  // its owner.
  SetDirty(CauseOwnerMenge);
  return true;
}

bool Y_StueckListEntry::DoAfterDelete() {
  if (!GetPosTab()) return false;
  // A line that is not summed, or sits in a working copy, has no reference to take back; that
  // counts as success.
  if (!m_summiert || Y_EntrySteps::IsInArbeitskopie(*this)) return true;
  auto* summe = dynamic_cast<Y_SumFolgeZubehoerEntry*>(GetPosTab()->pFindKeyExact(m_summe.ToKid()));
  return summe ? summe->RemoveRefToFolgeZubehoer(this)
               : Y_EntrySteps::ReportNotFound(Y_SumFolgeZubehoerEntry::StaticClassName(), m_summe.ToKid());
}

bool Y_StueckListEntry::ChangeIdTo(const Y_ID& kid) {
  // The old id is kept because the sum still lists the line under it, and the manager needs both
  // to swap them.
  const Y_ID oldId = std::exchange(m_kid, kid);
  Y_SumFolgeZubehoerManager manager(GetPosTab());
  return !m_summiert || manager.ChangeIdInSumFolgeZubehoer(this, oldId) || YReportError(manager.GetError());
}

// ---- Storage

void Y_StueckListEntry::ItemFields(Y_Fields& f) {
  if (f.Version(StaticClassName(), 2) > 0) ZubehoerItemFields(f, L"sumfolgezubid");
}

void Y_StueckListEntry::BaseFields(Y_Fields& f, Y_Archive& archive) {
  // Peeking leaves the byte in the archive, so the chosen reader still finds it: 12 goes to the
  // old reader, 13 to the fields below.
  if (f.IsLoading() && archive.PeekUByte() <= 12) return LoadFromArchiveUntilVersion12(f, archive);
  Y_ZubehoerKind::BaseFields(f, archive);
  const int version = f.Version(StaticClassName(), 4);
  f({}, m_summiert);
  f({}, m_summe);
  f({}, m_summenText);
  f({}, m_artikelId);
  f({}, m_basisArtikelNr, 2);
  f({}, m_stangenLaenge);
  MontageArtField(f, version, 3);
  f({}, m_bearbeitungsListe, 4);
  m_textDaten.Field(f, {});
}

static constexpr int s_never = 13;  // what this record has in no version

void Y_StueckListEntry::LoadFromArchiveUntilVersion12(Y_Fields& f, Y_Archive& archive) {
  Y_EntryRecord r(f, archive, *this, 1, 12);
  m_montageArt = Y_AtMontageArt::InFertigung();  // it has none
  r.ZubehoerKopf(m_dirty);
  r.UnterPreise();
  r.Darstellung(12);
  r(m_artikelId);
  r(m_artikelNr);
  r(m_artikelNrIntern, 10);
  for (bool* flag : {&m_skontoFaehig, &m_kundenRabattFaehig, &m_intern}) r(*flag);
  LoadOldZubehoerDaten(r);
  r.Kontierung(s_never, 9, s_never);
  r(m_stangenLaenge, 12);
  r(m_artikelZeit);
  r.PosArt();
  m_textDaten.Field(f, {});
}

void Y_StueckListEntry::LoadOldZubehoerDaten(Y_EntryRecord& r) {
  m_summiert = r.Old<bool>(6, 12);
  // Versions 6 and 7 stored a bare id, later ones the reference itself: version 7 reads here,
  // version 8 in the next line.
  if (r.Has(6, 7)) m_summe = r.Old<Y_ID>(6, 7);
  r(m_summe, 8);
  r(m_summenText, 8);
  r.Picture(2);
  r.Flags(s_never, s_never);
  r(m_sortKz);
  r(m_notiz, 11);
  // Read and dropped, so that the delivery date is read from the right place.
  r.Old<Y_LStringW>(1, 12);
  r(m_lieferDatum);
}
