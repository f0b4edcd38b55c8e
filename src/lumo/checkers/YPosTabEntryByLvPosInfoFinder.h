#pragma once
#include <unordered_map>

#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/subentries/YPosTabEntryListe.h"
#include "platform/trade/YVisitor.h"

// Collects the entries that were taken over from one position of a bill of quantities.
class Y_PosTabEntryByLvPosInfoFinder : public Y_Visitor, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabEntryByLvPosInfoFinder)
  bool DoWork(const Y_PosTab* posTab, const Y_ID& lvPos);
  const Y_PosTabEntryListe& GetFound() const { return m_found; }
  using Index = std::unordered_map<Y_ID, Y_PosTabEntryListe>;
  static Index FindAll(const Y_PosTab* posTab);  // the same for all positions of the bill at once

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  Y_ID m_lvPos;
  Y_PosTabEntryListe m_found;
  Index* m_index = nullptr;
};
