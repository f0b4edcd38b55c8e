/*
 * Stores and exchanges an accounting entry: both methods take the base class's fields first and
 * then add the two ids.
 */
#include "lumo/totals/YFibuSummenListe.h"

void Y_FibuSummenListEntry::ArchiveFields(Y_Fields& f) {
  Y_SummenBasisListEntry::ArchiveFields(f);
  f.Version(StaticClassName(), 1);
  f({}, IdErloesKonto);
  f({}, IdKostenStelle);
}

void Y_FibuSummenListEntry::ItemFields(Y_Fields& f) {
  Y_SummenBasisListEntry::ItemFields(f);
  f(L"id_erloeskonto", IdErloesKonto);
  f(L"id_fibukostenstelle", IdKostenStelle);
}
