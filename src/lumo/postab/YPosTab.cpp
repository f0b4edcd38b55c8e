#include "lumo/postab/YPosTab.h"

#include "lumo/agreements/YEntfalleneErstattung.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/checkers/YPosTabEntryBaseSettingsChecker.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YPositionEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/managers/YSumZubehoerManager.h"
#include "lumo/managers/YTechnikSaetze.h"
#include "lumo/postab/IPosTabEntryVisitor.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/postab/YPosTabEntryNummerAgent.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/totals/YBelegMengenAktualisierer.h"
#include "lumo/totals/YPosTabSummenAktualisierer.h"
#include "platform/core/YHostCall.h"
#include "platform/core/YKidFactory.h"

namespace {

template <class Aktualisierer>
bool Aktualisiere(Y_PosTab* posTab) {
  Aktualisierer aktualisierer(posTab);
  return aktualisierer.DoWork() || YReportError(aktualisierer.GetError());
}

template <class Class, class... Args>
IPosNummerAgent* Bereit(std::unique_ptr<IPosNummerAgent>& agent, const Args&... args) {
  if (!agent) agent = std::make_unique<Class>(args...);
  return agent.get();
}

// It, and what stands below it
bool HatMwstKeys(IPositionEntry& zeile) {
  return Y_LumoVisitorHelper::ForEachEntry(zeile, [](IPosTabEntry& entry) {
    return Y_KidFactory::IsKidOfEntry(entry.GetIdMwstKey()) && Y_KidFactory::IsKidOfEntry(entry.GetIdMwst2Key());
  });
}

At_PosNrInkrMode Swap(IPosNummerAgent& agent, At_PosNrInkrMode mode) {
  const At_PosNrInkrMode bisher = agent.GetInkrMode();
  agent.SetInkrMode(mode);
  return bisher;
}

}  // namespace

// ---- Construction and copies

Y_PosTab::~Y_PosTab() = default;

std::unique_ptr<Y_PosTab> Y_PosTab::Clone() const { return std::make_unique<Y_PosTab>(GetOwner()); }

std::unique_ptr<Y_PosTab> Y_PosTab::CreateCopyExeptPos(IBeleg* owner) const {
  auto kopie = std::make_unique<Y_PosTab>(owner ? owner : GetOwner());
  kopie->m_modes = m_modes;
  kopie->m_staticModes = m_staticModes;
  kopie->m_posNrMode = m_posNrMode;
  kopie->m_lvNrMode = m_lvNrMode;
  kopie->m_latestPosition = m_latestPosition;
  kopie->m_priceThreshold = m_priceThreshold;
  kopie->m_messageOutput = m_messageOutput;
  return kopie;
}

std::unique_ptr<Y_PosTab> Y_PosTab::CreateCopy(IBeleg* owner) const {
  std::unique_ptr<Y_PosTab> kopie = CreateCopyExeptPos(owner);
  kopie->m_entries.SetMemoryTo(Anzahl());
  for (const IPositionEntry* entry : m_entries) kopie->m_entries.AddTail(entry->CreateCopy(kopie.get()));
  if (kopie->GetOwner() == GetOwner()) kopie->m_beiKopie.Remember(m_beiKopie, *this);
  return kopie;
}

bool Y_PosTab::ProcessMessage(Y_Message& message) const {
  const Y_HostCall call;
  return m_messageOutput && m_messageOutput(message);
}

void Y_PosTab::SetOwner(IBeleg* owner) {
  if (owner == GetOwner()) return;
  Y_BelegTabelle::SetOwner(owner);
  for (IPositionEntry* entry : m_entries) Adopt(*entry);
}

