/*
 * Sums accessories of the same article from several positions into one entry. m_bezug lists the
 * accessories, and each of them names its sum through GetSumZubId; Y_SumZubehoerManager is handed
 * the work on these links at each step of the life cycle. SetRefZubehoerTo shapes the sum after a
 * model accessory, and entering the table then collects the accessories. After a transfer to
 * another document the list is built anew, because the ids that came along need not fit the
 * accessories there.
 */
#include "lumo/entries/YSumZubehoerEntry.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YSumZubehoerEntryTextManager.h"
#include "lumo/managers/YSumZubehoerManager.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YSumZubehoerFinder.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"

Y_SumZubehoerEntry::Y_SumZubehoerEntry(Y_PosTab* posTab) : Y_ZubehoerSumme(posTab) {}

Y_SumZubehoerEntry::Y_SumZubehoerEntry(const Y_ID& kid, Y_PosTab* posTab) : Y_ZubehoerSumme(kid, posTab) {
  InitPreisBasis(Y_AtArtikelPreisBasis::VKPreis());
}

Y_SumZubehoerEntry::Y_SumZubehoerEntry(const Y_ID& kid, const Y_LStringW& isoWaehrungsCode)
    : Y_ZubehoerSumme(kid, isoWaehrungsCode) {
  SetEmpty();
  InitPreisBasis(Y_AtArtikelPreisBasis::VKPreis());
}

std::unique_ptr<Y_PosTabEntryTextManager> Y_SumZubehoerEntry::CreateTextManager() const {
  return std::make_unique<Y_SumZubehoerEntryTextManager>(this);
}

// ---- The accessories that it sums

bool Y_SumZubehoerEntry::SetRefZubehoerTo(const IZubehoerEntry* zubehoer) {
  const auto* vorbild = dynamic_cast<const Y_ZubehoerEntry*>(zubehoer);
  if (!vorbild) return false;
  YCopySummenArtikel(*this, *vorbild);
  m_artikelMenge.InitBySumZubehoerMenge(vorbild->GetArtikelMenge());
  // Called again, it would otherwise add the parts of the new model to those of the old one.
  m_zubehoere.RemoveAll();
  for (const IFolgeZubehoerEntry* teil : *vorbild->GetFolgeZubehoerListe()) {
    auto summe = std::make_unique<Y_SumFolgeZubehoerEntry>(Y_KidFactory::GetNewKid(), this);
    // A failure here leaves the article, the quantity and the parts added so far in place.
    if (!summe->SetRefFolgeZubehoerTo(teil)) return false;
    m_zubehoere.AddTail(std::move(summe));
  }
  Y_EntrySteps::RestoreEigeneMwst(*this);  // it has a line of its own, as an accessory that is shown
  SetDirty(CausePreis);
  return true;
}

bool Y_SumZubehoerEntry::GetPosBezugsListe(Y_Kid_Array& ids) const {
  ids = m_bezug;
  return true;
}

bool Y_SumZubehoerEntry::GetPosBezugsListe(Y_PositionsListe& positionen) const {
  return m_bezug.GetPositionen(m_posTab, positionen);
}

// Tries the addition on local quantities, so neither the sum nor the accessory changes. The
// accessory comes first, then each of its parts against the part of the sum with the same article.
// A part that the sum lacks is no obstacle: if the sum has screws and the accessory has screws and
// caps, only the screws are tried.
bool Y_SumZubehoerEntry::CanSum(const Y_ZubehoerEntry& zubehoer, Y_Error& error) const {
  const auto canAdd = [&](const IPosTabEntry& summe, const IPosTabEntry& entry) {
    Y_ArtikelMenge menge;
    menge = summe.GetArtikelMenge();  // without its observer
    return menge.AddMenge(entry.GetArtikelMenge(), 1, error);
  };
  if (!canAdd(*this, zubehoer)) return false;
  std::unordered_map<Y_ID, const IPosTabEntry*> teile;
  for (const IZubehoerEntry* entry : m_zubehoere)
    if (const auto* teil = dynamic_cast<const Y_SumFolgeZubehoerEntry*>(entry)) teile[teil->GetArtikelId()] = teil;
  return std::ranges::all_of(*zubehoer.GetFolgeZubehoerListe(), [&](const IFolgeZubehoerEntry* entry) {
    const auto* const line = dynamic_cast<const Y_StueckListEntry*>(entry);
    const auto teil = line ? teile.find(line->GetArtikelId()) : teile.end();
    return teil == teile.end() || canAdd(*teil->second, *line);
  });
}

