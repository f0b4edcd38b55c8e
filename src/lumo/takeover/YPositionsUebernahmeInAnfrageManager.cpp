#include "lumo/takeover/YPositionsUebernahmeInAnfrageManager.h"

#include "lumo/entries/IPositionEntry.h"
#include "platform/core/YErrorHandler.h"

bool Y_PositionsUebernahmeInAnfrageManager::Uebernehme(const Schritt& schritt) {
  if (!schritt.Von.IsAngebot()) return YReportError(L"ERR_POSITIONSUEBERNAHME_ANFRAGE");
  return Send(schritt, CreateKopie(schritt));
}

bool Y_PositionsUebernahmeInAnfrageManager::ReUebernehme(const Schritt&) {
  return YReportError(L"ERR_LUMO_POSITIONSRUECKUEBERNAHME_ANFRAGE");
}
