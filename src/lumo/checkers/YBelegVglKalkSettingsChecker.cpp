#include "lumo/checkers/YBelegVglKalkSettingsChecker.h"

#include "lumo/checkers/YPosTabVglKalkSettingsChecker.h"
#include "lumo/documents/IBeleg.h"

bool Y_BelegVglKalkSettingsChecker::VisitBeleg(IBeleg& beleg) {
  // Bills of quantities and down payments have no positions; the others are neither compared nor exported.
  if (beleg.IsAbschlagsZahlung() || beleg.IsBuergschaftsRechnung() || beleg.IsLeistungsVerzeichnis() ||
      beleg.IsLvAbrechnung() || beleg.IsTransferBeleg())
    return true;
  Y_PosTabVglKalkSettingsChecker positionen;
  if (!positionen.DoWork(beleg.GetPositionsDaten())) return YFail(GetError(), positionen.GetError());
  beleg.AktualisiereAlles();  // it reports what fails; the copy can be compared all the same
  return true;
}
