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
  for (const Y_AufmassStkData& stueck : std::exchange(posten.Stuecke, {})) {
    if (stueck.Aktion.IsDeleted()) continue;
    if (!stueck.Breite.IsNull() || !stueck.Hoehe.IsNull()) masse = {stueck.Breite.GetValue(), stueck.Hoehe.GetValue()};
    const auto [platz, neu] = plaetze.emplace(masse, gruppen.size());
    if (neu) gruppen.push_back(posten);
    Y_AufmassPosData& gruppe = gruppen[platz->second];
    gruppe.Stuecke.AddTail(stueck);
    gruppe.SetStk(gruppe.GetAufmassAnzahl());
  }
  return gruppen;
}

// The file of a quote may come back when that has become an order, whose positions are the same, but not their pieces.
void FindNachfolger(const Y_PosTab& posTab, std::vector<Y_AufmassPosData>& alle) {
  std::map<Y_ID, Y_ID> nachfolger;
  for (const IPositionEntry* position : posTab)
    if (position->GetPosState())
      for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator())
        nachfolger.emplace(stueck.GetVorgKid().ToKid(), stueck.GetKid());
  for (Y_AufmassPosData& posten : alle)
    for (Y_AufmassStkData& stueck : posten.Stuecke)
      if (const auto neu = nachfolger.find(stueck.StueckId.ToKid()); neu != nachfolger.end() && neu->first.IsValid())
        stueck.StueckId = neu->second;
}

// An earlier file, or the office, may have split the position since the tool got it: each piece is measured where it
// stands now. One that is like a piece of another position gets its measures. Of a quote, only some may be ordered.
std::vector<Y_AufmassPosData> SplitByPositionen(const Y_PosTab& posTab, const Y_AufmassPosData& posten,
                                                bool nurBestellte) {
  if (posten.Stuecke.IsEmpty()) return {posten};
  const auto hat = [](const IPositionEntry* position, const Y_ID& stueck) {
    return position && position->GetPosState() && position->GetPosState()->FindStueck(stueck);
  };
  const IPositionEntry* const eigene = posTab.pFindPosition(posten.ItemId.ToKid());
  const auto finde = [&](const Y_ID& stueck) -> const IPositionEntry* {
    if (hat(eigene, stueck)) return eigene;
    const auto andere = std::ranges::find_if(posTab, [&](const auto* position) { return hat(position, stueck); });
    return andere == posTab.end() ? nullptr : *andere;
  };

  std::vector<Y_AufmassPosData> teile;
  std::optional<Y_AufmassStkData> vorbild;  // the changed piece before, and its position
  X_Id beimVorbild;
  for (Y_AufmassStkData stueck : posten.Stuecke) {
    const IPositionEntry* const position = finde(stueck.StueckId.ToKid());
    const bool gemessen = stueck.Aktion.IsChanged() || stueck.Aktion.IsMerged() || stueck.Aktion.IsInserted();
    if (!position && !gemessen) continue;  // it is gone already
    const X_Id kid = position ? X_Id(position->GetKid()) : nurBestellte ? X_Id() : posten.ItemId;
    if (stueck.Aktion.IsMerged() && vorbild && beimVorbild != kid) {
      stueck.Aktion = vorbild->Aktion;
      stueck.Breite = vorbild->Breite;
      stueck.Hoehe = vorbild->Hoehe;
    }
    if (stueck.Aktion.IsChanged()) {
      vorbild = stueck;
      beimVorbild = kid;
    }
    auto teil = std::ranges::find(teile, kid, &Y_AufmassPosData::ItemId);
    if (teil == teile.end()) {
      teil = teile.insert(teil, posten);
      teil->ItemId = kid;
      teil->Stuecke.RemoveAll();
    }
    teil->Stuecke.AddTail(stueck);
  }
  if (nurBestellte) std::erase_if(teile, [](const Y_AufmassPosData& teil) { return teil.ItemId.IsNull(); });
  return teile;
}

