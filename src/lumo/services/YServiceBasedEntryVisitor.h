#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/trade/YVisitor.h"

// While the host edits an entry whose data the technique module keeps, two versions of them may exist there. The dirty
// flag marks data that the stored document names too; saving or rejecting deletes the version that nobody needs.
class Y_ServiceBasedEntryVisitor : public Y_Visitor, public Y_AnyEntryVisitor {
  Y_CLASS(Y_ServiceBasedEntryVisitor)
  bool SetDirty(Y_PosTab* posTab);
  bool SetDirty(IPosTabEntry* entry) { return Run(Set, entry); }
  bool ResetDirty(IPosTabEntry* entry) { return Run(Reset, entry); }
  // The reference is the entry as it was before the edit. What the module refuses to delete stands in GetError.
  bool SaveChanges(IPosTabEntry* entry, IPosTabEntry* reference);
  bool RejectChanges(IPosTabEntry* entry, IPosTabEntry* reference);

 private:
  enum AT_Mode { Set = 1, Reset = 2, Save = 3, Reject = 4 };
  bool Run(AT_Mode mode, IPosTabEntry* entry);
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  template <class Entry>
  bool Settle(Entry& entry, Entry* reference);
  IPosTabEntry* m_reference = nullptr;
};
