#pragma once
#include "lumo/deductions/YAbzTeilSumme.h"

// What an earlier down payment has billed under one VAT key.
class Y_VorgAbzTeilSummenEntry final : public Y_AbzTeilSumme {
  Y_ABZ_ZEILE(VorgAbzTeilSummenEntry)
  using Y_AbzTeilSumme::Y_AbzTeilSumme;
  Y_FIELD(Y_ID, BelegId)  // of that down payment
  bool Matches(const Y_VorgAbzTeilSummenEntry& other) const { return IsTaxedAs(other) && m_BelegId == other.m_BelegId; }
  void Merge(const Y_VorgAbzTeilSummenEntry& other);  // adds its amounts

 private:
  void OwnFields(Y_Fields& f, Y_Archive& archive) override;
  bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) override;
};
