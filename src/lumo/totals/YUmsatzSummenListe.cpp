/*
 * Adds the turnover carrier to the archived and the listed fields, after those of the base entry.
 */
#include "lumo/totals/YUmsatzSummenListe.h"

void Y_UmsatzSummenListEntry::ArchiveFields(Y_Fields& f) {
  Y_SummenBasisListEntry::ArchiveFields(f);
  f.Version(ClassName(), 2);
  f({}, IdUmsatzTraeger);
}

void Y_UmsatzSummenListEntry::ItemFields(Y_Fields& f) {
  Y_SummenBasisListEntry::ItemFields(f);
  f(L"id_umsatztraeger", IdUmsatzTraeger);
}
