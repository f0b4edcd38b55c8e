/*
 * Places a partial invoice in its chain, finds the invoices that follow it, and counts its pieces
 * before its takeover status is determined.
 */
#include "lumo/documents/YTeilRechnung.h"

#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YNachfolger.h"

bool Y_TeilRechnung::GetUebNachfolgerBelegeIds(Y_Kid_Set& belege) const {
  // YIsKettenRechnung is the filter: a successor that it turns down is not reported.
  return SearchNachfolger(belege, YIsKettenRechnung);
}

bool Y_TeilRechnung::DoAfterInsert() {
  const bool alle = Y_Beleg::DoAfterInsert();
  m_zweiteReferenzId = GetRefHauptAuftragId();
  // The link is attempted even if the base step failed, but the result is then false.
  return FolgeAuf(Y_VorgangManager::ErmittleVorgaengerBelegFuerTeilRechnung(GetVorgang(), this)) && alle;
}

bool Y_TeilRechnung::AktualisiereStatusDaten() {
  using enum Y_StatusCounts::AT_Count;
  static constexpr int zaehler[] = {Uebergebene,           Verworfene,   AusVorgaengerUebernommene,
                                    AusVorgaengerKopierte, Uebergebbare, Verwerfbare,
                                    ReUebernehmbare};
  // Emptied first, or ids from an earlier run would stay beside the new ones.
  m_vorgaengerIds.RemoveAll();
  AddVorgaengerId(m_vorgaengerId);
  CollectVorgaengerIds(Umfang::Gezaehlte);
  if (!CountStuecke(zaehler)) return false;
  DetermineUebernahmeStatus();
  return true;
}