bool Y_SumZubehoerEntry::AddRefToZubehoer(const Y_ZubehoerEntry* zubehoer) { return AddRef(zubehoer); }
bool Y_SumZubehoerEntry::RemoveRefToZubehoer(const Y_ZubehoerEntry* zubehoer) { return RemoveRef(zubehoer); }

bool Y_SumZubehoerEntry::AktualisiereMengen() { return AddUp<Y_ZubehoerEntry>(); }

// The parts keep lists of their own, so each has to catch up as well.
void Y_SumZubehoerEntry::HoleMengenNach() {
  Y_ZubehoerSumme::HoleMengenNach();
  for (IZubehoerEntry* const entry : m_zubehoere)
    if (auto* const teil = dynamic_cast<Y_SumFolgeZubehoerEntry*>(entry)) teil->HoleMengenNach();
}

// A window may be billed without the sum. One that is an option has its accessories in it again once it is sold.
void Y_SumZubehoerEntry::ChangeMwstTo(const Y_ID& mwst, const Y_ID& mwst2) {
  Y_ZubehoerSumme::ChangeMwstTo(mwst, mwst2);
  if (!m_posTab) return;
  // An accessory takes the VAT only if it names this very sum; an entry in the list alone is not
  // enough.
  const auto folgt = [&](IPosTabEntry* entry, bool (Y_ZubehoerEntry::*hier)() const) {
    const auto* const zubehoer = dynamic_cast<Y_ZubehoerEntry*>(entry);
    if (zubehoer && (zubehoer->*hier)() && zubehoer->GetSumZubId() == X_Id(m_kid)) GiveMwst(*entry);
  };
  for (IPosTabEntry* const entry : m_bezug.Find(*m_posTab)) folgt(entry, &Y_ZubehoerEntry::IsSummiertesZubehoer);
  // For these positions the whole table is walked instead of m_bezug, and it is the accessories
  // shown by themselves that follow.
  for (IPositionEntry* const position : *m_posTab)
    if (position->IsAlternativ() || position->IsBedarf())
      for (IZubehoerEntry* const entry : *position->GetZubehoerListe()) folgt(entry, &Y_ZubehoerEntry::IsAusgewiesen);
}

bool Y_SumZubehoerEntry::RunManager(bool (Y_SumZubehoerManager::*step)(Y_SumZubehoerEntry*)) {
  Y_SumZubehoerManager manager(m_posTab);
  return (manager.*step)(this) || YReportError(manager.GetError());
}

bool Y_SumZubehoerEntry::AktualisiereSumZubehoerReferenzen() {
  // A list that has entries is taken as it is, even if it is out of date. Whoever wants a new
  // search must empty it first, as DoAfterUebernahme does.
  if (!m_bezug.IsEmpty()) return true;
  Y_SumZubehoerFinder finder(Y_SumZubehoerFinder::Summierte, m_posTab);
  if (finder.DoWork(m_kid)) return finder.GetZubehoerIds(m_bezug);
  return YReportError(finder.GetError());
}

// ---- Life cycle

bool Y_SumZubehoerEntry::AfterInsert(const Y_LumoCopySettings* copy) {
  // EnterTable has to come first: CollectZubehoer uses m_posTab without asking whether it is
  // there.
  return EnterTable(copy) && CollectZubehoer() && Y_EntrySteps::AfterInsert(m_zubehoere, copy);
}

// Put back into its table, it sums what it did, and nothing that stood beside it.
bool Y_SumZubehoerEntry::CollectZubehoer() {
  // The list starts empty, and the old accessories are only candidates that the manager has to
  // link again.
  std::vector<IPosTabEntry*> bisherige = std::exchange(m_bezug, {}).Find(*m_posTab);
  for (IZubehoerEntry* const entry : m_zubehoere)  // a copy lists their parts as well
    if (auto* const teil = dynamic_cast<Y_SumFolgeZubehoerEntry*>(entry)) teil->GetBezug() = {};
  // Drops what belongs to a sum by now, has another article or cannot be added. What remains is
  // certain to be a Y_ZubehoerEntry, which the static_cast below relies on.
  std::erase_if(bisherige, [&](IPosTabEntry* entry) {
    const auto* const zubehoer = dynamic_cast<Y_ZubehoerEntry*>(entry);
    return !zubehoer || zubehoer->IsSummiertesZubehoer() || zubehoer->GetArtikelId() != GetArtikelId() ||
           !CanSum(*zubehoer, NoError());
  });
  const IBeleg* const beleg = GetBeleg();
  const bool kommtZurueck = beleg && GetKopierterBelegId() == beleg->GetKid();
  // A sum new to this document looks for accessories itself. One that returns to its own document
  // does not, even if no candidate is left: it then stands with an empty list. If it had three
  // accessories and two have joined another sum since, it takes back the one.
  if (bisherige.empty() && !kommtZurueck) return RunManager(&Y_SumZubehoerManager::InitSumZubehoerReferenzen);
  Y_SumZubehoerManager manager(m_posTab);
  return std::ranges::all_of(bisherige,
                             [&](IPosTabEntry* entry) {
                               return manager.InitSumZubehoerRef(static_cast<Y_ZubehoerEntry*>(entry), this);
                             }) ||
         YReportError(manager.GetError());
}

