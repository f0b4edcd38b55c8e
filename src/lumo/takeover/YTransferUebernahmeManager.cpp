#include "lumo/takeover/YTransferUebernahmeManager.h"

#include <unordered_set>

#include "lumo/checkers/YBestellungsPosTabEntrySettingsChecker.h"
#include "lumo/documents/YOutTransferBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "platform/calc/YAtTextBasis.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/IRTFStream.h"

namespace {
Y_LStringW GetTexte(const IPositionEntry& zeile) {  // in both languages
  IRTFStream mandant, gp;
  zeile.GetLangText(mandant, Y_LumoAnsicht::Mandant());
  zeile.GetLangText(gp, Y_LumoAnsicht::Gp());
  return mandant.GetText(L"\n") + L"\n" + gp.GetText(L"\n");
}
}  // namespace

auto Y_TransferUebernahmeManager::CreateKopie(const Schritt& schritt) const -> Position {
  const IPositionEntry* vorlage = FindAngefragte(schritt).Position;
  return vorlage ? CreatePositionsKopieForUebernahme(schritt, *vorlage) : nullptr;
}

bool Y_TransferUebernahmeManager::Send(const Schritt& schritt, Position kopie) {
  if (!kopie) return false;
  kopie->SetState(Y_PositionsStatusManager::CreateStateFuerPartner(Unite(schritt, *kopie)));
  TellErsetzte(schritt, *kopie);
  return schritt.Lauf.TakeOver(schritt.Nach, std::move(kopie));
}

void Y_TransferUebernahmeManager::TellErsetzte(const Schritt& schritt, const IPositionEntry& neue) {
  if (!schritt.Lauf.Holds(schritt.Nach, neue.GetKid())) return;
  const IPositionEntry* const bisherige = schritt.Lauf.Find(schritt.Nach, neue.GetKid()).Position;
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  if (bisherige->GetAuszuweisendenEinzelPreis(mandant) != neue.GetAuszuweisendenEinzelPreis(mandant) ||
      (bisherige->GetTextBasis().IstHandeingabe() && GetTexte(*bisherige) != GetTexte(neue)))
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_POSITION_ERSETZT",
                                        {Y_LumoHelper::GetPosTabEntryIdentification(bisherige, true)});
}

Y_PosUebData Y_TransferUebernahmeManager::Unite(const Schritt& schritt, IPositionEntry& neue) {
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
