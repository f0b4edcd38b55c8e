#include "lumo/takeover/YPositionsUebernahmeInLvManager.h"

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/boq/YLvPositionsStatusManager.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/takeover/YLvAnteile.h"
#include "platform/core/YErrorHandler.h"

bool Y_PositionsUebernahmeInLvManager::Uebernehme(const Schritt&) {
  return YReportError(L"ERR_LUMO_POSITIONSUEBERNAHME_LV");
}

bool Y_PositionsUebernahmeInLvManager::ReUebernehme(const Schritt& schritt) {
  using LvManager = Y_LvPositionsStatusManager;
  if (!schritt.Von.IsAngebot() && !schritt.Von.IsHauptAuftrag()) return YReportError(L"ERR_LUMO_RUECKUEBERNAHME_LV");
  const Y_LeistungsVerzeichnis* lv = schritt.Nach.GetLeistungsVerzeichnis();
  Y_LvTab* lvTab = lv ? lv->GetLeistungsVerzeichnisDaten() : nullptr;
  const Y_StatusZeile position = lvTab ? FindAngefragte(schritt) : Y_StatusZeile();
  if (!position || !LvManager::IsReUebergebbarInLv(position.GetStatus(), schritt.Auftrag)) return false;
  auto rest = LvManager::CreateStateForSrcAfterReUebergabeInLv(position.GetStatus(), schritt.Auftrag);
  if (!rest) return false;

  ILvTabEntry* entry = lvTab->pFindKey(position.GetHerkunft().PosId);
  if (!entry) return YReportError(L"ERR_LUMO_VORGAENGERPOSITION_GELOESCHT");
  const Y_LvPositionsStatus& status = *entry->GetPosState();
  const bool letzte = !rest->IsAusVorgBelegUebernommen();
  const Y_LvAnteil anderswo = letzte ? YFindAnderswo(schritt.Lauf, *entry, *position.Position) : Y_LvAnteil();
  // With the last piece of a line, all that nobody else has is open: it can have had fewer windows than were asked for.
  const double menge = letzte ? status.GetUebergebeneMenge() - anderswo.Menge
                              : YGetMengeJeStueck(*position.Position, *entry) * schritt.Auftrag.Stuecke.Anzahl();
  auto zurueck = status.CreateStateForDestAfterReUebernahme(menge, NoError());
  if (anderswo.Beleg) {
    zurueck->SetNachfolgerBelegId(anderswo.Beleg->GetKid());
    zurueck->SetNachfolgerBelegArt(anderswo.Beleg->GetBelegArt());
  }

  // What was added here by hand answers the entry no longer. Else its next answer would join it, at its price.
  if (rest->GetStueckZahl() > 0 && !rest->IsAusVorgBelegUebernommen()) position.Position->ResetLvPosInfo();
  schritt.Lauf.Leave(position, std::move(rest));
  return schritt.Auftrag.Stuecke.IsEmpty() || entry->SetState(std::move(zurueck));  // or it was only discarded
}
