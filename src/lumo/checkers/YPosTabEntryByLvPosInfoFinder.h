#pragma once
#include "lumo/checkers/YAnyEntryVisitor.h"
#include "lumo/subentries/YPosTabEntryListe.h"
#include "platform/trade/YVisitor.h"

// Collects the entries that were taken over from one position of a bill of quantities.
class Y_PosTabEntryByLvPosInfoFinder : public Y_Visitor, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabEntryByLvPosInfoFinder)
  bool DoWork(const Y_PosTab* posTab, const Y_ID& lvPos);
  const Y_PosTabEntryListe& GetFound() const { return m_found; }

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  Y_ID m_lvPos;
  Y_PosTabEntryListe m_found;
};
