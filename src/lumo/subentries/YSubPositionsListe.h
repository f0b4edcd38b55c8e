#pragma once
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/subentries/YEntryListe.h"

// Accessories of any positions that are selected, or are to be summed or deleted.
class Y_SubPositionsListe : public Y_EntryListe<IZubehoerEntry> {
 public:
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const;  // adds "subpositionsliste"
};
