#include "lumo/takeover/YPositionsUebernahmeInAnfrageManager.h"

#include "lumo/documents/YOutTransferBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "platform/core/YErrorHandler.h"

bool Y_PositionsUebernahmeInAnfrageManager::Uebernehme(const Schritt& schritt) {
  if (!schritt.Von.IsAngebot()) return YReportError(L"ERR_POSITIONSUEBERNAHME_ANFRAGE");
  Position kopie = CreateKopie(schritt);
  if (kopie) PrepareForLieferant(*kopie, Y_LieferantenBeleg::GetEinzigenDatengeber(&schritt.Nach));
  return Send(schritt, std::move(kopie));
}

bool Y_PositionsUebernahmeInAnfrageManager::ReUebernehme(const Schritt&) {
  return YReportError(L"ERR_LUMO_POSITIONSRUECKUEBERNAHME_ANFRAGE");
}
