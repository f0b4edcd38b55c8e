#include "lumo/takeover/YPositionsUebernahmeInAustauschBelegManager.h"

#include "lumo/entries/IPositionEntry.h"
#include "platform/core/YErrorHandler.h"

bool Y_PositionsUebernahmeInAustauschBelegManager::Uebernehme(const Schritt& schritt) {
  if (!schritt.Von.IsAngebot() && !schritt.Von.IsAuftrag() && !schritt.Von.IsBetriebsAuftrag())
    return YReportError(L"ERR_POSITIONSUEBERNAHME_AUSTAUSCHBELEG");
  return Send(schritt, CreateKopie(schritt));
}

bool Y_PositionsUebernahmeInAustauschBelegManager::ReUebernehme(const Schritt&) {
  return YReportError(L"ERR_LUMO_POSITIONSRUECKUEBERNAHME_AUSTAUSCHBELEG");
}
