#include "lumo/takeover/YTransferUebernahmeManager.h"

#include <map>
#include <set>
#include <unordered_set>

#include "lumo/checkers/YBestellungsPosTabEntrySettingsChecker.h"
#include "lumo/documents/YOutTransferBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "platform/calc/YAtTextBasis.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YContains.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/IRTFStream.h"

namespace {
Y_LStringW GetTexte(const IPositionEntry& zeile) {  // in both languages
  IRTFStream mandant, gp;
  zeile.GetLangText(mandant, Y_LumoAnsicht::Mandant());
  zeile.GetLangText(gp, Y_LumoAnsicht::Gp());
  return mandant.GetText(L"\n") + L"\n" + gp.GetText(L"\n");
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

auto Y_TransferUebernahmeManager::CreateKopie(const Schritt& schritt) const -> Position {
  const IPositionEntry* vorlage = FindAngefragte(schritt).Position;
  return vorlage ? CreatePositionsKopieForUebernahme(schritt, *vorlage) : nullptr;
}

bool Y_TransferUebernahmeManager::Send(const Schritt& schritt, Position kopie) {
  if (!kopie) return false;
  kopie->SetState(Y_PositionsStatusManager::CreateStateFuerPartner(Unite(schritt, *kopie)));
  std::vector<Position> neue;
  neue.push_back(std::move(kopie));
  return TakeOver(schritt, std::move(neue));
}

const Y_Kid_Array* Y_TransferUebernahmeManager::FindZeilenMit(const Y_ID& stueck, IBeleg& beleg) {
  if (!m_vorhandene) {
    m_vorhandene.emplace();
    for (const IPositionEntry* zeile : *beleg.GetPositionsDaten())
      if (const Y_PositionsStatus* const status = zeile->GetPosState())
        for (const Y_StueckStatus& bestelltes : status->GetConstIterator())
          if (!bestelltes.GetVorgKid().IsNull())
            (*m_vorhandene)[bestelltes.GetVorgKid().ToKid()].AddTail(zeile->GetKid());
  }
  const auto zeilen = m_vorhandene->find(stueck);
  return zeilen == m_vorhandene->end() ? nullptr : &zeilen->second;
}

void Y_TransferUebernahmeManager::ReadQuellen(IBeleg& von) {
  const Y_AnswerScope answers;
  std::vector<IBeleg*> belege{&von};
  if (von.GetVorgang()) std::ranges::copy(YGetBelege(*von.GetVorgang(), von.GetBelegArt()), std::back_inserter(belege));
  m_quellen.emplace();
  for (IBeleg* beleg : belege)
    for (const IPositionEntry* position : *beleg->GetPositionsDaten()) {
      const X_Id quelle = beleg == &von ? X_Id(position->GetKid()) : X_Id();
      m_quellen->try_emplace(position->GetKid(), quelle);
      for (const IPosExtensionEntry* anbau : *position->GetPosExtensionListe())
        m_quellen->try_emplace(anbau->GetKid(), quelle);
    }
  m_alleQuellen = answers.AreComplete();
}

auto Y_TransferUebernahmeManager::FindUeberholte(const Schritt& schritt, const std::vector<Position>& neue) -> Zeilen {
  Zeilen zeilen, ueberholte;
  for (const Y_PosStkUebData& stueck : schritt.Auftrag.Stuecke)
    if (const Y_Kid_Array* const kids = FindZeilenMit(stueck.Kid, schritt.Nach))
      for (const Y_ID& kid : *kids) zeilen[kid].insert(stueck.Kid);
  for (const Position& zeile : neue) zeilen.erase(zeile->GetKid());
  if (!zeilen.empty() && !m_quellen) ReadQuellen(schritt.Von);

  for (auto& [kid, stuecke] : zeilen) {
    const auto quelle = m_quellen->find(kid);
    const bool verschwunden = quelle == m_quellen->end();
    if (verschwunden ? !m_alleQuellen : quelle->second.IsNull()) continue;  // the copy of an order wants its own
    if (!verschwunden && quelle->second != X_Id(schritt.Auftrag.PosId))
      if (const Y_StatusZeile andere = schritt.Lauf.Find(schritt.Von, quelle->second.ToKid()))
        for (const Y_StueckStatus& stueck : andere.GetStatus()->GetConstIterator()) stuecke.erase(stueck.GetKid());
    if (!stuecke.empty()) ueberholte[kid] = std::move(stuecke);
  }
  return ueberholte;
}

bool Y_TransferUebernahmeManager::TakeOver(const Schritt& schritt, std::vector<Position> neue) {
  if (neue.empty()) return true;
  const Zeilen ueberholte = FindUeberholte(schritt, neue);
  for (const Position& zeile : neue) TellErsetzte(schritt, zeile->GetKid(), *zeile);
  for (const auto& [kid, stuecke] : ueberholte) TellErsetzte(schritt, kid, *neue.front());
  bool ok = true;
  for (Position& zeile : neue) ok &= schritt.Lauf.TakeOver(schritt.Nach, std::move(zeile));
  for (const auto& [kid, stuecke] : ueberholte)
    if (const Y_StatusZeile zeile = schritt.Lauf.Find(schritt.Nach, kid); ok && zeile)
      ok = Leave(schritt.Lauf, zeile, stuecke);
  return ok;
}

void Y_TransferUebernahmeManager::TellErsetzte(const Schritt& schritt, const Y_ID& kid, const IPositionEntry& neue) {
  const Y_StatusZeile zeile =
      schritt.Lauf.Holds(schritt.Nach, kid) ? schritt.Lauf.Find(schritt.Nach, kid) : Y_StatusZeile();
  if (!zeile) return;
  const IPositionEntry& bisherige = *zeile.Position;
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  if (bisherige.GetAuszuweisendenEinzelPreis(mandant) != neue.GetAuszuweisendenEinzelPreis(mandant) ||
      (bisherige.GetTextBasis().IstHandeingabe() && GetTexte(bisherige) != GetTexte(neue)))
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_POSITION_ERSETZT",
                                        {Y_LumoHelper::GetPosTabEntryIdentification(&bisherige, true)});
}

// As lines of their own, shutters have the ids that they have on their window.
void Y_TransferUebernahmeManager::SeparateIds(const Schritt& schritt, IPositionEntry& neue) {
  const auto steht = [&](const Y_ID& kid) { return schritt.Lauf.Holds(schritt.Nach, kid); };
  const Y_ID& position = schritt.Auftrag.PosId;
  const Y_StatusZeile ganze =
      neue.GetKid() != position && steht(position) ? schritt.Lauf.Find(schritt.Nach, position) : Y_StatusZeile();
  if (ganze) GiveNeueIdsDarunter(*ganze.Position);
  const auto& anbauten = *neue.GetPosExtensionListe();
  if (std::ranges::any_of(anbauten, [&](const IPosExtensionEntry* anbau) { return steht(anbau->GetKid()); }))
    GiveNeueIdsDarunter(neue);
  // A line that has just left keeps its id until the run ends.
  if (steht(neue.GetKid()) && !schritt.Lauf.Find(schritt.Nach, neue.GetKid())) GiveNeueId(neue);
}

Y_PosUebData Y_TransferUebernahmeManager::Unite(const Schritt& schritt, IPositionEntry& neue) {
  SeparateIds(schritt, neue);
  Y_PosUebData auftrag = schritt.Auftrag;
  const bool vorhanden = schritt.Lauf.Holds(schritt.Nach, neue.GetKid());
  const Y_StatusZeile zeile = vorhanden ? schritt.Lauf.Find(schritt.Nach, neue.GetKid()) : Y_StatusZeile();
  const Y_StatusZeile quelle = FindAngefragte(schritt);
  std::unordered_set<Y_ID> bisherige;
  if (zeile && zeile.GetStatus())
    for (const Y_StueckStatus& stueck : zeile.GetStatus()->GetConstIterator())
      if (!stueck.GetVorgKid().IsNull()) bisherige.insert(stueck.GetVorgKid().ToKid());
  if (bisherige.empty() || !quelle.GetStatus()) return auftrag;

  Y_StkUebDataListe stuecke;
  quelle.GetStatus()->GetAnTransferBelegUebergebbareStk(stuecke);
  std::erase_if(stuecke, [&](const Y_PosStkUebData& stueck) { return !bisherige.contains(stueck.Kid); });
  if (stuecke.IsEmpty()) GiveNeueId(neue);  // two orders made from one quote share the ids of its positions
  for (const Y_PosStkUebData& stueck : auftrag.Stuecke)
    if (!bisherige.contains(stueck.Kid)) stuecke.push_back(stueck);
  auftrag.Stuecke = std::move(stuecke);
  return auftrag;
}

void Y_TransferUebernahmeManager::PrepareForEmpfaenger(const Schritt& schritt, IPositionEntry& kopie) const {
  if (!dynamic_cast<const Y_LieferantenBeleg*>(&schritt.Nach)) return;
  Y_BestellungsPosTabEntrySettingsChecker checker;
  checker.SetAusVerkauf(true);
  if (!checker.DoWork(&kopie, Y_LieferantenBeleg::GetEinzigenDatengeber(&schritt.Nach)))
    YReportError(checker.GetError());
}