void Y_PosTab::TakePlaceOf(std::unique_ptr<Y_PosTab> bisher) {
  const Y_PosTabModeScope belegSpaeter(*this, OhneBelegUpdate);
  bool ergaenzt = false;
  const auto add = [&](const IPositionEntry& zeile) {
    const Y_PosTabModeScope nichtAlsNeue(*this, OhneHooks);
    ergaenzt = true;
    Y_ListPos dort, vorige;  // it goes behind the one that it stood behind, and so before its sums
    bisher->pFindKey(zeile.GetKid(), dort);
    while (const IPositionEntry* andere = bisher->pPrev(dort))
      if (pFindKey(andere->GetKid(), vorige)) break;
    InsertAfter(vorige, zeile.CreateCopy(this));
    IPositionEntry* const neue = pCurr(Y_ListPos(vorige.GetIndex() + 1));
    if (auto* const position = dynamic_cast<Y_PositionEntry*>(neue)) Y_EntrySteps::JoinSumPositionen(*position);
    return neue;
  };
  if (bisher->GetOwner() != GetOwner()) m_beiKopie = {};  // it comes from another document
  m_beiKopie.PutBack(*this, *bisher, add, [&](const Y_ID& kid) {
    Y_ListPos pos;
    if (pFindKey(kid, pos)) RemoveAt(pos);
  });
  if (Y_SumZubehoerManager summen(this); ergaenzt && !summen.RestoreSumZubehoerReferenzen())
    YReportError(summen.GetError());
  if (!Y_HostCall::IsRunning()) bisher->RemoveAll();  // else who has asked goes on with its lines
  m_bisherige = std::move(bisher->m_bisherige);
  m_bisherige.push_back(std::move(bisher));
}

bool Y_PosTab::TakeArbeitsKopie(std::unique_ptr<Y_PosTab> kopie) {
  return TakeInhalt(*kopie) ? GetOwner()->AktualisiereAlles() : GetOwner()->SetPositionen(std::move(kopie));
}

bool Y_PosTab::TakeInhalt(Y_PosTab& neue) {
  if (Y_HostCall::IsRunning()) return false;
  RemoveAll();
  Umbauen() = std::exchange(neue.Umbauen(), {});
  for (IPositionEntry* entry : m_entries) Adopt(*entry);
  m_latestPosition = neue.m_latestPosition;
  m_priceThreshold = neue.m_priceThreshold;
  m_modes = neue.m_modes;
  m_staticModes = neue.m_staticModes;
  SetPosNrInkrMode(neue.m_posNrMode);
  SetLvNrInkrMode(neue.m_lvNrMode);
  return true;
}

// It may come from the table whose place this one has taken.
void Y_PosTab::Adopt(IPositionEntry& entry) {
  if (auto* const position = dynamic_cast<Y_PositionEntry*>(&entry)) position->SetPosTab(this);
  Y_EntrySteps::TakeWaehrungen(entry);
}

bool Y_PosTab::Visit(IPosTabEntryVisitor& visitor) { return visitor.VisitPosTab(this); }

// ---- What follows a change

bool Y_PosTab::AktualisiereBelegMengen() { return Aktualisiere<Y_BelegMengenAktualisierer>(this); }
bool Y_PosTab::AktualisiereBelegSummen() { return Aktualisiere<Y_PosTabSummenAktualisierer>(this); }

bool Y_PosTab::AktualisiereAlles() {
  BeginJournal();
  // Whether a sum stands behind what it sums, and a variant has its window, may have changed.
  for (IPositionEntry* entry : m_entries)
    if (entry->IsSumPosTabEntry() || entry->IsSumZubehoerEntry() || entry->IsKonstruktionsVarEntry())
      entry->SetDirty(IPosTabEntry::CauseFehler);
  // A window may have become an option, or be sold again.
  bool ok = true;
  for (int i = 0; i < Anzahl(); ++i) ok &= Y_SumZubehoerManager(this).PasseZuSummen(*pElement(i));
  ok &= AktualisiereBelegMengen();
  return AktualisiereBelegSummen() && ok;
}

void Y_PosTab::SetDirty(IPosTabEntry::AT_CauseForDirty cause) {
  for (IPositionEntry* entry : m_entries) entry->SetDirty(cause);
}

Y_PtrArray<IPositionEntry>& Y_PosTab::Umbauen() {
  BeginJournal();
  return m_entries;
}

void Y_PosTab::Note(NummernJournal::Vermerk vermerk) {
  if (IsStaticModeSet(OhneBelegUpdate)) m_journal.Vermerke.push_back(vermerk);
  else BeginJournal();
}

void Y_PosTab::RememberKonstruktion(const IPositionEntry& entry) {
  if (entry.IsKonstruktionsEntry()) m_latestPosition = entry.GetKid();
}

// ---- New lines

bool Y_PosTab::Einfuegen(int index, Entry entry, const Hook& hook) {
  if (!entry) return false;
  m_suche.BeginAt(std::clamp(index, 0, Anzahl()));
  Adopt(*entry);
  IPositionEntry& neu = *m_entries.InsertBefore(Y_ListPos(index), std::move(entry));
  Note({&neu, NummernJournal::Neu});
  RememberKonstruktion(neu);
  return NachAenderung(RunHook(neu, hook));
}

