/*
 * Adds the id of the order to the stored and exchanged data of a part sum. When reading an item,
 * the result is that of the base class alone.
 */
#include "lumo/deductions/YAftTeilSummenEntry.h"

void Y_AftTeilSummenEntry::OwnFields(Y_Fields& f, Y_Archive&) {
  OwnVersion(f, 5);
  f({}, m_BelegId);
}

bool Y_AftTeilSummenEntry::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  item.AddItem(L"belegid", m_BelegId);
  return Y_AbzTabEntry::BaseDataToExchangeItem(item, info);
}

bool Y_AftTeilSummenEntry::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  Y_Fields f = Y_Fields::FromItem(&item);
  f(L"belegid", m_BelegId);
  return Y_AbzTabEntry::BaseDataFromExchangeItem(item, info);
}
