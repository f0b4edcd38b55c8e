/*
 * Decides which net amounts are discounted alike, and lists the fields of an entry once for the
 * archive and once, by name, for exchange.
 */
#include "lumo/totals/YSummenBasisListEntry.h"

bool Y_SummenBasisListEntry::IsGleichRabattiert(const Y_SummenBasisListEntry& other) const {
  return KdRabFaehig == other.KdRabFaehig && SkontoFaehig == other.SkontoFaehig &&
         IdRabattTraeger == other.IdRabattTraeger && YGleichesVorzeichen(NettoSumme, other.NettoSumme);
}

void Y_SummenBasisListEntry::ArchiveFields(Y_Fields& f) {
  f.Version(ClassName(), 3);
  f({}, KdRabFaehig);
  f({}, SkontoFaehig);
  f({}, NettoSumme);
  f({}, IdMwst);
  f({}, IdMwst2, 3);
  f({}, IdRabattTraeger, 2);
}

void Y_SummenBasisListEntry::ItemFields(Y_Fields& f) {
  f(L"nettosumme", NettoSumme);
  f(L"kdrabfaehig", KdRabFaehig);
  f(L"skontofaehig", SkontoFaehig);
  f(L"id_mwst", IdMwst);
  f(L"id_mwst2", IdMwst2);
  f(L"id_rabatttraeger", IdRabattTraeger);
}

Y_ARCHIVE_OF_FIELDS(Y_SummenBasisListEntry, ArchiveFields)
Y_EXCHANGE_OF_FIELDS(Y_SummenBasisListEntry, ItemFields)