// Who copies a line sells it anew: what was ordered, delivered or billed is the line itself.
bool Y_PosTab::GiveEigeneStuecke(IPositionEntry& entry) {
  const auto* const kopie = dynamic_cast<const Y_PositionEntry*>(&entry);
  const Y_ID quelle = kopie ? kopie->GetKopierterBelegId() : Y_ID();
  if (!GetOwner() || !quelle.IsValid() || entry.IsKonstruktionsVarEntry() || entry.IsSumZubehoerEntry()) return true;
  Y_ListPos pos;
  if (pFindKey(entry.GetKid(), pos) && pCurr(pos)->GetKid() == entry.GetKid()) {
    Adopt(entry);
    return Y_BelegManager::MakeDuplikat(entry);
  }
  if (quelle == GetOwner()->GetKid()) return true;  // it was taken out, and comes back
  const int stueck = entry.GetStueck();
  entry.ResetState();
  entry.SetStueck(stueck);
  Adopt(entry);
  return Y_LumoVisitorHelper::ForEachEntry(entry, [](IPosTabEntry& teil) {  // the line that sums it stays behind
    Y_PosTabEntryBaseSettingsChecker::ResetSummiertesZubehoer(teil);
    return true;
  });
}

bool Y_PosTab::InsertBefore(Y_ListPos pos, Entry entry) {
  if (!entry) return false;
  // Pieces that were split off a line, or sold by another document, cost what they did.
  const bool verkauft = std::exchange(entry->GetDaten().m_abgeteilt, false) || entry->IsAusVorgBelegUebernommen();
  if (verkauft) {
    Y_LumoCopySettings settings;
    settings.SetKeepPreise(true);
    return CopyBefore(pos, std::move(entry), settings);
  }
  return GiveEigeneStuecke(*entry) && Einfuegen(pos.GetIndex(), std::move(entry), &IPosTabEntry::DoAfterInsert);
}

bool Y_PosTab::InsertAfter(Y_ListPos pos, Entry entry) {
  return InsertBefore(Y_ListPos(pos.GetIndex() + 1), std::move(entry));
}

bool Y_PosTab::AddTail(Entry entry) { return InsertAfter(GetLastPos(), std::move(entry)); }

bool Y_PosTab::CopyBefore(Y_ListPos pos, Entry entry, const Y_LumoCopySettings& settings) {
  const auto hook = [&](IPositionEntry& neu) { return neu.DoAfterCopy(settings); };
  return entry && GiveEigeneStuecke(*entry) && Einfuegen(pos.GetIndex(), std::move(entry), hook);
}

bool Y_PosTab::CopyAfter(Y_ListPos pos, Entry entry, const Y_LumoCopySettings& settings) {
  return CopyBefore(Y_ListPos(pos.GetIndex() + 1), std::move(entry), settings);
}

bool Y_PosTab::CopyTail(Entry entry, const Y_LumoCopySettings& settings) {
  return CopyAfter(GetLastPos(), std::move(entry), settings);
}

bool Y_PosTab::UebernehmePosition(Entry position) {
  if (!position) return false;
  Y_ListPos pos;
  if (!pFindKey(position->GetKid(), pos)) return TakeNeuePosition(std::move(position));
  if (!YGiveEigeneSaetze(*position, *pCurr(pos))) return false;
  Adopt(*position);
  Entlasse(Umbauen().ExtractAliveAt(pos));
  IPositionEntry& neu = *m_entries.InsertBefore(pos, std::move(position));
  // The takeover itself joins accessories to their sums, once at its end.
  if (!neu.IsSumZubehoerEntry()) return UpdateAt(pos, &neu);
  // It lists the accessories of its old document, and has to find those of this one.
  return NachAenderung(RunHook(neu, &IPosTabEntry::DoAfterUebernahme));
}

// The hook gives it records of its own in the technique module. One that still names those of its source cannot stay.
bool Y_PosTab::TakeNeuePosition(Entry position) {
  if (!position) return false;
  m_suche.BeginAt(Anzahl());
  Adopt(*position);
  IPositionEntry& neu = *m_entries.AddTail(std::move(position));
  Note({&neu, NummernJournal::Neu});
  const bool bleibt = YOhneVerwaisteSaetze([&] { return RunHook(neu, &IPosTabEntry::DoAfterUebernahme); });
  if (!bleibt) Umbauen().RemoveAt(GetLastPos());
  return NachAenderung(bleibt);
}

// ---- Changed lines

