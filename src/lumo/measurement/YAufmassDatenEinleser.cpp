/*
 * Applies the items of a measurement file to a table of positions, each as a deletion, an
 * insertion or an update. Both DoWork overloads set the root and the photo names first, and all
 * items are read before the table is touched. A document is reached through its Visit and worked
 * on as a copy, a bare table in place. ProcessPosTab builds the mapping from pieces to positions
 * that the steps for single items rely on, so it has to run before them. Hints are gathered by
 * position on the way and reported at the end.
 */
#include "lumo/measurement/YAufmassDatenEinleser.h"

#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/managers/YTechnikSaetze.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/services/YServiceCall.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/status/YStkUebDataListe.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/appfw/YAtEinsatzBereich.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YBelegAufmass.h"
#include "platform/calc/YExportSettings.h"
#include "platform/core/YErrorLog.h"
#include "platform/core/YStepLog.h"
#include "platform/screen/YResource.h"

using Einleser = Y_AufmassDatenEinleser;

namespace {
// In the order in which the sizes first occur. A piece without measures of its own is like the one before it.
std::vector<Y_AufmassPosData> SplitByMasse(Y_AufmassPosData posten) {
  std::vector<Y_AufmassPosData> gruppen;
  std::map<std::pair<double, double>, std::size_t> plaetze;
  std::pair<double, double> masse;
  // The pieces are taken out first, so that each new group starts as a copy of the item without
  // any.
  for (const Y_AufmassStkData& stueck : std::exchange(posten.Stuecke, {})) {
    if (stueck.Aktion.IsDeleted()) continue;
    // Pieces of 1000 x 1200, without measures, 900 x 1200 and 1000 x 1200 give two groups: the
    // first with three pieces, the second with one. Deleted pieces are skipped before this, so
    // their measures are not carried on.
    if (!stueck.Breite.IsNull() || !stueck.Hoehe.IsNull()) masse = {stueck.Breite.GetValue(), stueck.Hoehe.GetValue()};
    // The index is where a new group would go; for a size that is known, emplace changes nothing
    // and yields the place of its group.
    const auto [platz, neu] = plaetze.emplace(masse, gruppen.size());
    if (neu) gruppen.push_back(posten);
    Y_AufmassPosData& gruppe = gruppen[platz->second];
    gruppe.Stuecke.AddTail(stueck);
    gruppe.SetStk(gruppe.GetAufmassAnzahl());
  }
  return gruppen;
}

// What can be built is for the technique module to say; this refuses only what no one has measured.
bool CheckMasse(const Y_AufmassPosData& posten, Y_Error& error) {
  constexpr double einKilometer = 1e6;
  const auto moeglich = [](const X_Double& mass) { return mass.GetValue() >= 0 && mass.GetValue() <= einKilometer; };
  // A new item has all its pieces checked, any other one only those that are marked as changed.
  // Zero and the limit itself still pass.
  const bool ok = std::ranges::all_of(posten.Stuecke, [&](const Y_AufmassStkData& stueck) {
    const bool gemessen = posten.Aktion.IsInserted() || stueck.Aktion.IsChanged();
    return !gemessen || (moeglich(stueck.Breite) && moeglich(stueck.Hoehe));
  });
  return ok || YFail(error, L"ERF_ERR_AUFMASS_MASSE", {posten.Nummer, posten.Key});
}

// Where the tool leaves out what became of an item, the rest of it tells: a new one has no id, and a changed one has
// pieces that are.
void CompleteAktion(Y_AufmassPosData& posten, const Y_ExchangeItem& item) {
  Y_LStringW genannte;
  // An action that the file names is kept as it is; only a missing or empty one is worked out from
  // the rest.
  if (YItemClass(&item) && YReadValue(*YItemClass(&item), L"action", genannte) && !genannte.IsEmpty()) return;
  const auto istGeaendert = [](const Y_AufmassStkData& stueck) { return !stueck.Aktion.IsUnchanged(); };
  if (posten.ItemId.IsNull()) posten.Aktion = Y_AtAufmassObjAction::Inserted();
  else if (std::ranges::any_of(posten.Stuecke, istGeaendert)) posten.Aktion = Y_AtAufmassObjAction::Changed();
}

Y_LStringW GetName(const Y_AufmassPosData& posten) {
  return posten.Nummer.IsEmpty() ? YTextOf(L"CAPTION_NEW") : posten.Nummer;
}

// The sealing of all windows, say, or their handles
bool SumsKonstruktionen(const IPositionEntry* position) {
  Y_PositionsListe summierte;
  return position->GetPosBezugsListe(summierte) &&
         std::ranges::any_of(summierte, &IPositionEntry::IsKonstruktionsEntry);
}

// Without a number or an agent the answer is no, and the caller leaves the position's number
// alone.
bool IsFrei(const IPosNummerAgent* agent, const IPositionEntry& position, const Y_LStringW& nummer) {
  return !nummer.IsEmpty() && agent && agent->CheckForUniquePosNbr(&position, nummer);
}
}  // namespace

