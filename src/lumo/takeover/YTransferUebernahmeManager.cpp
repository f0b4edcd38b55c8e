#include "lumo/takeover/YTransferUebernahmeManager.h"

#include "lumo/checkers/YBestellungsPosTabEntrySettingsChecker.h"
#include "lumo/documents/YOutTransferBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/status/YStueckIndex.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "platform/calc/YAtTextBasis.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/IRTFStream.h"

namespace {
// The notes and texts of a line and of all that stands below it, or only what somebody has typed, in both languages
std::set<Y_LStringW> GetWorte(IPositionEntry& zeile, bool nurGetippte) {
  std::set<Y_LStringW> worte;
  Y_LumoVisitorHelper::ForEachEntry(zeile, [&](const IPosTabEntry& entry) {
    worte.insert(entry.GetNotiz(L"\n"));
    for (const Y_LumoAnsicht ansicht : {Y_LumoAnsicht::Mandant(), Y_LumoAnsicht::Gp()}) {
      if (nurGetippte && !entry.GetTextBasis().IstHandeingabe()) continue;
      IRTFStream text;
      entry.GetLangText(text, ansicht);
      worte.insert(text.GetText(L"\n"));
    }
    return true;
  });
  worte.erase(Y_LStringW());
  return worte;
}

bool LosesWorte(IPositionEntry& bisherige, IPositionEntry& neue) {
  const auto getippte = GetWorte(bisherige, true);
  return !getippte.empty() && !std::ranges::includes(GetWorte(neue, false), getippte);
}

// With what is shown by itself below it
Y_Preis GetEinzelPreis(IPositionEntry& zeile) {
  const auto preis = zeile.CreatePositionsPreisBearbeiter(Y_LumoAnsicht::Mandant(), Y_PositionsPreis::Default());
  return preis ? preis->GetEinzelPreis() : Y_Preis();
}

std::unordered_set<Y_ID> GetGenannte(const Y_StatusZeile& zeile) {  // the pieces that it was asked for
  std::unordered_set<Y_ID> genannte;
  if (zeile && zeile.GetStatus())
    for (const Y_StueckStatus& stueck : zeile.GetStatus()->GetConstIterator())
      if (!stueck.GetVorgKid().IsNull()) genannte.insert(stueck.GetVorgKid().ToKid());
  return genannte;
}

// Of several shutters for one window, one names it.
bool Leave(Y_UebernahmeLauf& lauf, const Y_StatusZeile& zeile, const std::set<Y_ID>& quellen) {
  Y_Kid_Array stuecke, ohneQuelle;
  int genannte = 0;
  for (const Y_StueckStatus& stueck : zeile.GetStatus()->GetConstIterator()) {
    const X_Id& quelle = stueck.GetVorgKid();
    genannte += !quelle.IsNull();
    if (quelle.IsNull()) ohneQuelle.AddTail(stueck.GetKid());
    else if (quellen.contains(quelle.ToKid())) stuecke.AddTail(stueck.GetKid());
  }
  if (stuecke.IsEmpty()) return true;  // it was asked for anew before, in the same run
  const int weitere = stuecke.Anzahl() * (zeile.GetStatus()->GetStueckZahl() / genannte - 1);
  stuecke.insert(stuecke.end(), ohneQuelle.begin(), ohneQuelle.begin() + weitere);
  auto rest = Y_PositionsStatusManager::CreateStateForSrcAfterSplit(zeile.GetStatus(), stuecke);
  return rest && lauf.Leave(zeile, std::move(rest));
}
}  // namespace