bool Y_PosTab::UpdateAt(Y_ListPos pos, const IPosTabEntry* entry) {
  IPositionEntry* const zeile = pCurr(pos);
  if (!zeile || zeile != entry) return false;
  m_suche.BeginAt(pos.GetIndex());
  NummerGeaendert(*zeile);
  // A replacement under the same id, also below the line, has not been through the hook that looks up its VAT keys.
  if (!IsStaticModeSet(OhneHooks) && !HatMwstKeys(*zeile)) Y_EntrySteps::CheckMwstAfterUebernahme(*zeile);
  const bool ok = IsStaticModeSet(OhneHooks) || Y_SumZubehoerManager(this).PasseZuSummen(*zeile);
  // Summed accessories are booked like their sum, and no editor has seen to a changed VAT key. While the whole document
  // changes, it reaches them before the sum, which then still has the old one.
  if (!IsStaticModeSet(OhneHooks) && !IsStaticModeSet(OhneBelegUpdate))
    Y_SumZubehoerManager(this).KeepSummenBuchung(*zeile);
  return NachAenderung(RunHook(*zeile, &IPosTabEntry::DoAfterUpdate)) && ok;
}

bool Y_PosTab::UpdateAt(Y_ListPos pos, Entry entry) {
  bool ok = true, neueSumme = false;
  if (entry) Adopt(*entry);
  if (IPositionEntry* const bisher = pCurr(pos); bisher && entry && !IsStaticModeSet(OhneHooks)) {
    Y_SumZubehoerManager summen(this);  // what was changed in the copy of an editor counts from now on
    ok = summen.ExchangeZubehoerRefs(*bisher, *entry);
    YReportError(summen.GetError());
    auto* const kopie = dynamic_cast<Y_PositionEntry*>(entry.get());
    const auto* const original = dynamic_cast<const Y_PositionEntry*>(bisher);
    if (kopie && original && kopie->GetKid() == original->GetKid()) kopie->TakeSeither(*original);
    // A new article may have VAT keys that this document does not know; an insertion replaces them in its hook.
    if (entry->GetKid() != bisher->GetKid()) {
      Y_EntrySteps::CheckMwstAfterUebernahme(*entry);
      neueSumme = entry->IsSumZubehoerEntry();
    }
  }
  if (!entry || !IsValid(pos)) return false;
  IPositionEntry* const neu = Umbauen().AddTail(std::move(entry));
  m_entries.SwapElements(pos, m_entries.GetLastPos());  // the other lines need not move
  Entlasse(m_entries.ExtractAliveAt(m_entries.GetLastPos()));
  if (neueSumme) {
    // What it lists stands for itself since the sum was taken out, and would be paid for twice. A new one has yet to
    // find what it sums. Either keeps the number that it was given.
    Y_Kid_Array gelistete;
    const bool istNeu = neu->GetPosBezugsListe(gelistete) && gelistete.IsEmpty();
    Y_LumoCopySettings nummerBleibt;
    nummerBleibt.SetKeepPosNr(true);
    const auto nimmAuf = [&](IPositionEntry& summe) {
      return istNeu ? summe.DoAfterCopy(nummerBleibt) : summe.DoAfterUebernahme();
    };
    return NachAenderung(RunHook(*neu, nimmAuf)) && ok;
  }
  return UpdateAt(pos, neu) && ok;
}

bool Y_PosTab::ExchangeAt(Y_ListPos pos, Entry entry) {
  if (!entry || !IsValid(pos)) return false;
  RememberKonstruktion(*entry);
  IPositionEntry& bisher = *pCurr(pos);
  const bool ok = !bisher.IsSumZubehoerEntry() || bisher.GetKid() == entry->GetKid() ||
                  RunHook(bisher, &IPosTabEntry::DoAfterDelete);  // else nobody would bill what it has summed
  return UpdateAt(pos, std::move(entry)) && ok;
}

// ---- Lines that go

Y_PosTab::Entry Y_PosTab::Entnehmen(Y_ListPos pos, bool& ok) {
  Entry entry = m_entries.ExtractAliveAt(pos);
  if (!entry) return nullptr;
  if (auto* const position = dynamic_cast<Y_PositionEntry*>(entry.get())) position->BecomeZeile();  // it may come back
  Note({entry.get(), NummernJournal::Entfernt});
  ok = RunHook(*entry, &IPosTabEntry::DoAfterDelete);
  if (m_latestPosition == entry->GetKid()) {
    m_latestPosition.SetNull();
    for (int i = pos.GetIndex() - 1; i >= 0 && m_latestPosition.IsNull(); --i) RememberKonstruktion(*pElement(i));
  }
  ok = NachAenderung(ok);
  return entry;
}

