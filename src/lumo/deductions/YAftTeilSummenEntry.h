#pragma once
#include "lumo/deductions/YAbzTabEntry.h"

// The part of an order's value that falls on one VAT key.
class Y_AftTeilSummenEntry final : public Y_AbzTabEntry {
  Y_ABZ_ZEILE(AftTeilSummenEntry)
  using Y_AbzTabEntry::Y_AbzTabEntry;
  Y_FIELD(Y_ID, BelegId)  // of the order

 private:
  void OwnFields(Y_Fields& f, Y_Archive& archive) override;
  bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) override;
};