// A line that was inserted in its order, say, has the number that the next one had until now. They exchange them, so
// that no number stands twice, whether all come anew or one.
bool Y_TransferUebernahmeManager::UebernehmeInBeleg(IBeleg* quelle, IBeleg* ziel, const Y_PosUebDataListe& auftraege) {
  if (!Y_PositionsUebernahmeManager::UebernehmeInBeleg(quelle, ziel, auftraege)) return false;
  const Y_PosTab& posTab = *ziel->GetPositionsDaten();
  std::unordered_map<Y_LStringW, IPositionEntry*> zeilen;
  for (IPositionEntry* zeile : posTab) zeilen.emplace(zeile->GetPosNbr().ToString(), zeile);
  for (const auto& [kid, nummer] : m_nummern) {
    IPositionEntry *const zeile = posTab.pFindPosition(kid), *const andere = zeilen[nummer];
    if (!zeile || nummer.IsEmpty() || andere == zeile || (andere && m_hatAndere)) continue;
    const Y_LStringW bisherige = zeile->GetPosNbr().ToString();
    if (andere) andere->SetPosNbr(bisherige);
    zeile->SetPosNbr(nummer);
    zeilen[bisherige] = andere;
    zeilen[nummer] = zeile;
  }
  return true;
}

const IPositionEntry* Y_TransferUebernahmeManager::FindVorlage(const Schritt& schritt) {
  IPositionEntry* const position = FindAngefragte(schritt).Position;
  const bool einkauf = schritt.Nach.GetPositionsDaten()->IsStaticModeSet(Y_PosTab::BestellMode);
  m_mitKosten = position && einkauf ? m_partnerPreise.CreateMitKosten(*position) : nullptr;
  return m_mitKosten ? m_mitKosten.get() : position;
}

auto Y_TransferUebernahmeManager::CreateKopie(const Schritt& schritt) -> Position {
  const IPositionEntry* const vorlage = FindVorlage(schritt);
  return vorlage ? CreatePositionsKopieForUebernahme(schritt, *vorlage) : nullptr;
}

bool Y_TransferUebernahmeManager::Send(const Schritt& schritt, Position kopie) {
  if (!kopie) return false;
  kopie->SetState(CreateStatus(schritt, Unite(schritt, *kopie)));
  std::vector<Position> neue;
  neue.push_back(std::move(kopie));
  return TakeOver(schritt, std::move(neue));
}

void Y_TransferUebernahmeManager::ReadStuecke(const Schritt& schritt) {
  if (m_zeilen) return;
  m_zeilen.emplace();
  for (IPositionEntry* zeile : *schritt.Nach.GetPositionsDaten())
    for (const Y_ID& stueck : GetGenannte({&schritt.Nach, zeile})) (*m_zeilen)[stueck].AddTail(zeile->GetKid());
  for (const IPositionEntry* position : *schritt.Von.GetPositionsDaten()) {
    m_vorhandene.insert(position->GetKid());
    for (const IPosExtensionEntry* anbau : *position->GetPosExtensionListe()) m_vorhandene.insert(anbau->GetKid());
    if (position->GetPosState())
      for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator())
        m_vorhandene.insert(stueck.GetKid());
  }
  m_hatAndere = std::ranges::any_of(*schritt.Nach.GetPositionsDaten(), [&](IPositionEntry* position) {
    const Y_StatusZeile zeile{&schritt.Nach, position};
    const Y_ID quelle = zeile.GetHerkunft().PosId;
    return !IsAusQuelle(zeile, schritt.Von) || (quelle.IsValid() && !m_vorhandene.contains(quelle));
  });
}

// Two orders that are bought together both have a position 1: a line of the second has got another number here.
void Y_TransferUebernahmeManager::KeepNummer(const Schritt& schritt, IPositionEntry& neue) {
  const Y_StatusZeile bisherige = FindZeile(schritt, neue.GetKid());
  if (!bisherige || !m_hatAndere) m_nummern.emplace_back(neue.GetKid(), neue.GetPosNbr().ToString());
  if (bisherige) neue.SetPosNbr(bisherige.Position->GetPosNbr().ToString());
}

Y_StatusZeile Y_TransferUebernahmeManager::FindZeile(const Schritt& schritt, const Y_ID& kid) {
  return schritt.Lauf.Holds(schritt.Nach, kid) ? schritt.Lauf.Find(schritt.Nach, kid) : Y_StatusZeile();
}

