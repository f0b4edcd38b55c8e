#pragma once
#include "lumo/deductions/YAbzTabEntry.h"
#include "lumo/totals/YNettoSummenListe.h"

// An amount that is billed on account, now or earlier. A double one is taxed by its second VAT key, too.
class Y_AbzTeilSumme : public Y_AbzTabEntry {
 public:
  using Y_AbzTabEntry::Y_AbzTabEntry;
  // NOLINTBEGIN(bugprone-virtual-near-miss): the second key stands beside the first
  Y_FIELD(Y_ID, Mwst2Id)
  Y_FIELD(Y_Prozent, Mwst2Prz)
  // NOLINTEND(bugprone-virtual-near-miss)
  Y_NettoSummenListe GetNettoSummen(Y_LumoAnsicht ansicht) const;
  Y_NettoSummenListe GetDienstleistungsNettoSummen(Y_LumoAnsicht ansicht) const;
  bool IsTaxedAs(const Y_AbzTeilSumme& other) const;
  void TakeTaxAndAmountsFrom(const Y_AbzTeilSumme& other);
  void ReplaceMwstKeys();  // those that the company has replaced since
  // Takes the rates from the settings of its document and makes the gross amounts anew. False: reported, no change.
  bool Besteuere(const Y_ID& mwstKey, bool doppel);

 protected:
  void Mwst2Fields(Y_Fields& f);
  bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) override;

 private:
  // Those that its document knows. Earlier ones may have been billed under another, or before there was a second VAT.
  void ResolveMwstKeys(Y_NettoSummenListEntry& summe) const;
};
