/*
 * Writes the position type and the follow-up accessories into an exchange item, and reads the
 * accessories back from it.
 */
#include "lumo/subentries/YSubPositionEntry.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"

bool Y_SubPositionEntry::EbenenDatenToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  const bool ok = PosArtToItem(item, info);
  // The list stands before ok, so it is written even if the type failed.
  return YAddList(item, L"folgezubehoerliste", m_folgeZubehoere, info) && ok;
}

bool Y_SubPositionEntry::EbenenDatenFromItem(const Y_ExchangeItemClass& item, int, Y_ExchangeContainerInfo* info) {
  const Y_ExchangeItemSequence* const liste = YRequiredSequence(item, L"folgezubehoerliste");
  if (!liste) return false;
  // Comes after the check, so an item without the list leaves the present children alone.
  RemoveAllFolgeZubehoere();
  return m_folgeZubehoere.FromExchangeItem(*liste, this, info);
}
