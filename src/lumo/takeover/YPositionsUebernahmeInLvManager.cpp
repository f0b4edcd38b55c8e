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
  const auto nimmZurueck = [&] {
    if (anderswo.Beleg && !status.IsStkBasiert())  // of a quantity, all that nobody else has is open again
      return status.CreateStateForSrcAfterUebergabe(anderswo.Menge, false, anderswo.Beleg->GetKid(),
                                                    anderswo.Beleg->GetBelegArt(), NoError());
    // Fewer windows than it asks for can have answered it. With the last of them, all of it is open, too.
    const double menge = letzte && !anderswo.Beleg
                             ? status.GetUebergebeneMenge()
                             : YGetMengeJeStueck(*position.Position, *entry) * schritt.Auftrag.Stuecke.Anzahl();
    return status.CreateStateForDestAfterReUebernahme(menge, NoError());
  };
  auto zurueck = nimmZurueck();

  // What was added here by hand answers the entry no longer. Else its next answer would join it, at its price.
  if (rest->GetStueckZahl() > 0 && !rest->IsAusVorgBelegUebernommen()) position.Position->ResetLvPosInfo();
  schritt.Lauf.Leave(position, std::move(rest));
  return schritt.Auftrag.Stuecke.IsEmpty() || entry->SetState(std::move(zurueck));  // or it was only discarded
}
