#pragma once
#include <unordered_map>

#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/core/YID.h"
#include "platform/trade/YVisitor.h"

// Gives every entry of a copied table a new id; the references between the entries follow.
class Y_PosTabIdRefAktualisierer : public Y_Visitor, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabIdRefAktualisierer)
  using Y_Visitor::Y_Visitor;

  bool DoWork(Y_PosTab* posTab);
  Y_ID MapKid(const Y_ID& kid);  // the new id; within a run always the same
  bool VisitPosTab(Y_PosTab* posTab) override;

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;

  std::unordered_map<Y_ID, Y_ID> m_kids;
};
