/*
 * Searches a loose list of entries by printed number and writes such a list into an exchange
 * sequence.
 */
#include "lumo/boq/YLvTabEntryListe.h"

#include "lumo/postab/YPosNummer.h"
#include "platform/core/YRowFactory.h"

ILvTabEntry* Y_LvTabEntryListe::pFindByLvNbr(const Y_LStringW& nummer, Y_ListPos& pos) const {
  // The comparison gives 0 for equal texts, hence the search for 0.
  return pFind([&](const ILvTabEntry& entry) { return entry.GetLvNbr().ToString().CompareNoCase(nummer); }, 0, pos);
}
ILvTabEntry* Y_LvTabEntryListe::pFindByLvNbr(const Y_LStringW& nummer) const {
  Y_ListPos pos;
  return pFindByLvNbr(nummer, pos);
}

// An item that is no sequence gives false, and nothing is written.
bool Y_LvTabEntryListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemSequence* const liste = YItemSequence(item);
  return liste && YListToItem(*this, *liste, info);
}
