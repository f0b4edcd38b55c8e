/*
 * Adds up rows of the same earlier down payment and carries its id through storage and exchange,
 * beside the second VAT key.
 */
#include "lumo/deductions/YVorgAbzTeilSummenEntry.h"

// Gross amounts are added, not made anew, and keys and rates stay, so the rows should pass Matches
// first.
void Y_VorgAbzTeilSummenEntry::Merge(const Y_VorgAbzTeilSummenEntry& other) {
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    Y_AbzBetraege summe = GetBetraege(ansicht);
    SetBetraege(ansicht, summe += other.GetBetraege(ansicht));
  }
}

void Y_VorgAbzTeilSummenEntry::OwnFields(Y_Fields& f, Y_Archive&) {
  OwnVersion(f, 6);
  f({}, m_BelegId);
  Mwst2Fields(f);
}

bool Y_VorgAbzTeilSummenEntry::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  return Y_AbzTeilSumme::BaseDataToExchangeItem(item, info) && item.AddItem(L"belegid", m_BelegId);
}

bool Y_VorgAbzTeilSummenEntry::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item,
                                                        Y_ExchangeContainerInfo* info) {
  Y_Fields f = Y_Fields::FromItem(&item);
  f(L"belegid", m_BelegId);
  return Y_AbzTeilSumme::BaseDataFromExchangeItem(item, info);
}
