#pragma once
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/YUnterEntryListe.h"

extern template class Y_UnterEntryListe<IPosExtensionEntry, IPositionEntry>;

// The extensions of a position in the order of their rank: surcharge factors, then attachments.
class Y_PosExtensionListe : public Y_UnterEntryListe<IPosExtensionEntry, IPositionEntry> {
 public:
  int GetCountAnbauten() const;
  int GetCountZuschlagsFaktoren() const;
  // The surcharge factors of an attachment, or of the position itself. They know an attachment by the id of its type:
  // those of one type share the factors of each article number in their order.
  std::vector<Y_ZuschlagFaktorEntry*> GetZuschlaege(const Y_AnbauEntry* anbau) const;
  const Y_AnbauEntry* GetAnbau(const Y_ZuschlagFaktorEntry& zuschlag) const;  // null: it is one on the position
};
