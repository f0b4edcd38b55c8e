/*
 * Puts a final invoice into its chain after insertion, counts its pieces to get the credit status,
 * and gathers the requests that separate it from its predecessor.
 */
#include "lumo/documents/YSchlussRechnung.h"

#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YBelegStatusManager.h"

bool Y_SchlussRechnung::DoAfterInsert() {
  const bool alle = Y_Beleg::DoAfterInsert();
  // FolgeAuf stands left of alle, so it runs even when the base step has failed; true needs both.
  return FolgeAuf(Y_VorgangManager::ErmittleVorgaengerBelegFuerSchlussRechnung(GetVorgang(), this)) && alle;
}

bool Y_SchlussRechnung::AktualisiereStatusDaten() {
  using enum Y_StatusCounts::AT_Count;
  static constexpr int zaehler[] = {Gutgeschriebene, AusVorgaengerUebernommene, AusVorgaengerKopierte, ReUebernehmbare,
                                    Gutschreibbare};
  m_vorgaengerIds.RemoveAll();
  AddVorgaengerId(m_vorgaengerId);
  CollectVorgaengerIds(Umfang::Alle);
  // If counting fails, the credit status keeps its old value, though the predecessor ids are
  // already new.
  if (!CountStuecke(zaehler, Umfang::Alle)) return false;
  m_gutschriftsStatus = Y_BelegStatusManager::GetGutschriftsStatus(m_stkZahl, m_zaehler);
  return true;
}

bool Y_SchlussRechnung::TrenneAllePositionenVomVorgaenger(IBeleg* vorgaenger, Y_BelegListe& geaendert, bool, bool) {
  if (!vorgaenger) return false;
  Y_PosUebDatenListe auftraege;
  for (const IPositionEntry* position : *GetPositionsDaten())
    if (position->SupportsPosUebernahme() &&
        !AddVonVorgaenger(*position, *vorgaenger, &Y_PositionsStatus::GetVorgaengerStkFrom, auftraege))
      return false;
  // One position whose request cannot be built ends the method before this call, so nothing is
  // separated in part.
  return TrennePositionenVomVorgaenger(vorgaenger, geaendert, auftraege);
}
