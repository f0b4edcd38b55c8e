#include "lumo/takeover/YPositionsUebernahmeInLvManager.h"

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/boq/YLvPositionsStatusManager.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/takeover/YLvAnteile.h"
#include "platform/core/YDouble.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YMenge.h"

bool Y_PositionsUebernahmeInLvManager::Uebernehme(const Schritt&) {
  return YReportError(L"ERR_LUMO_POSITIONSUEBERNAHME_LV");
}

// One piece has the whole 10 m, or all handles of some windows. Others are counted.
static bool StandsForMenge(const IPositionEntry& position) {
  return !position.IsKonstruktionsEntry() && !position.IsKonstruktionsVarEntry() &&
         !AreDoublesEqual(1, position.GetMenge().GetValue());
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
  Y_PosUebData auftrag = schritt.Auftrag;
  auftrag.Komplett |= StandsForMenge(*position.Position) && !rest->IsAusVorgBelegUebernommen();  // the last of them
  const Y_LvPositionsStatus& status = *entry->GetPosState();
  const bool ganzeMenge = auftrag.Komplett && !status.IsStkBasiert();
  const Y_LvAnteil anderswo = ganzeMenge ? YFindBleibende(schritt.Lauf, *entry, *position.Position) : Y_LvAnteil();
  const auto nimmZurueck = [&] {
    if (anderswo.Beleg)
      return status.CreateStateForSrcAfterUebergabe(anderswo.Menge, false, anderswo.Beleg->GetKid(),
                                                    anderswo.Beleg->GetBelegArt(), NoError());
    if (!status.IsStkBasiert() || !StandsForMenge(*position.Position))
      return LvManager::CreateStateForDestAfterReUebernahmeAusBeleg(entry, auftrag);
    // It was there before the others, which came by the piece.
    const int jeStueck = Y_LvPositionsStatus::AlsStuecke(YGetMengeJeStueck(*position.Position, *entry));
    return status.CreateStateForDestAfterReUebernahme(jeStueck * auftrag.Stuecke.Anzahl(), NoError());
  };
  auto zurueck = nimmZurueck();
  if (!zurueck) return false;
  // Fewer windows than it asks for can have answered it. With the last of them, all of it is open again.
  if (status.IsStkBasiert() && !zurueck->IsLeer() && !rest->IsAusVorgBelegUebernommen() &&
      !YHasWeitereAntwort(schritt.Lauf, *entry, *position.Position))
    zurueck = status.CreateStateForDestAfterReUebernahme(status.GetUebergebeneMenge(), NoError());

  // What was added here by hand answers the entry no longer. Else its next answer would join it, at its price.
  if (rest->GetStueckZahl() > 0 && !rest->IsAusVorgBelegUebernommen()) position.Position->ResetLvPosInfo();
  schritt.Lauf.Leave(position, std::move(rest));
  // What is only discarded does not come back, nor does a whole quantity that a later quote has by now.
  const bool beiAnderem = ganzeMenge && !anderswo.Beleg && !status.GetNachfolgerBelegId().IsNull() &&
                          status.GetNachfolgerBelegId() != schritt.Von.GetKid();
  return schritt.Auftrag.Stuecke.IsEmpty() || beiAnderem || entry->SetState(std::move(zurueck));
}
