#include "lumo/takeover/YPositionsUebernahmeInGutschriftManager.h"

#include "platform/core/YErrorHandler.h"

bool Y_PositionsUebernahmeInGutschriftManager::Uebernehme(const Schritt& schritt) {
  if (!schritt.Von.IsRechnung() && !schritt.Von.IsSchlussRechnung())
    return YReportError(L"ERR_POSITIONSUEBERNAHME_GUTSCHRIFT");
  return UebernehmeStuecke(schritt, Y_Uebergabe::Gutschrift);
}

bool Y_PositionsUebernahmeInGutschriftManager::ReUebernehme(const Schritt&) {
  return YReportError(L"ERR_LUMO_POSITIONSRUECKUEBERNAHME_GUTSCHRIFT");
}