bool Y_TransferUebernahmeManager::IsAusQuelle(const Y_StatusZeile& zeile, const IBeleg& quelle) const {
  const Y_ID beleg = zeile.GetHerkunft().BelegId;
  return beleg.IsValid() ? beleg == quelle.GetKid() : m_vorhandene.contains(zeile.GetKid());
}

auto Y_TransferUebernahmeManager::FindUeberholte(const Schritt& schritt, const std::vector<Position>& neue) -> Zeilen {
  Zeilen zeilen;
  for (const Y_ID& stueck : GetGenannte({&schritt.Nach, neue.front().get()}))
    if (const auto kids = m_zeilen->find(stueck); kids != m_zeilen->end())
      for (const Y_ID& kid : kids->second)
        if (const Y_StatusZeile zeile = FindZeile(schritt, kid); zeile && IsAusQuelle(zeile, schritt.Von))
          zeilen[kid].insert(stueck);  // the copy of an order has the same pieces, and wants its own
  for (const Y_StatusZeile& zeile : schritt.Lauf.FindUebernommene(schritt.Nach, FindAngefragte(schritt).AlsHerkunft()))
    zeilen[zeile.GetKid()];
  for (const Position& zeile : neue) zeilen.erase(zeile->GetKid());
  for (auto& [kid, stuecke] : zeilen)
    for (const Y_ID& stueck : GetGenannte(FindZeile(schritt, kid)))
      if (!m_vorhandene.contains(stueck)) stuecke.insert(stueck);  // the source has it no more
  return zeilen;
}

bool Y_TransferUebernahmeManager::TakeOver(const Schritt& schritt, std::vector<Position> neue) {
  if (neue.empty()) return true;
  const Zeilen ueberholte = FindUeberholte(schritt, neue);
  for (const Position& zeile : neue) TellErsetzte(schritt, zeile->GetKid(), *zeile);
  for (const auto& [kid, stuecke] : ueberholte) TellErsetzte(schritt, kid, *neue.front());
  bool ok = true;
  for (Position& zeile : neue) {
    KeepNummer(schritt, *zeile);
    ok &= schritt.Lauf.TakeOver(schritt.Nach, std::move(zeile));
  }
  for (const auto& [kid, stuecke] : ueberholte)
    if (const Y_StatusZeile zeile = FindZeile(schritt, kid); ok && zeile) ok = Leave(schritt.Lauf, zeile, stuecke);
  return ok;
}

void Y_TransferUebernahmeManager::TellErsetzte(const Schritt& schritt, const Y_ID& kid, IPositionEntry& neue) {
  const Y_StatusZeile zeile = FindZeile(schritt, kid);
  if (!zeile) return;
  IPositionEntry& bisherige = *zeile.Position;
  // For each piece that was asked for: whoever wants a spare one adds it here.
  const auto mehrStuecke = [&] {
    const std::int64_t hier = std::ssize(GetGenannte(zeile)), dort = std::ssize(GetGenannte({&schritt.Nach, &neue}));
    return kid == neue.GetKid() && bisherige.GetStueck() * dort > neue.GetStueck() * hier;
  };
  const bool andererPreis = !YIsOhneWare(neue) &&  // a subtotal is made anew
                            GetEinzelPreis(bisherige) != GetEinzelPreis(neue);
  const bool andersGebaut =  // a handle is in no price of its window
      kid == neue.GetKid() && (IsAndersGebaut(&bisherige, &neue) || IsAndersGebaut(&neue, &bisherige));
  if ((mehrStuecke() || andererPreis || andersGebaut || LosesWorte(bisherige, neue)) && m_ersetzte.insert(kid).second)
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_POSITION_ERSETZT",
                                        {Y_LumoHelper::GetPosTabEntryIdentification(&bisherige, true)});
}

