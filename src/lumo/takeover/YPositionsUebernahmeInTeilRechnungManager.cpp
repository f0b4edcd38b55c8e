/*
 * The kind of source picks the route: a down payment only changes its own state, an earlier
 * partial invoice passes on what it billed, and orders and delivery notes are billed. Taking back
 * accepts only a partial or a final invoice as successor and refuses others before the shared
 * hand-back starts.
 */
#include "lumo/takeover/YPositionsUebernahmeInTeilRechnungManager.h"

#include "lumo/documents/YAbschlagsZahlung.h"
#include "platform/core/YErrorHandler.h"

bool Y_PositionsUebernahmeInTeilRechnungManager::Uebernehme(const Schritt& schritt) {
  constexpr Y_Uebergabe an = Y_Uebergabe::TeilRechnung;
  IBeleg& quelle = schritt.Von;
  if (Y_AbschlagsZahlung* abschlag = quelle.GetAbschlagsZahlung()) return abschlag->SetStateAfterUebernahme();
  if (quelle.IsTeilRechnung()) return schritt.Auftrag.PosUebernahme ? TakeAbgerechnetes(schritt, an) : Copy(schritt);
  if (!quelle.IsAuftrag() && !quelle.IsHauptAuftrag() && !quelle.IsLieferschein())
    return YReportError(L"ERR_POSITIONSUEBERNAHME_TEILRECHNUNG");
  // Unlike an earlier partial invoice, these sources are copied only when IsOhneStuecke says so,
  // whatever PosUebernahme holds.
  return IsOhneStuecke(schritt) ? Copy(schritt) : Bill(schritt, an);
}

bool Y_PositionsUebernahmeInTeilRechnungManager::ReUebernehme(const Schritt& schritt) {
  if (!schritt.Von.IsTeilRechnung() && !schritt.Von.IsSchlussRechnung())
    return YReportError(L"ERR_LUMO_POSITIONSRUECKUEBERNAHME_TEILRECHNUNG");
  // The later invoices name only lines with pieces to give back: a request without any is the caller's mistake.
  return !schritt.Auftrag.Stuecke.IsEmpty() && TakeBack(schritt, Y_Rueckgabe::TeilRechnung, Y_Ruecknahme::Rechnung);
}
