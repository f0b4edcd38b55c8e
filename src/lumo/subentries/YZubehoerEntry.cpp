/*
 * Ties an accessory to the sum it may belong to, through insertion, deletion, a change of id and
 * reading. m_summiert says that it belongs to one and m_summe names it by id, so the sum is looked
 * up in the table each time and can be missing. Follow-up accessories get their turn after the
 * accessory itself.
 */
#include "lumo/subentries/YZubehoerEntry.h"

#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/managers/YSumZubehoerManager.h"
#include "lumo/managers/YZubehoerEntryTextManager.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"

Y_ZubehoerEntry::Y_ZubehoerEntry(const Y_ID& kid, IPositionEntry* owner) : Y_ZubehoerKind(kid, owner) {
  InitPreisBasis(Y_AtArtikelPreisBasis::VKPreis());
}

std::unique_ptr<Y_PosTabEntryTextManager> Y_ZubehoerEntry::CreateTextManager() const {
  return std::make_unique<Y_ZubehoerEntryTextManager>(this);
}

bool Y_ZubehoerEntry::FillBerModus(Y_BerModus& modus) const {
  return Y_ZubehoerKind::FillBerModus(modus) && Y_EntrySteps::FillBerModusByOwner(*this, modus);
}

// ---- Being summed

bool Y_ZubehoerEntry::CanBeUsedForSummierteDarstellung() const {
  if (!Y_ZubehoerKind::CanBeUsedForSummierteDarstellung()) return false;
  if (m_intern || IsUnterdrueckt() || IsVerborgen()) return false;
  // Without an owner this check is passed over; the follow-up accessories below still decide.
  if (m_owner && !YZaehlt(*m_owner)) return false;  // no sum counts what stands below an option
  return !m_folgeZubehoere.Any(&IPosTabEntry::IsAlternativ) && !m_folgeZubehoere.Any(&IPosTabEntry::IsBedarf) &&
         !m_folgeZubehoere.Any(&IPosTabEntry::DependsOnVermassung);
}

bool Y_ZubehoerEntry::ResetSummiertesZubehoer() {
  bool ok = Y_ZubehoerKind::ResetSummiertesZubehoer();
  // The &= resets every line, even after one has refused.
  for (IFolgeZubehoerEntry* line : m_folgeZubehoere) ok &= line->ResetSummiertesZubehoer();
  return ok;
}

bool Y_ZubehoerEntry::CopyFromSumFolgeZubehoer(const IPosTabEntry* other) {
  const auto* summe = dynamic_cast<const Y_SumFolgeZubehoerEntry*>(other);
  // Null or an entry of another class is refused before anything is changed.
  if (!summe || !CopyBaseDataFrom(summe, true)) return false;
  Y_ArtikelKind::CopyKindFrom(*summe);
  // Flag, id and text of the sum are cleared together; from here on FindSumme returns null without
  // a search.
  m_summiert = false;
  m_summe = {};
  m_summenText = {};
  return m_artikelMenge.SetFormelSupport(true);
}

Y_SumZubehoerEntry* Y_ZubehoerEntry::FindSumme() const {
  const Y_PosTab* const posTab = m_summiert ? GetPosTab() : nullptr;
  // The cast also gives null when the id belongs to a position that is no sum.
  return posTab ? dynamic_cast<Y_SumZubehoerEntry*>(posTab->pFindPosition(m_summe.ToKid())) : nullptr;
}

Y_SumZubehoerEntry* Y_ZubehoerEntry::RequireSumme() const {
  Y_SumZubehoerEntry* const summe = FindSumme();
  // A missing sum is reported, but null is still returned, so callers have to check.
  if (!summe) Y_EntrySteps::ReportNotFound(Y_SumZubehoerEntry::StaticClassName(), m_summe.ToKid());
  return summe;
}

bool Y_ZubehoerEntry::JoinSumme() {
  // A working copy does not sign on with the sum, and that counts as success.
  if (Y_EntrySteps::IsInArbeitskopie(*this)) return true;
  Y_SumZubehoerEntry* summe = RequireSumme();
  Y_SumZubehoerManager manager(GetPosTab());
  return (summe && manager.RestoreRefToSumZubehoer(*this, *summe)) || YReportError(manager.GetError());
}

// ---- Life cycle

bool Y_ZubehoerEntry::AfterInsert(const Y_LumoCopySettings* copy) {
  // The position is entered before the sum is joined. If either fails, the follow-up accessories
  // are not inserted.
  if (!Y_EntrySteps::EnterPosition(*this, copy) || (m_summiert && !JoinSumme())) return false;
  SetDirty(CauseOwnerMenge);
  return Y_EntrySteps::AfterInsert(m_folgeZubehoere, copy);
}

bool Y_ZubehoerEntry::DoAfterDelete() {
  if (!GetPosTab()) return false;
  bool left = true;
  if (m_summiert && !Y_EntrySteps::IsInArbeitskopie(*this)) {
    Y_SumZubehoerEntry* const summe = RequireSumme();
    left = summe && summe->RemoveRefToZubehoer(this);
  }
  // The follow-up accessories stand first in the expression, so they are signed off even when
  // leaving the sum has failed.
  return Y_EntrySteps::AfterDelete(m_folgeZubehoere) && left;
}

bool Y_ZubehoerEntry::ChangeIdTo(const Y_ID& kid) {
  // The entry has its new id before the manager is asked, which therefore gets the old one
  // separately.
  const Y_ID oldId = std::exchange(m_kid, kid);
  Y_SumZubehoerManager manager(GetPosTab());
  return !m_summiert || manager.ChangeIdInSumZubehoer(this, oldId) || YReportError(manager.GetError());
}

// ---- Storage

void Y_ZubehoerEntry::ArchiveFields(Y_Fields& f, Y_Archive&) {
  const int version = f.Version(StaticClassName(), 8);
  f({}, m_summiert, 2);
  // An archive of version 2 holds the sum as a bare id, which is converted into m_summe here.
  if (Y_ID summe; version == 2) {
    f({}, summe);
    m_summe = summe;
  }
  f({}, m_summe, 3);
  f({}, m_summenText, 4);
  f({}, m_artikelId);
  f({}, m_basisArtikelNr, 6);
  f({}, m_stangenLaenge, 5);
  MontageArtField(f, version, 7);
  f({}, m_bearbeitungsListe, 8);
  m_textDaten.Field(f, {});
}

// What stands in its table may be read as it was before it joined or left its sum.
bool Y_ZubehoerEntry::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  if (!Y_EntrySteps::IsInTabelle(*this)) return Y_ZubehoerKind::FromExchangeItem(item, info);
  // Has to come before the reading, which can overwrite m_summe and with it the way to the old
  // sum. A sum that is not found is no error here.
  if (Y_SumZubehoerEntry* const summe = FindSumme()) summe->RemoveRefToZubehoer(this);
  const bool ok = Y_ZubehoerKind::FromExchangeItem(item, info);
  if (!GetPosArt()->IsOption()) SetPosArt(GetOwner()->GetPosArt()->CreateCopy());  // sold or offered with it by now
  // Comes last, and also after a failed reading, because the entry has left its sum above.
  Y_SumZubehoerManager(GetPosTab()).RejoinSumme(*this);
  return ok;
}

void Y_ZubehoerEntry::ItemFields(Y_Fields& f) {
  if (f.Version(StaticClassName(), 2) > 0) ZubehoerItemFields(f, L"sumzubid");
}
