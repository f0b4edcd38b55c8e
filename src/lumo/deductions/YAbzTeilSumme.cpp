#include "lumo/deductions/YAbzTeilSumme.h"

bool Y_AbzTeilSumme::IsTaxedAs(const Y_AbzTeilSumme& other) const {
  return IsDoppel() == other.IsDoppel() && GetMwstId() == other.GetMwstId() && GetMwstPrz() == other.GetMwstPrz() &&
         m_Mwst2Id == other.m_Mwst2Id && m_Mwst2Prz == other.m_Mwst2Prz;
}

void Y_AbzTeilSumme::TakeTaxAndAmountsFrom(const Y_AbzTeilSumme& other) {
  SetDoppel(other.IsDoppel());
  SetMwstId(other.GetMwstId());
  SetMwstPrz(other.GetMwstPrz());
  m_Mwst2Id = other.m_Mwst2Id;
  m_Mwst2Prz = other.m_Mwst2Prz;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) SetBetraege(ansicht, other.GetBetraege(ansicht));
}

void Y_AbzTeilSumme::Mwst2Fields(Y_Fields& f) {
  f({}, m_Mwst2Id, 6);
  f({}, m_Mwst2Prz, 6);
}

bool Y_AbzTeilSumme::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  if (!Y_AbzTabEntry::BaseDataToExchangeItem(item, info)) return false;
  item.AddVersionEntry(2, LowerClassName());
  item.AddItem(L"mwst2key", GetMwstKurzBez(m_Mwst2Id));
  item.AddItem(L"mwst2keyid", m_Mwst2Id);
  item.AddItem(L"mwst2prz", m_Mwst2Prz.GetValue());
  return true;
}

bool Y_AbzTeilSumme::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  if (!Y_AbzTabEntry::BaseDataFromExchangeItem(item, info) || item.CheckVersionRange(LowerClassName(), 1, 2) < 1)
    return false;
  const Y_ExchangeValue* prozent = item.GetItemValue(L"mwst2prz");
  if (prozent && !prozent->IsNull()) m_Mwst2Prz = prozent->GetDoubleValue();
  const Y_ExchangeValue* key = item.GetItemValue(L"mwst2key");
  return !key || key->IsNull() || FindMwstKey(key->GetStringValue(), m_Mwst2Id);
}
