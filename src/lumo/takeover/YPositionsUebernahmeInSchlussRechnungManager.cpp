#include "lumo/takeover/YPositionsUebernahmeInSchlussRechnungManager.h"

#include "lumo/deductions/IAbzTabEntry.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/status/YNachfolger.h"
#include "platform/core/YErrorHandler.h"

bool Y_PositionsUebernahmeInSchlussRechnungManager::Uebernehme(const Schritt& schritt) {
  constexpr Y_Uebergabe an = Y_Uebergabe::SchlussRechnung;
  IBeleg& quelle = schritt.Von;
  if (Y_AbschlagsZahlung* abschlag = quelle.GetAbschlagsZahlung())
    return abschlag->ShowsPositionen() ? TakeAbzPos(schritt) : abschlag->SetStateAfterUebernahme();
  if (!quelle.IsAuftrag() && !quelle.IsHauptAuftrag() && !quelle.IsLieferschein() && !quelle.IsTeilRechnung())
    return YReportError(L"ERR_POSITIONSUEBERNAHME_SCHLUSSRECHNUNG");
  if (IsNurKopie(schritt)) return Copy(schritt);
  return quelle.IsTeilRechnung() ? TakeAbgerechnetes(schritt, an) : Bill(schritt, an);
}

bool Y_PositionsUebernahmeInSchlussRechnungManager::ReUebernehme(const Schritt& schritt) {
  return bool(TakeBack(schritt, Y_Rueckgabe::SchlussRechnung, Y_Ruecknahme::Gutschrift));
}

// Pieces that another document must hear of are followed, whatever the request says.
bool Y_PositionsUebernahmeInSchlussRechnungManager::IsNurKopie(const Schritt& schritt) const {
  if (schritt.Auftrag.PosUebernahme) return false;
  if (IsOhneStuecke(schritt) || schritt.Von.IsTeilRechnung()) return true;
  if (schritt.Von.IsAuftrag()) return !YIsUeberHauptAuftragBerechnet(schritt.Von);
  const IPositionEntry* position = schritt.Lauf.Find(schritt.Von, schritt.Auftrag.PosId).Position;
  return schritt.Von.IsLieferschein() && position && !YIsBestellt(*position);
}

// The row gives its pieces up; what arrives is the position that it has billed.
bool Y_PositionsUebernahmeInSchlussRechnungManager::TakeAbzPos(const Schritt& schritt) {
  const Y_StatusZeile zeile = FindAngefragte(schritt);
  if (!zeile) return false;
  if (!zeile.Abzug->IsAbzPosEntry()) return true;  // a sum, which the final invoice makes itself
  const Y_StatusZeile position = FindVorgaengerZeile(schritt.Lauf, zeile);
  Y_PosUebData einzeln = schritt.Auftrag;
  einzeln.Komplett = false;  // a summed position arrives as an article, with the quantity that was billed
  Y_StueckWeg weg(einzeln);
  return position && weg.Give(zeile, Y_Uebergabe::SchlussRechnung) &&
         Take({schritt.Lauf, schritt.Von, schritt.Nach, einzeln}, weg,
              {Y_Uebergabe::SchlussRechnung, position.AlsHerkunft(), position, true});
}