bool Einleser::DoWork(IBeleg* beleg, const Item* root, const Y_AufmassImportSettings& settings) {
  m_root = root;
  m_dateien = Y_AufmassDateien(beleg ? beleg->GetVorgang() : nullptr, settings);
  return beleg && root && !HasToAbort() && beleg->Visit(*this);
}

bool Einleser::DoWork(Y_PosTab* posTab, const Item* root, const Y_AufmassImportSettings& settings) {
  m_root = root;
  m_dateien = Y_AufmassDateien(posTab && posTab->GetOwner() ? posTab->GetOwner()->GetVorgang() : nullptr, settings);
  std::vector<Posten> alle;
  if (!posTab || !root || HasToAbort() || !ReadItems(alle)) return false;
  const bool ok = ProcessPosTab(*posTab, std::move(alle));
  ReportHinweise(*posTab);
  // The result of the items is looked at last, so that the table is brought up to date even after
  // a failed item: the others have changed it by then. A table in the mode OhneBelegUpdate is left
  // without this update.
  return (posTab->IsStaticModeSet(Y_PosTab::OhneBelegUpdate) || posTab->AktualisiereAlles()) && ok;
}

bool Einleser::VisitAngebot(Y_Angebot* beleg) { return VisitBelegIntern(beleg); }
bool Einleser::VisitAuftrag(Y_Auftrag* beleg) { return VisitBelegIntern(beleg); }

bool Einleser::VisitBelegIntern(IBeleg* beleg) {
  std::vector<Posten> alle;
  if (!beleg || !m_root || !beleg->GetPositionsDaten() || !ReadItems(alle)) return false;
  std::unique_ptr<Y_PosTab> kopie = beleg->GetPositionsDaten()->CreateCopy(nullptr);
  // The sums are renewed only if every item succeeded. When either step fails, the copy is dropped
  // and the document keeps its table.
  if (!YOhneVerwaisteSaetze([&] { return ProcessPosTab(*kopie, std::move(alle)) && kopie->AktualisiereAlles(); }))
    return false;
  beleg->GetPositionsDaten()->TakeArbeitsKopie(std::move(kopie));  // also when it reports that its sums fail
  // The copy has been moved away by now, so the hints are matched by id against the document's own
  // table.
  ReportHinweise(*beleg->GetPositionsDaten());
  return true;
}

static Y_LStringW GetNummer(const IPositionEntry& position) {
  const Y_LStringW nummer = position.GetPosNbr().ToString();
  return nummer.IsEmpty() ? Y_LumoHelper::GetPosTabEntryIdentification(&position, true) : nummer;
}

void Einleser::AddHinweis(const Y_LStringW& key, const IPositionEntry& position) {
  // A position is listed once for each hint, however often it is noted. The number is stored now
  // because the position may be gone when the hints are reported.
  m_hinweise[key].try_emplace(position.GetKid(), GetNummer(position));
}

// What was split off has its own number by now, and what has lost all its pieces is called as it was.
void Einleser::ReportHinweise(const Y_PosTab& posTab) {
  // Taking the hints out of the member keeps a later report from repeating them. Positions still
  // in the table come first, in its order and with their present numbers; what erase leaves over
  // is no longer there and follows with the number noted earlier.
  for (auto& [key, genannte] : std::exchange(m_hinweise, {})) {
    Y_String_Array positionen;
    for (const IPositionEntry* position : posTab)
      if (genannte.erase(position->GetKid())) positionen.AddIfNew(GetNummer(*position));
    for (const auto& [kid, nummer] : genannte) positionen.AddIfNew(nummer);
    YGetActiveErrorHandler().HandleHint(key, {TokenListToString(positionen, L" ")});
  }
}

