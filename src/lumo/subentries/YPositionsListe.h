#pragma once
#include "lumo/entries/IPositionEntry.h"
#include "lumo/subentries/YEntryListe.h"

// Positions that are selected, or are to be taken over or billed.
class Y_PositionsListe : public Y_EntryListe<IPositionEntry> {
 public:
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const;  // adds "positionsliste"
};
