#pragma once
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/YUnterEntryListe.h"

extern template class Y_UnterEntryListe<IPosExtensionEntry, IPositionEntry>;

// The extensions of a position in the order of their rank: surcharge factors, then attachments.
class Y_PosExtensionListe : public Y_UnterEntryListe<IPosExtensionEntry, IPositionEntry> {
 public:
  int GetCountAnbauten() const;
  int GetCountZuschlagsFaktoren() const;
};