const Y_ExchangeItemClass* Einleser::GetBelegItem() {
  return YRequiredClass(*m_root, L"project.document", &GetError());
}

const Y_ExchangeItemSequence* Einleser::GetPositionsSequence() {
  const Item* const document = GetBelegItem();
  return document ? YRequiredSequence(*document, L"document_items", &GetError()) : nullptr;
}

bool Einleser::ReadItems(std::vector<Posten>& alle) {
  const Sequence* const items = GetPositionsSequence();
  if (!items) return false;
  bool ok = true;
  for (const auto& item : *items) {
    Posten& posten = alle.emplace_back();
    const bool gelesen = YReadItem(item.get(), GetError(), [&] { return posten.FromExchangeItem(item.get()); });
    // The action has to be complete before the measures are checked, because CheckMasse decides by
    // it which pieces count as measured.
    if (gelesen) CompleteAktion(posten, *item);
    // Reading goes on after a bad item, so that the user gets the errors of all items at once.
    ok &= gelesen && CheckMasse(posten, GetError());
    // From here on the references carry the names of the project folder. Remember looks them up
    // under these names, so this must come before any item is processed.
    for (Stueck& stueck : posten.Stuecke)
      for (Y_AddDataRef& ref : stueck.Refs) ref.SetFile(m_dateien.MakeName(ref.GetFile()));
  }
  return ok;
}

bool Einleser::ProcessPosTab(Y_PosTab& posTab, std::vector<Posten> alle) {
  const Y_PosTabModeScope ohneUpdates(posTab, Y_PosTab::OhneBelegUpdate);
  Y_PosTabAuswertungsAktualisierer::AktualisiereStdData();
  Y_BelegAufmassHeader header;
  Y_BelegAufmassHelper::ReadBelegAufmassDataFileHeader(m_root, header, NoError());
  // The mapping is made from the table as it stands before the first item changes it, and it is
  // given all items, not only the one at hand.
  m_zuordnung.emplace(posTab, header, alle);
  m_bestellte.reset();
  m_summierteKonstruktionen = std::ranges::any_of(posTab, SumsKonstruktionen);
  bool ok = true;
  for (int nummer = 0; const Posten& posten : alle) {
    if (HasToAbort()) return false;
    ReportProgress(posten, ++nummer, int(alle.size()));
    // The item is processed whatever became of those before it; a failure is only kept in the
    // result.
    ok &= ProcessItem(posTab, posten);
  }
  return ok && !HasToAbort();
}

bool Einleser::ProcessItem(Y_PosTab& posTab, const Posten& posten) {
  if (posten.Aktion.IsDeleted()) return ProcessDeletePosition(posTab, posten);
  if (posten.Aktion.IsInserted()) return ProcessInsertPosition(posTab, posten);
  // An item that is neither deleted, inserted nor changed needs no work and counts as a success.
  return !posten.Aktion.IsChanged() || ProcessUpdatePositionen(posTab, posten);
}

bool Einleser::ProcessUpdatePositionen(Y_PosTab& posTab, const Posten& posten) {
  bool ok = true;
  for (const Posten& teil : m_zuordnung->SplitByPositionen(posten))
    ok &= !HasToAbort() && ProcessUpdatePosition(posTab, teil);
  return ok;
}

void Einleser::ReportProgress(const Posten& posten, int nummer, int anzahl) const {
  if (!GetWorkerThread()) return;
  Y_YappfwModulHelper::ReportThreadProgress(GetWorkerThread(), YTextOf(L"LUMO_PROCESS_POS", {GetName(posten)}), nummer,
                                            anzahl, false);
}

IPositionEntry* Einleser::FindPosition(const Y_PosTab& posTab, const Posten& posten, Y_ListPos& pos) {
  IPositionEntry* const position = posTab.pFindPosition(posten.ItemId.ToKid(), pos);  // also by an entry below it
  // A hit by an entry below the position has a different id and is reported as not found, just
  // like no hit at all.
  if (position && position->GetKid() == posten.ItemId.ToKid()) return position;
  GetError().AddTailErrKey(L"ERF_ERR_POSTABENTRY_NOT_FOUND", {posten.Nummer, posten.Key});
  return nullptr;
}

