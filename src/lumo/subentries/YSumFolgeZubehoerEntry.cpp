/*
 * Maintains a sum over equal parts-list lines in different accessories. The sum knows its lines by
 * the ids in m_bezug, takes its article from a model line and gets its quantity by adding the
 * lines up. The link runs both ways: a deleted line takes itself out of the sum, a deleted sum
 * takes its lines along, and a new id is made known to them. m_originalMenge keeps the quantity of
 * a single line for accessories that join later, and is emptied with the last reference.
 */
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"

#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/managers/YSumFolgeZubehoerEntryTextManager.h"
#include "lumo/managers/YSumFolgeZubehoerManager.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YSumFolgeZubehoerFinder.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "platform/core/YStored.h"

Y_SumFolgeZubehoerEntry::Y_SumFolgeZubehoerEntry(IPositionEntry* owner) : Y_ZubehoerSumme(owner) {}

Y_SumFolgeZubehoerEntry::Y_SumFolgeZubehoerEntry(const Y_ID& kid, IPositionEntry* owner) : Y_ZubehoerSumme(kid, owner) {
  InitPreisBasis(Y_AtArtikelPreisBasis::VKPreis());
}

std::unique_ptr<Y_PosTabEntryTextManager> Y_SumFolgeZubehoerEntry::CreateTextManager() const {
  return std::make_unique<Y_SumFolgeZubehoerEntryTextManager>(this);
}

// ---- The lines that it sums

bool Y_SumFolgeZubehoerEntry::SetRefFolgeZubehoerTo(const IFolgeZubehoerEntry* line) {
  // Null or another kind of follow-up accessory is refused before the sum has changed.
  const auto* vorbild = dynamic_cast<const Y_StueckListEntry*>(line);
  if (!vorbild) return false;
  YCopySummenArtikel(*this, *vorbild);
  m_intern = vorbild->IsInternesZubehoer();
  m_artikelMenge = vorbild->GetArtikelMenge();
  // Has to come before the next steps, which take formula and minimum quantity support away from
  // the sum. The stored copy keeps the quantity as the line had it.
  m_originalMenge = YStored(m_artikelMenge);
  if (!m_artikelMenge.SetFormelSupport(false)) return false;
  m_artikelMenge.SetMindestMengenSupport(false);
  return m_artikelMenge.ResetMengenBezug();
}

bool Y_SumFolgeZubehoerEntry::GetPosBezugsListe(Y_Kid_Array& ids) const {
  ids = m_bezug;
  return true;
}

Y_StueckListEntry* Y_SumFolgeZubehoerEntry::FindZeile() const {
  const Y_PosTab* const posTab = GetPosTab();
  const auto* const summe = dynamic_cast<const Y_SumZubehoerEntry*>(GetOwner());
  if (!posTab || !summe) return nullptr;
  // With references, the first one decides: if its entry is not found or is of another kind, the
  // answer is null and no search follows.
  if (!m_bezug.IsEmpty()) return dynamic_cast<Y_StueckListEntry*>(posTab->pFindKeyExact(m_bezug.front()));
  for (const IPositionEntry* const position : *posTab)
    for (IZubehoerEntry* const entry : *position->GetZubehoerListe()) {
      auto* const zubehoer = dynamic_cast<Y_ZubehoerEntry*>(entry);
      // Without references, a line fits if its accessory has the same article as the sum above and
      // the line itself the same article as this entry.
      if (!zubehoer || zubehoer->GetArtikelId() != summe->GetArtikelId()) continue;
      for (IFolgeZubehoerEntry* const teil : *zubehoer->GetFolgeZubehoerListe())
        if (auto* const zeile = dynamic_cast<Y_StueckListEntry*>(teil);
            zeile && zeile->GetArtikelId() == GetArtikelId())
          return zeile;
    }
  return nullptr;
}

