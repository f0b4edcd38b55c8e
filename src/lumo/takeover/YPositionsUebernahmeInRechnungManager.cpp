/*
 * Forward, the kind of source decides between copying and billing; backward, the shared hand-back
 * does all the work.
 */
#include "lumo/takeover/YPositionsUebernahmeInRechnungManager.h"

#include "platform/core/YErrorHandler.h"

bool Y_PositionsUebernahmeInRechnungManager::Uebernehme(const Schritt& schritt) {
  if (schritt.Von.IsVertrag()) return Copy(schritt);  // it is billed again and again
  if (!schritt.Von.IsAuftrag() && !schritt.Von.IsLieferschein())
    return YReportError(L"ERR_POSITIONSUEBERNAHME_RECHNUNG");
  // Without PosUebernahme the invoice gets a copy, and no pieces are moved.
  return schritt.Auftrag.PosUebernahme ? Bill(schritt, Y_Uebergabe::Rechnung) : Copy(schritt);
}

bool Y_PositionsUebernahmeInRechnungManager::ReUebernehme(const Schritt& schritt) {
  return bool(TakeBack(schritt, Y_Rueckgabe::Rechnung, Y_Ruecknahme::Gutschrift));
}