// All its pieces go, also those that have been split off since the tool got it.
bool Einleser::ProcessDeletePosition(Y_PosTab& posTab, const Posten& posten) {
  Posten gestrichen = posten;
  for (Stueck& stueck : gestrichen.Stuecke) {
    stueck.Aktion = Y_AtAufmassObjAction::Deleted();
    // ProcessUpdatePosition marks the photos of the pieces it is given; without references, those
    // of deleted pieces are not marked for copying.
    stueck.Refs.RemoveAll();
  }
  bool ok = true;
  bool bekannt = m_zuordnung->IsVomAngebot();  // nobody has ordered it
  for (const Posten& teil : m_zuordnung->SplitByPositionen(gestrichen)) {
    // The part that is still at the original position is left to RemovePosition below, which takes
    // the whole position or refuses.
    if (teil.ItemId == posten.ItemId) continue;
    ok &= !HasToAbort() && ProcessUpdatePosition(posTab, teil);
    bekannt = true;
  }
  // A position that has left the table is no error if pieces of it were found elsewhere or
  // IsVomAngebot holds. Otherwise RemovePosition looks for it and reports that it is missing.
  const bool weg = bekannt && !posTab.pFindPosition(posten.ItemId.ToKid());
  return (weg || RemovePosition(posTab, posten)) && ok;
}

// Pieces that later documents have taken over would be left there without their origin.
bool Einleser::RemovePosition(Y_PosTab& posTab, const Posten& posten) {
  Y_ListPos pos;
  const IPositionEntry* const position = FindPosition(posTab, posten, pos);
  if (!position) return false;
  // Splittable and discarded pieces together must cover the whole count: with 5 pieces, of which 3
  // can be split off and 1 is discarded, 4 is less than 5 and the position stays.
  if (position->GetSplittbareStk().Anzahl() + position->GetVerworfeneStueckZahl() >= position->GetStueck())
    return posTab.RemoveAt(pos);
  return YFail(GetError(), L"ERF_ERR_AUFMASS_POS_UEBERGEBEN", {posten.Nummer, posten.Key});
}

void Einleser::ProcessAddDataRefs(const Posten& posten) {
  for (const Stueck& stueck : posten.Stuecke)
    for (const Y_AddDataRef& ref : stueck.Refs) m_dateien.Remember(ref.GetFile());
}

// ---- New positions

// The tool hands in all of its new positions each time: what an earlier file has brought is only measured once more.
bool Einleser::ProcessInsertPosition(Y_PosTab& posTab, const Posten& posten) {
  Posten fruehere = posten;
  fruehere.Stuecke.RemoveAll();
  bool ok = true;
  for (Posten& gruppe : SplitByMasse(posten)) {
    auto aktion = Y_AtAufmassObjAction::Changed();  // the others of its size follow it
    for (Stueck& stueck : std::exchange(gruppe.Stuecke, {})) {
      const bool neu = stueck.StueckId.IsNull();
      // Pieces with an id are already known. In each size the first of them becomes the changed
      // one and the rest are merged into it: A and B of one size and C of another get Changed,
      // Merged, Changed. This is the order in which ProcessStuecke expects them.
      if (!neu) stueck.Aktion = std::exchange(aktion, Y_AtAufmassObjAction::Merged());
      (neu ? gruppe : fruehere).Stuecke.AddTail(stueck);
    }
    gruppe.SetStk(gruppe.GetAufmassAnzahl());
    // A group can be empty here, when all of its pieces were known; AddPosition needs at least
    // one, since the measures come from the first.
    if (!gruppe.Stuecke.IsEmpty()) ok &= !HasToAbort() && AddPosition(posTab, gruppe);
  }
  // The known pieces are updated even if a new position failed, because the earlier result is
  // looked at last.
  return (fruehere.Stuecke.IsEmpty() || ProcessUpdatePositionen(posTab, fruehere)) && ok;
}