// What can be built is for the technique module to say; this refuses only what no one has measured.
bool CheckMasse(const Y_AufmassPosData& posten, Y_Error& error) {
  constexpr double einKilometer = 1e6;
  const auto moeglich = [](const X_Double& mass) { return mass.GetValue() >= 0 && mass.GetValue() <= einKilometer; };
  const bool ok = std::ranges::all_of(posten.Stuecke, [&](const Y_AufmassStkData& stueck) {
    const bool gemessen = posten.Aktion.IsInserted() || stueck.Aktion.IsChanged();
    return !gemessen || (moeglich(stueck.Breite) && moeglich(stueck.Hoehe));
  });
  return ok || YFail(error, L"ERF_ERR_AUFMASS_MASSE", {posten.Nummer, posten.Key});
}

Y_LStringW GetName(const Y_AufmassPosData& posten) {
  return posten.Nummer.IsEmpty() ? YTextOf(L"CAPTION_NEW") : posten.Nummer;
}

std::pair<Y_LStringW, Y_LStringW> GetBauart(const IPositionEntry& position) {
  return {position.GetArtikelNr(), position.GetVermassungsDescription()};
}

// The tool did not get them: the office has added them since, or an earlier file of the tool.
std::vector<const IPositionEntry*> FindUnbekannte(const Y_PosTab& posTab, const std::vector<Y_AufmassPosData>& alle) {
  std::set<Y_ID> bekannte;  // positions, and pieces that may have been split off
  for (const Y_AufmassPosData& posten : alle) {
    bekannte.insert(posten.ItemId.ToKid());
    for (const Y_AufmassStkData& stueck : posten.Stuecke) bekannte.insert(stueck.StueckId.ToKid());
  }
  std::vector<const IPositionEntry*> unbekannte;
  for (const IPositionEntry* position : posTab) {
    const auto istBekannt = [&](const Y_StueckStatus& stueck) { return bekannte.contains(stueck.GetKid()); };
    if (!bekannte.contains(position->GetKid()) && position->GetPosState() &&
        std::ranges::none_of(position->GetPosState()->GetConstIterator(), istBekannt))
      unbekannte.push_back(position);
  }
  return unbekannte;
}

// A quote does not pass it on to the order that has been made of it.
Y_LStringW GetToolKey(const IPositionEntry& position, const Y_StueckStatus& stueck) {
  if (stueck.HasExtSysKey() || stueck.GetVorgKid().IsNull()) return stueck.GetExtSysKeyAsString();
  const Y_VkVorgang* const vorgang = position.GetBeleg() ? position.GetBeleg()->GetVorgang() : nullptr;
  const IBeleg* const quelle = vorgang ? vorgang->GetBeleg(position.GetVorgaengerBelegId()) : nullptr;
  const Y_PosTab* const posTab = quelle ? quelle->GetPositionsDaten() : nullptr;
  const IPositionEntry* const vorher = posTab ? posTab->pFindPosition(position.GetVorgaengerPosId()) : nullptr;
  const Y_StueckStatus* const original =
      vorher && vorher->GetPosState() ? vorher->GetPosState()->FindStueck(stueck.GetVorgKid().ToKid()) : nullptr;
  return original ? original->GetExtSysKeyAsString() : Y_LStringW();
}

// Two tools that count their pieces would both begin with "1".
bool IsGuid(std::wstring_view key) {
  const auto istZiffer = [](wchar_t c) {
    return (c >= L'0' && c <= L'9') || (c >= L'a' && c <= L'f') || (c >= L'A' && c <= L'F');
  };
  const auto istTeil = [&](wchar_t c) { return istZiffer(c) || c == L'-' || c == L'{' || c == L'}'; };
  return std::ranges::count_if(key, istZiffer) == 32 && std::ranges::all_of(key, istTeil);
}