// As lines of their own, shutters have the ids that they have on their window.
void Y_TransferUebernahmeManager::SeparateIds(const Schritt& schritt, IPositionEntry& neue) {
  if (neue.GetKid() != schritt.Auftrag.PosId)
    if (const Y_StatusZeile ganze = FindZeile(schritt, schritt.Auftrag.PosId)) GiveNeueIdsDarunter(*ganze.Position);
  const auto& anbauten = *neue.GetPosExtensionListe();
  if (std::ranges::any_of(anbauten,
                          [&](const auto* anbau) { return schritt.Lauf.Holds(schritt.Nach, anbau->GetKid()); }))
    GiveNeueIdsDarunter(neue);
  // A line that has just left keeps its id until the run ends.
  if (schritt.Lauf.Holds(schritt.Nach, neue.GetKid()) && !FindZeile(schritt, neue.GetKid())) GiveNeueId(neue);
}

Y_PosUebData Y_TransferUebernahmeManager::Unite(const Schritt& schritt, IPositionEntry& neue) {
  ReadStuecke(schritt);
  SeparateIds(schritt, neue);
  Y_PosUebData auftrag = schritt.Auftrag;
  const Y_StatusZeile quelle = FindAngefragte(schritt);
  // Two orders made from one quote share the ids of its positions: the line of the second has one of its own here.
  const auto eigene = schritt.Lauf.FindUebernommene(schritt.Nach, quelle.AlsHerkunft());
  if (neue.GetKid() == auftrag.PosId && eigene.size() == 1 && eigene[0].GetKid() != neue.GetKid() &&
      eigene[0].Position->ClassName() == neue.ClassName()) {
    GiveNeueIdsDarunter(neue);
    neue.ChangeIdTo(eigene[0].GetKid());
  }
  const Y_StatusZeile zeile = FindZeile(schritt, neue.GetKid());
  const std::unordered_set<Y_ID> bisherige = GetGenannte(zeile);
  if (!quelle.GetStatus()) return auftrag;
  // Some may have gone since they were chosen. Where all have, the position was made anew.
  const Y_StueckIndex index(quelle.GetStatus()->GetConstIterator(), Y_StueckIndex::ByKid);
  const auto istNochDa = [&](const Y_PosStkUebData& stueck) { return index.Find(stueck.Kid) >= 0; };
  if (std::ranges::any_of(auftrag.Stuecke, istNochDa))
    std::erase_if(auftrag.Stuecke, [&](const Y_PosStkUebData& stueck) { return !istNochDa(stueck); });
  if (bisherige.empty()) return auftrag;

  Y_StkUebDataListe stuecke;
  quelle.GetStatus()->GetAnTransferBelegUebergebbareStk(stuecke);
  std::erase_if(stuecke, [&](const Y_PosStkUebData& stueck) { return !bisherige.contains(stueck.Kid); });
  // Two orders made from one quote share the ids of its positions. And what was split off since stays in its line until
  // it is asked for with its new position.
  const auto nochDa = std::ranges::count_if(bisherige, [&](const Y_ID& kid) { return m_vorhandene.contains(kid); });
  const bool abgeteilt = zeile.ComesFrom(quelle.AlsHerkunft()) && nochDa > std::ssize(stuecke);
  if (stuecke.IsEmpty() || abgeteilt) GiveNeueId(neue);
  for (const Y_PosStkUebData& stueck : auftrag.Stuecke)
    if (!bisherige.contains(stueck.Kid)) stuecke.push_back(stueck);
  auftrag.Stuecke = std::move(stuecke);
  return auftrag;
}

std::unique_ptr<Y_PositionsStatus> Y_TransferUebernahmeManager::CreateStatus(const Schritt& schritt,
                                                                             const Y_PosUebData& auftrag) {
  auto status = Y_PositionsStatusManager::CreateStateFuerPartner(auftrag);
  status->SetHerkunft(FindAngefragte(schritt).AlsHerkunft());
  return status;
}

void Y_TransferUebernahmeManager::PrepareForEmpfaenger(const Schritt& schritt, IPositionEntry& kopie) const {
  if (!dynamic_cast<const Y_LieferantenBeleg*>(&schritt.Nach)) return;
  Y_BestellungsPosTabEntrySettingsChecker checker;
  checker.SetAusVerkauf(true);
  if (!checker.DoWork(&kopie, Y_LieferantenBeleg::GetEinzigenDatengeber(&schritt.Nach)))
    YReportError(checker.GetError());
}