bool Einleser::AddPosition(Y_PosTab& posTab, const Posten& posten) {
  std::unique_ptr<Y_KonstruktionsEntry> neu = CreateNewKonstruktionsEntry(posTab, posten);
  // The plain pointer is taken before the position is moved into the table, which owns it from
  // then on.
  IPositionEntry* const position = neu.get();
  if (!neu || !posTab.AddTail(std::move(neu)))
    return YFail(GetError(), L"ERF_ERR_AUFMASS_POS_UPDATE", {GetName(posten), posten.Key});
  m_neuePositionen = true;
  if (IsFrei(posTab.GetPosNbrManager(), *position, posten.Nummer)) position->SetPosNbr(posten.Nummer);
  if (IsFrei(posTab.GetLvNbrManager(), *position, posten.LvNummer)) position->SetPosNbrArchitekt(posten.LvNummer);
  ProcessAddDataRefs(posten);
  if (m_zuordnung->TakeGleiche(*position)) AddHinweis(L"ERF_HINT_AUFMASS_GLEICHE", *position);
  // The owner is there: without one, CreateNewKonstruktionsEntry would have returned null above.
  if (posTab.GetOwner()->GetSummenDaten()->ContainsVerrechneteKundenRabatte())
    AddHinweis(L"ERF_HINT_AUFMASS_RABATT", *position);
  if (m_summierteKonstruktionen) AddHinweis(L"ERF_HINT_AUFMASS_SUMMEN", *position);
  return true;
}

std::unique_ptr<Y_KonstruktionsEntry> Einleser::CreateNewKonstruktionsEntry(Y_PosTab& posTab, const Posten& posten) {
  const std::unique_ptr<Item> daten = posTab.GetOwner() ? ImportPositionsDaten(*posTab.GetOwner(), posten) : nullptr;
  if (!daten) return nullptr;
  std::unique_ptr<Y_KonstruktionsEntry> position = Y_PosTabEntryFactory::CreateKonstruktionsEntry(&posTab);
  Y_ErrorLog log;
  if (!YEndStep(position->SetPosTabEntryData(*daten, log), log, GetError())) return nullptr;
  // The number of measured pieces wins over the count in the data that came back.
  if (position->GetStueck() != posten.GetAufmassAnzahl()) position->SetStueck(posten.GetAufmassAnzahl());
  // The status is made from the pieces before the position enters the table, so a failure here
  // leaves the table as it was.
  auto status = Y_PositionsStatusManager::CreateStateAfterAufmassImport(position->GetPosState(), posten);
  if (!status || !position->SetState(std::move(status))) return nullptr;
  Y_String_Array notizen;
  for (const Stueck& stueck : posten.Stuecke)
    if (!stueck.Notiz.IsEmpty()) notizen.AddTail(stueck.Notiz);
  position->SetNotiz(TokenListToString(notizen, L"\n"), L"\n");
  return position;
}

std::unique_ptr<Y_ExchangeItemClass> Einleser::ImportPositionsDaten(const IBeleg& beleg, const Posten& posten) {
  Y_BatchImportPosData position;
  position.Art = 2;  // a construction
  position.Stueck = posten.GetAufmassAnzahl();
  // The first piece gives the size for all, as SplitByMasse has put only pieces of one size
  // together.
  position.Breite = posten.Stuecke.front().Breite;
  position.Hoehe = posten.Stuecke.front().Hoehe;

  Y_ServiceCall call(m_workSpace, &GetError());
  call.With(L"batch", true)
      .With(L"key", posten.Key)
      .With(L"vorgangnr", beleg.GetVorgangsNr())
      .With(L"belegnr", beleg.GetBelegNummer())
      .With(L"belegart", beleg.GetBelegArt().GetT())
      .With(L"key_belegart", beleg.GetBelegArt().Get())
      .With(L"gp_sprachcode", beleg.GetGpIsoSprachCode())
      .With(L"sprachcode", beleg.GetMandantenIsoSprachCode())
      .With(L"einsatzbereich", Y_AtEinsatzBereich::FensterMittenbereich().Get())
      .With(L"with_beleggrunddaten", false)
      .GetRequest()
      .AddNew<Sequence>(L"anbauten");
  // The reply becomes the data of the new position; if there is none, the position is not created
  // and AddPosition reports the item.
  return call.WithItem(L"windlastsettings", Y_WindlastSettings())
      .WithItem(L"position", position)
      .WithLanguages(beleg.GetGpIsoSprachCode(), beleg.GetMandantenIsoSprachCode())
      .Ask(Y_ServiceCall::Inputsvc, Y_KonstruktionsEntry::StaticClassName());
}