bool Y_SumZubehoerEntry::DoAfterUpdate() { return RunManager(&Y_SumZubehoerManager::UpdateSumZubehoerReferenzen); }

bool Y_SumZubehoerEntry::DoAfterDelete() {
  // Kept before the manager runs and put back even if that fails, since CollectZubehoer starts
  // from this list.
  const Y_SummenBezug bisherige = m_bezug;
  const bool ok = RunManager(&Y_SumZubehoerManager::DeleteSumZubehoerReferenzen);
  m_bezug = bisherige;                         // for when it is put back
  if (const IBeleg* const beleg = GetBeleg())  // it comes back like a copy of itself
    m_statusBeiKopie.Remember({}, m_status.get(), [] { return true; }, {m_kid, beleg->GetKid()});
  return ok;
}

// It brings the list of its old document. Of those accessories some have gone to other documents, and some have come
// by themselves, each with its own price: these join the sum again, or they would be billed twice. What was billed at
// another price or VAT keeps that, and stands for itself, as it would without a sum.
bool Y_SumZubehoerEntry::DoAfterUebernahme() {
  if (!m_posTab) return false;
  Y_SumZubehoerManager manager(m_posTab);
  // Emptying the list also makes AktualisiereSumZubehoerReferenzen search; with the old ids still
  // in it, that would return at once.
  const std::vector<IPosTabEntry*> bisherige = std::exchange(m_bezug, {}).Find(*m_posTab);
  if (!AktualisiereSumZubehoerReferenzen()) return false;
  manager.ReleaseAndersBerechnete(*this);
  if (!Y_ArtikelPosition::DoAfterUebernahme()) return false;
  // Taken after the release above, so that the loop goes by the list as it stands then.
  const Y_Kid_Set gefundene(m_bezug);
  const bool ok = std::ranges::all_of(bisherige, [&](IPosTabEntry* entry) {
    auto* const zubehoer = dynamic_cast<Y_ZubehoerEntry*>(entry);
    // Entries of another type and those found by the search need nothing more.
    if (!zubehoer || gefundene.Contains(zubehoer->GetKid())) return true;
    const X_Id& summe = zubehoer->GetSumZubId();
    // Marked as summed but not found: one that names another sum is left to it, one that names
    // none or this one is linked again.
    if (zubehoer->IsSummiertesZubehoer())  // that of another order may have it by now
      return (!summe.IsNull() && summe != m_kid) || manager.RestoreRefToSumZubehoer(*zubehoer, *this);
    // Each test that holds leaves the accessory on its own; only when none does is it returned to
    // the sum. One at the same price and VAT comes back, one billed differently stays out.
    return !zubehoer->CanBeUsedForSummierteDarstellung() || !CanSum(*zubehoer, NoError()) ||
           manager.IsAndersBerechnet(*zubehoer, *this) || manager.ReturnToSumme(*zubehoer, *this);
  });
  // Runs even if the loop stopped early, so the accessories that joined before the failure are
  // covered too.
  manager.GiveSummenPreise(*this);
  return ok || YReportError(manager.GetError());
}

bool Y_SumZubehoerEntry::ChangeIdTo(const Y_ID& kid) {
  // The manager is given only this entry, so the new id must already be in it when the accessories
  // are changed.
  m_kid = kid;
  return RunManager(&Y_SumZubehoerManager::ChangeIdInZubehoer);
}

bool Y_SumZubehoerEntry::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  // Reading may replace m_bezug, and RejoinZubehoer needs the list from before. Outside a table
  // nothing is linked here; AfterInsert does that later.
  const Y_SummenBezug bisherige = m_bezug;
  if (!Y_ZubehoerSumme::FromExchangeItem(item, info)) return false;
  if (Y_EntrySteps::IsInTabelle(*this)) Y_SumZubehoerManager(m_posTab).RejoinZubehoer(*this, bisherige);
  return true;
}
