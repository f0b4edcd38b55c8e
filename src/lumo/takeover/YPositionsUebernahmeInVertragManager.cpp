/*
 * Pieces that were already handed over are refused before the shared step runs, so such a request
 * changes nothing.
 */
#include "lumo/takeover/YPositionsUebernahmeInVertragManager.h"

#include "platform/core/YErrorHandler.h"

bool Y_PositionsUebernahmeInVertragManager::Uebernehme(const Schritt& schritt) {
  return HasNurFreie(schritt, &Y_StueckStatus::IsUebergeben) && UebernehmeStuecke(schritt, Y_Uebergabe::Vertrag);
}

bool Y_PositionsUebernahmeInVertragManager::ReUebernehme(const Schritt&) {
  return YReportError(L"ERR_LUMO_POSITIONSRUECKUEBERNAHME_VERTRAG");
}