bool Y_PosTab::RemoveAt(Y_ListPos pos) {
  if (IsValid(pos)) YCheckNeuGeschriebeneGeloescht(*pCurr(pos));
  bool ok = false;
  Entlasse(Entnehmen(pos, ok));
  return ok;
}

void Y_PosTab::RemoveAll() {
  while (Anzahl() > 0) Entlasse(Umbauen().ExtractAliveAt(Y_ListPos(Anzahl() - 1)));
}

void Y_PosTab::Entlasse(std::unique_ptr<IPosTabEntry> entry) {
  if (entry && Y_HostCall::IsRunning()) m_gefragte.push_back(std::move(entry));
}

Y_PosTab::Entry Y_PosTab::ExtractAliveAt(Y_ListPos pos) {
  bool ok = false;
  return Entnehmen(pos, ok);
}

// ---- The order

bool Y_PosTab::MoveElementsTo(const Y_ObjArray<Y_ListPos>& positions, Y_ListPos target) {
  return Umbauen().MoveElementsTo(positions, target) && NachAenderung(true);
}

bool Y_PosTab::MoveElementsToEnd(const Y_ObjArray<Y_ListPos>& positions) {
  Umbauen().MoveElementsToEnd(positions);
  return NachAenderung(true);
}

bool Y_PosTab::SwapElements(Y_ListPos a, Y_ListPos b) {
  if (!IsValid(a) || !IsValid(b)) return false;
  m_entries.InsertBefore(std::min(a, b), Umbauen().ExtractAliveAt(std::max(a, b)));
  return NachAenderung(true);
}

bool Y_PosTab::OrderElements(const Y_Kid_Array& ids) { return Umbauen().OrderElements(ids, &IPosTabEntry::GetKid); }

// ---- Numbering

IPosNummerAgent* Y_PosTab::GetPosNbrManager() { return Bereit<Y_PosNummerAgent>(m_posAgent, this, m_posNrMode); }
IPosNummerAgent* Y_PosTab::GetTxtNbrManager() { return Bereit<Y_TextNummerAgent>(m_textAgent, this, InkrErsteEbene); }

IPosNummerAgent* Y_PosTab::GetPosNbrInternManager() {
  return Bereit<Y_PosNummerInternAgent>(m_internAgent, this, m_posNrMode);
}

IPosNummerAgent* Y_PosTab::GetPosNbrOnlineManager() {
  return Bereit<Y_PosNummerOnlineAgent>(m_onlineAgent, this, InkrErsteEbene);
}

IPosNummerAgent* Y_PosTab::GetZwSumNbrManager() {
  return Bereit<Y_ZwSumNummerAgent>(m_zwSumAgent, this, InkrErsteEbene);
}

IPosNummerAgent* Y_PosTab::GetZubNbrManager() {
  return Bereit<Y_ZubehoerNummerAgent>(m_zubehoerAgent, this, InkrErsteEbene);
}

IPosNummerAgent* Y_PosTab::GetLvNbrManager() { return Bereit<Y_PosNummerArchitektAgent>(m_lvAgent, this, m_lvNrMode); }

IPosNummerAgent* Y_PosTab::GetPosNbrManager(const IPositionEntry* entry) {
  if (!entry) return nullptr;
  if (entry->IsTextEntry()) return GetTxtNbrManager();
  return entry->IsZwSumEntry() ? GetZwSumNbrManager() : GetPosNbrManager();
}

void Y_PosTab::SetPosNrInkrMode(At_PosNrInkrMode mode) {
  m_posNrMode = mode;
  if (m_posAgent) m_posAgent->SetInkrMode(mode);
  if (m_internAgent) m_internAgent->SetInkrMode(mode);
}

void Y_PosTab::SetLvNrInkrMode(At_PosNrInkrMode mode) {
  m_lvNrMode = mode;
  if (m_lvAgent) m_lvAgent->SetInkrMode(mode);
}

At_PosNrInkrMode Y_PosTab::ChangePosNrInkrMode(At_PosNrInkrMode mode) { return Swap(*GetPosNbrManager(), mode); }
At_PosNrInkrMode Y_PosTab::ChangeLvNrInkrMode(At_PosNrInkrMode mode) { return Swap(*GetLvNbrManager(), mode); }
