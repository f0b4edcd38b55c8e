/*
 * Both directions only call the shared steps of the base class, each with the codes that stand for
 * a delivery note.
 */
#include "lumo/takeover/YPositionsUebernahmeInLieferscheinManager.h"

bool Y_PositionsUebernahmeInLieferscheinManager::Uebernehme(const Schritt& schritt) {
  return UebernehmeStuecke(schritt, Y_Uebergabe::Lieferschein);
}

bool Y_PositionsUebernahmeInLieferscheinManager::ReUebernehme(const Schritt& schritt) {
  return bool(TakeBack(schritt, Y_Rueckgabe::Lieferschein, Y_Ruecknahme::Rechnung));
}