// The sealing of all windows, say, or their handles
bool SumsKonstruktionen(const IPositionEntry* position) {
  Y_PositionsListe summierte;
  return position->GetPosBezugsListe(summierte) &&
         std::ranges::any_of(summierte, &IPositionEntry::IsKonstruktionsEntry);
}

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
  ReportHinweise();
  return (posTab->IsStaticModeSet(Y_PosTab::OhneBelegUpdate) || posTab->AktualisiereAlles()) && ok;
}

bool Einleser::VisitAngebot(Y_Angebot* beleg) { return VisitBelegIntern(beleg); }
bool Einleser::VisitAuftrag(Y_Auftrag* beleg) { return VisitBelegIntern(beleg); }

bool Einleser::VisitBelegIntern(IBeleg* beleg) {
  std::vector<Posten> alle;
  if (!beleg || !m_root || !beleg->GetPositionsDaten() || !ReadItems(alle)) return false;
  std::unique_ptr<Y_PosTab> kopie = beleg->GetPositionsDaten()->CreateCopy(nullptr);
  if (!YOhneVerwaisteSaetze([&] { return ProcessPosTab(*kopie, std::move(alle)) && kopie->AktualisiereAlles(); }))
    return false;
  beleg->GetPositionsDaten()->TakeArbeitsKopie(std::move(kopie));  // also when it reports that its sums fail
  ReportHinweise();
  return true;
}

void Einleser::AddHinweis(const Y_LStringW& key, const IPositionEntry& position) {
  const Y_LStringW nummer = position.GetPosNbr().ToString();
  m_hinweise[key].AddIfNew(nummer.IsEmpty() ? Y_LumoHelper::GetPosTabEntryIdentification(&position, true) : nummer);
}

void Einleser::ReportHinweise() {
  for (const auto& [key, positionen] : std::exchange(m_hinweise, {}))
    YGetActiveErrorHandler().HandleHint(key, {TokenListToString(positionen, L" ")});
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
    ok &= YReadItem(item.get(), GetError(), [&] { return posten.FromExchangeItem(item.get()); }) &&
          CheckMasse(posten, GetError());
    for (Stueck& stueck : posten.Stuecke)
      for (Y_AddDataRef& ref : stueck.Refs) ref.SetFile(m_dateien.MakeName(ref.GetFile()));
  }
  return ok;
}

bool Einleser::ProcessPosTab(Y_PosTab& posTab, std::vector<Posten> alle) {
  const Y_PosTabModeScope ohneUpdates(posTab, Y_PosTab::OhneBelegUpdate);
  Y_BelegAufmassHeader header;
  m_vomVorgaenger = posTab.GetOwner() && posTab.GetOwner()->GetVorgang() &&
                    Y_BelegAufmassHelper::ReadBelegAufmassDataFileHeader(m_root, header, NoError()) &&
                    posTab.GetOwner()->GetVorgaengerBelegIds().Contains(header.BelegId.ToKid());
  const std::vector<Posten> vorher = m_vomVorgaenger ? alle : std::vector<Posten>();
  FindNachfolger(posTab, alle);
  const std::vector<const IPositionEntry*> unbekannte = FindUnbekannte(posTab, alle);
  FindFruehere(unbekannte, alle);
  m_bestellte.reset();
  m_anderswo.clear();
  if (m_vomVorgaenger) FindAnderswo(*posTab.GetOwner(), header.BelegId.ToKid(), vorher);
  m_summierteKonstruktionen = std::ranges::any_of(posTab, SumsKonstruktionen);
  m_unbekannte.clear();
  for (const IPositionEntry* position : unbekannte) m_unbekannte.insert(GetBauart(*position));
  bool ok = true;
  for (int nummer = 0; const Posten& posten : alle) {
    if (HasToAbort()) return false;
    ReportProgress(posten, ++nummer, int(alle.size()));
    ok &= ProcessItem(posTab, posten);
  }
  return ok && !HasToAbort();
}

