#include "lumo/checkers/YBelegWithoutSichEinbSettingsChecker.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/totalstable/YSumTab.h"

bool Y_BelegWithoutSichEinbSettingsChecker::VisitBeleg(IBeleg& beleg) {
  if (!beleg.IsAbschlagsZahlung()) return true;
  Y_SumTab* const sumTab = beleg.GetSummenDaten();
  if (Y_ListPos pos; sumTab->FindSicherheitsEinbEntry(pos)) sumTab->RemoveEntry(pos);
  beleg.AktualisiereAlles();  // also its table, which ends with what is payable
  return true;
}
