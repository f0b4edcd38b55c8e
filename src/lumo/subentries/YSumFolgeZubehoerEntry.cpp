#include "lumo/subentries/YSumFolgeZubehoerEntry.h"

#include "lumo/entries/YEntrySteps.h"
#include "lumo/managers/YSumFolgeZubehoerEntryTextManager.h"
#include "lumo/managers/YSumFolgeZubehoerManager.h"
#include "lumo/postab/YSumFolgeZubehoerFinder.h"
#include "lumo/subentries/YStueckListEntry.h"

Y_SumFolgeZubehoerEntry::Y_SumFolgeZubehoerEntry(IPositionEntry* owner) : Y_ArtikelKind(owner) {}

Y_SumFolgeZubehoerEntry::Y_SumFolgeZubehoerEntry(const Y_ID& kid, IPositionEntry* owner) : Y_ArtikelKind(kid, owner) {
  InitPreisBasis(Y_AtArtikelPreisBasis::VKPreis());
}

std::unique_ptr<Y_PosTabEntryTextManager> Y_SumFolgeZubehoerEntry::CreateTextManager() const {
  return std::make_unique<Y_SumFolgeZubehoerEntryTextManager>(this);
}

// ---- The lines that it sums

bool Y_SumFolgeZubehoerEntry::SetRefFolgeZubehoerTo(const IFolgeZubehoerEntry* line) {
  const auto* vorbild = dynamic_cast<const Y_StueckListEntry*>(line);
  if (!vorbild) return false;
  YCopySummenArtikel(*this, *vorbild);
  m_intern = vorbild->IsInternesZubehoer();
  m_artikelMenge = vorbild->GetArtikelMenge();
  const Y_ArchiveRef menge = std::make_unique<Y_Archive>();
  m_artikelMenge.StoreToArchive(*menge);
  m_originalMenge = menge;
  if (!m_artikelMenge.SetFormelSupport(false)) return false;
  m_artikelMenge.SetMindestMengenSupport(false);
  return m_artikelMenge.ResetMengenBezug();
}

bool Y_SumFolgeZubehoerEntry::GetPosBezugsListe(Y_Kid_Array& ids) const {
  ids = m_bezug;
  return true;
}

bool Y_SumFolgeZubehoerEntry::AddRefToFolgeZubehoer(const Y_StueckListEntry* line) {
  return line && m_bezug.AddIfNew(line->GetKid());
}

bool Y_SumFolgeZubehoerEntry::RemoveRefToFolgeZubehoer(const Y_StueckListEntry* line) {
  if (line) m_bezug.Remove(line->GetKid());
  return line != nullptr;
}

bool Y_SumFolgeZubehoerEntry::AktualisiereMengen() { return m_bezug.AddUp<Y_StueckListEntry>(*this); }

// ---- Life cycle

bool Y_SumFolgeZubehoerEntry::AfterInsert(const Y_LumoCopySettings*) {
  return Y_EntrySteps::EnterPosition(*this) &&
         (!IsVerrechnet() || ChangePreisDarstellungTo(Y_AtZubehoerPreisDarst::Verrechnet()));
}

bool Y_SumFolgeZubehoerEntry::DoAfterUebernahme() {
  Y_SumFolgeZubehoerFinder finder(GetPosTab());
  if (finder.DoWork(m_kid)) return finder.GetFolgeZubehoerIds(m_bezug);
  YGetActiveErrorHandler().HandleErrors(finder.GetError());
  return false;
}

bool Y_SumFolgeZubehoerEntry::ChangeIdTo(const Y_ID& kid) {
  m_kid = kid;
  Y_SumFolgeZubehoerManager manager(GetPosTab());
  if (manager.ChangeIdInStueckListEntries(this)) return true;
  YGetActiveErrorHandler().HandleErrors(manager.GetError());
  return false;
}

void Y_SumFolgeZubehoerEntry::MapIds(const IdMapping& map) {
  Y_ArtikelKind::MapIds(map);
  m_bezug.Map(map);
}

// ---- Copies and storage

void Y_SumFolgeZubehoerEntry::CopyKindFrom(const IPosTabEntry& other) {
  Y_ArtikelKind::CopyKindFrom(other);
  const auto& summe = static_cast<const Y_SumFolgeZubehoerEntry&>(other);
  m_originalMenge = summe.m_originalMenge;
  m_bezug = summe.m_bezug;
}

void Y_SumFolgeZubehoerEntry::ArchiveFields(Y_Fields& f, Y_Archive&) {
  const int version = f.Version(StaticClassName(), 4);
  f({}, m_artikelId);
  f({}, m_basisArtikelNr, 3);
  f({}, m_stangenLaenge, 2);
  MontageArtField(f, version, 4);
  m_textDaten.Field(f, {});
  f({}, m_originalMenge);
  f({}, static_cast<Y_Kid_Array&>(m_bezug));
}

void Y_SumFolgeZubehoerEntry::ItemFields(Y_Fields& f) {
  ArtikelItemFields(f);
  YNullableField(f, L"originalmenge", m_originalMenge);
}

bool Y_SumFolgeZubehoerEntry::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return Y_ArtikelKind::ToExchangeItem(item, info) && m_bezug.ToItem(item, L"refposidliste");
}

bool Y_SumFolgeZubehoerEntry::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return m_bezug.FromItem(item, L"refposidliste") && Y_ArtikelKind::FromExchangeItem(item, info);
}