std::unique_ptr<Y_ZubehoerEntry> Y_SumFolgeZubehoerEntry::CreateZubehoer(IPositionEntry* owner) const {
  const Y_ID kid = Y_KidFactory::GetNewKid();
  std::unique_ptr<Y_ZubehoerEntry> zubehoer;
  // A configured line needs an accessory of the technique kind, which gets a copy of its values;
  // otherwise a plain one will do.
  if (const auto* const zeile = Y_TechnikTeil::Von(FindZeile())) {
    auto konfiguriertes = std::make_unique<Y_TechnikZubehoerEntry>(kid, owner);
    konfiguriertes->GetTechnikWerte() = zeile->GetTechnikWerte();
    zubehoer = std::move(konfiguriertes);
  } else {
    zubehoer = std::make_unique<Y_ZubehoerEntry>(kid, owner);
  }
  // If the copy fails, the half-made accessory is destroyed here and the caller gets null.
  return zubehoer->CopyFromSumFolgeZubehoer(this) ? std::move(zubehoer) : nullptr;
}

bool Y_SumFolgeZubehoerEntry::AddRefToFolgeZubehoer(const Y_StueckListEntry* line) {
  // Only the first line sets the original quantity; later ones find it filled. After the last
  // reference has gone it is empty again, so the next line sets it anew.
  if (line && !GetOriginalMenge()) m_originalMenge = YStored(line->GetArtikelMenge());
  return AddRef(line);
}

bool Y_SumFolgeZubehoerEntry::RemoveRefToFolgeZubehoer(const Y_StueckListEntry* line) {
  if (!RemoveRef(line)) return false;
  NoteGeloeschte();
  return true;
}

void Y_SumFolgeZubehoerEntry::NoteGeloeschte() {
  if (m_bezug.IsEmpty()) m_originalMenge = X_Blob();
}

bool Y_SumFolgeZubehoerEntry::AktualisiereMengen() { return AddUp<Y_StueckListEntry>(); }

// ---- Life cycle

// Settled into its position, it is so once more, which tells that one that its price has changed.
bool Y_SumFolgeZubehoerEntry::AfterInsert(const Y_LumoCopySettings* copy) {
  return Y_EntrySteps::EnterPosition(*this, copy) &&
         (!IsVerrechnet() || ChangePreisDarstellungTo(Y_AtZubehoerPreisDarst::Verrechnet()));
}

bool Y_SumFolgeZubehoerEntry::DoAfterUebernahme() {
  Y_SumFolgeZubehoerFinder finder(GetPosTab());
  // The references are built anew from the entries that the finder meets under this id, since the
  // ids brought along may not fit this table.
  if (!finder.DoWork(m_kid) || !finder.GetFolgeZubehoerIds(m_bezug)) return YReportError(finder.GetError());
  NoteGeloeschte();  // those that have it may have stayed in the other document
  return true;
}

bool Y_SumFolgeZubehoerEntry::DoAfterDelete() {
  if (!Y_EntrySteps::IsInTabelle(*this)) return true;  // the table hears of it with the editor's copy
  for (IPosTabEntry* const entry : m_bezug.Find(*GetPosTab()))
    if (auto* const zeile = dynamic_cast<Y_StueckListEntry*>(entry))
      zeile->GetOwnerSubPosition()->DeleteFolgeZubehoer(zeile->GetKid());
  return true;
}

bool Y_SumFolgeZubehoerEntry::ChangeIdTo(const Y_ID& kid) {
  m_kid = kid;
  // The lines name their sum by its id, so they have to learn the new one or their own deletion
  // would no longer find it.
  Y_SumFolgeZubehoerManager manager(GetPosTab());
  return manager.ChangeIdInStueckListEntries(this) || YReportError(manager.GetError());
}

// ---- Copies and storage

void Y_SumFolgeZubehoerEntry::CopyKindFrom(const IPosTabEntry& other) {
  Y_ZubehoerSumme::CopyKindFrom(other);
  // The cast relies on the caller passing an entry of this same kind.
  m_originalMenge = static_cast<const Y_SumFolgeZubehoerEntry&>(other).m_originalMenge;
}

void Y_SumFolgeZubehoerEntry::ItemFields(Y_Fields& f) {
  ArtikelItemFields(f);
  YNullableField(f, L"originalmenge", m_originalMenge);
}
