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

void Y_SummenBasisListEntry::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  Y_Fields f = Y_Fields::ToArchive(archive);
  const_cast<Y_SummenBasisListEntry*>(this)->ArchiveFields(f);
}

void Y_SummenBasisListEntry::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  Y_Fields f = Y_Fields::FromArchive(archive);
  ArchiveFields(f);
}

bool Y_SummenBasisListEntry::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_Fields f = Y_Fields::ToItem(item, info);
  const_cast<Y_SummenBasisListEntry*>(this)->ItemFields(f);
  return !f.HasFailed();
}

bool Y_SummenBasisListEntry::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  Y_Fields f = Y_Fields::FromItem(item, info);
  ItemFields(f);
  return !f.HasFailed();
}