bool Einleser::ProcessItem(Y_PosTab& posTab, const Posten& posten) {
  if (posten.Aktion.IsDeleted()) return ProcessDeletePosition(posTab, posten);
  if (posten.Aktion.IsInserted()) return ProcessInsertPosition(posTab, posten);
  return !posten.Aktion.IsChanged() || ProcessUpdatePositionen(posTab, posten);
}

bool Einleser::ProcessUpdatePositionen(Y_PosTab& posTab, const Posten& posten) {
  bool ok = true;
  for (const Posten& teil : SplitByPositionen(posTab, posten, m_vomVorgaenger))
    ok &= !HasToAbort() && ProcessUpdatePosition(posTab, teil);
  return ok;
}

void Einleser::FindFruehere(const std::vector<const IPositionEntry*>& unbekannte, const std::vector<Posten>& alle) {
  std::map<Y_LStringW, int> anzahlen;  // a window that was copied on site may have brought its key
  for (const Posten& posten : alle)
    for (const Stueck& stueck : posten.Stuecke) ++anzahlen[stueck.FremdSystemKey.GetValue()];
  m_fruehere.clear();
  for (const IPositionEntry* position : unbekannte)
    for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator())
      if (const Y_LStringW key = GetToolKey(*position, stueck); IsGuid(key) && anzahlen[key] == 1)
        m_fruehere[key] = {position->GetArtikelNr(), stueck.GetKid()};
}

// What a quote's file has added to the quote already, or to another order that was made of it
void Einleser::FindAnderswo(const IBeleg& auftrag, const Y_ID& angebot, const std::vector<Posten>& alle) {
  const auto istHier = [&](const Y_StueckStatus& stueck) { return m_fruehere.contains(stueck.GetExtSysKeyAsString()); };
  for (const IBeleg* beleg : auftrag.GetVorgang()->GetBelegIterator()) {
    if (!beleg || beleg->GetKid() == auftrag.GetKid() || !beleg->GetPositionsDaten()) continue;  // null: unreadable
    const bool istAngebot = beleg->GetKid() == angebot;
    if (!istAngebot && !beleg->GetVorgaengerBelegIds().Contains(angebot)) continue;
    for (const IPositionEntry* position : FindUnbekannte(*beleg->GetPositionsDaten(), alle))
      if ((istAngebot || !position->IsAusVorgBelegUebernommen()) &&
          std::ranges::none_of(position->GetPosState()->GetConstIterator(), istHier))
        m_anderswo.push_back(position);
  }
}

void Einleser::ReportProgress(const Posten& posten, int nummer, int anzahl) const {
  if (!GetWorkerThread()) return;
  Y_YappfwModulHelper::ReportThreadProgress(GetWorkerThread(), YTextOf(L"LUMO_PROCESS_POS", {GetName(posten)}), nummer,
                                            anzahl, false);
}

IPositionEntry* Einleser::FindPosition(const Y_PosTab& posTab, const Posten& posten, Y_ListPos& pos) {
  IPositionEntry* const position = posTab.pFindPosition(posten.ItemId.ToKid(), pos);  // also by an entry below it
  if (position && position->GetKid() == posten.ItemId.ToKid()) return position;
  GetError().AddTailErrKey(L"ERF_ERR_POSTABENTRY_NOT_FOUND", {posten.Nummer, posten.Key});
  return nullptr;
}

