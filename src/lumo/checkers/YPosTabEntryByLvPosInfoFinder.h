#pragma once
#include <unordered_map>

#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/subentries/YPosTabEntryListe.h"
#include "platform/trade/YVisitor.h"

// Collects the entries that were taken over from positions of a bill of quantities.
class Y_PosTabEntryByLvPosInfoFinder : public Y_Visitor, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabEntryByLvPosInfoFinder)
  using Index = std::unordered_map<Y_ID, Y_PosTabEntryListe>;  // by position of the bill
  static Index FindAll(const Y_PosTab* posTab);
  bool DoWork(const Y_PosTab* posTab, const Y_ID& lvPos);  // for one position
  const Y_PosTabEntryListe& GetFound() { return m_index[m_lvPos]; }

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  Y_ID m_lvPos;
  Index m_index;
};
