#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/core/XDataType.h"
#include "platform/core/YError.h"

// Prices an entry and its children for buying. With a supplier, the children that come from another one are dropped.
// What leaves a purchase order for a sale is priced for selling again.
class Y_BestellungsPosTabEntrySettingsChecker : public Y_AnyEntryVisitor {
  Y_CLASS(Y_BestellungsPosTabEntrySettingsChecker)
  // The entry comes from a sale. What was sold at its purchase price has that basis already, perhaps with a price that
  // was changed for the customer, and is priced anew. Otherwise a changed price is the supplier's, and stays.
  Y_FIELD(bool, AusVerkauf)
  // Before a module tells the data of an entry once more. What a purchase order has bought already keeps what the clerk
  // has typed: the supplier's price and discount, and that it is hidden.
  void KeepGetipptes(const IPosTabEntry& entry);
  bool DoWork(IPosTabEntry* entry, const X_Id& datengeber = {});
  // A copy is priced for its document. False: see GetError.
  bool DoWorkForCopy(IPosTabEntry& kopie, const IPosTabEntry& quelle);
  Y_Error& GetError() { return m_error; }

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool DoesDatengeberMatch(const IPosTabEntry& entry) const;
  void DropForeignChildren(IPosTabEntry& entry) const;
  Y_Error m_error;
  X_Id m_datengeber;
  const IPosTabEntry* m_gekaufter = nullptr;
  bool m_warVerborgen = false;
  bool m_verkauf = false;
};
