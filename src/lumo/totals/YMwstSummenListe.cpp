/*
 * Names the three fields of an entry, whatever the version.
 */
#include "lumo/totals/YMwstSummenListe.h"

void Y_MwstSummenListEntry::Fields(Y_Fields& f, int) {
  f(L"nettosumme", NettoSumme);
  f(L"mwstSumme", MwstSumme);
  f(L"mwstprz", MwstPrz);
}