// All its pieces go, also those that have been split off since the tool got it.
bool Einleser::ProcessDeletePosition(Y_PosTab& posTab, const Posten& posten) {
  Posten gestrichen = posten;
  for (Stueck& stueck : gestrichen.Stuecke) {
    stueck.Aktion = Y_AtAufmassObjAction::Deleted();
    stueck.Refs.RemoveAll();
    const auto frueheres = m_fruehere.find(stueck.FremdSystemKey.GetValue());
    if (frueheres != m_fruehere.end()) stueck.StueckId = frueheres->second.StueckId;
  }
  bool ok = true;
  bool bekannt = posten.ItemId.ToKid().IsValid();
  for (const Posten& teil : SplitByPositionen(posTab, gestrichen, m_vomVorgaenger)) {
    if (teil.ItemId == posten.ItemId) continue;
    ok &= !HasToAbort() && ProcessUpdatePosition(posTab, teil);
    bekannt = true;
  }
  // The tool strikes it out in each file that follows; or nobody has ordered it.
  const bool weg = bekannt && !posTab.pFindPosition(posten.ItemId.ToKid());
  return (weg || RemovePosition(posTab, posten)) && ok;
}

// Pieces that later documents have taken over would be left there without their origin.
bool Einleser::RemovePosition(Y_PosTab& posTab, const Posten& posten) {
  Y_ListPos pos;
  const IPositionEntry* const position = FindPosition(posTab, posten, pos);
  if (!position) return false;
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
      const auto frueheres = m_fruehere.find(stueck.FremdSystemKey.GetValue());
      if (frueheres == m_fruehere.end() || frueheres->second.Typ != posten.Key) {
        gruppe.Stuecke.AddTail(stueck);
        continue;
      }
      stueck.StueckId = frueheres->second.StueckId;
      stueck.Aktion = std::exchange(aktion, Y_AtAufmassObjAction::Merged());
      fruehere.Stuecke.AddTail(stueck);
    }
    gruppe.SetStk(gruppe.GetAufmassAnzahl());
    if (!gruppe.Stuecke.IsEmpty()) ok &= !HasToAbort() && AddPosition(posTab, gruppe);
  }
  return (fruehere.Stuecke.IsEmpty() || ProcessUpdatePositionen(posTab, fruehere)) && ok;
}

bool Einleser::AddPosition(Y_PosTab& posTab, const Posten& posten) {
  const auto anderswo = std::ranges::find_if(m_anderswo, [&](const IPositionEntry* position) {
    return position->GetArtikelNr() == posten.Key && HasMasse(*position, posten.Stuecke.front());
  });
  if (anderswo != m_anderswo.end()) {
    AddHinweis(L"ERF_HINT_AUFMASS_ANDERSWO", **anderswo);
    m_anderswo.erase(anderswo);
    return true;
  }
  std::unique_ptr<Y_KonstruktionsEntry> neu = CreateNewKonstruktionsEntry(posTab, posten);
  IPositionEntry* const position = neu.get();
  if (!neu || !posTab.AddTail(std::move(neu)))
    return YFail(GetError(), L"ERF_ERR_AUFMASS_POS_UPDATE", {GetName(posten), posten.Key});
  m_neuePositionen = true;
  if (IsFrei(posTab.GetPosNbrManager(), *position, posten.Nummer)) position->SetPosNbr(posten.Nummer);
  if (IsFrei(posTab.GetLvNbrManager(), *position, posten.LvNummer)) position->SetPosNbrArchitekt(posten.LvNummer);
  ProcessAddDataRefs(posten);
  const auto istFrueheres = [&](const Stueck& stueck) {  // of another type then
    return m_fruehere.contains(stueck.FremdSystemKey.GetValue());
  };
  if (m_unbekannte.extract(GetBauart(*position)) || std::ranges::any_of(posten.Stuecke, istFrueheres))
    AddHinweis(L"ERF_HINT_AUFMASS_GLEICHE", *position);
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
  if (position->GetStueck() != posten.GetAufmassAnzahl()) position->SetStueck(posten.GetAufmassAnzahl());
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
  return call.WithItem(L"windlastsettings", Y_WindlastSettings())
      .WithItem(L"position", position)
      .WithLanguages(beleg.GetGpIsoSprachCode(), beleg.GetMandantenIsoSprachCode())
      .Ask(Y_ServiceCall::Inputsvc, Y_KonstruktionsEntry::StaticClassName());
}
