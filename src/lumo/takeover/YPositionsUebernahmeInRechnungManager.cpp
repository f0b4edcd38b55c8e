#include "lumo/takeover/YPositionsUebernahmeInRechnungManager.h"

#include "platform/core/YErrorHandler.h"

bool Y_PositionsUebernahmeInRechnungManager::Uebernehme(const Schritt& schritt) {
  if (schritt.Von.IsVertrag()) return Kopiere(schritt);  // it is billed again and again
  if (!schritt.Von.IsAuftrag() && !schritt.Von.IsLieferschein())
    return YReportError(L"ERR_POSITIONSUEBERNAHME_RECHNUNG");
  return schritt.Auftrag.PosUebernahme ? RechneAb(schritt, Y_Uebergabe::Rechnung) : Kopiere(schritt);
}

bool Y_PositionsUebernahmeInRechnungManager::ReUebernehme(const Schritt& schritt) {
  return bool(NimmZurueck(schritt, Y_Rueckgabe::Rechnung, Y_Ruecknahme::Gutschrift));
}
