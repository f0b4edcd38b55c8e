#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/trade/YVisitor.h"

// Has every priced entry of a table calculated from its costs; constructions lose their surcharge factors.
class Y_PosTabVglKalkSettingsChecker : public Y_Visitor, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabVglKalkSettingsChecker)
  bool DoWork(Y_PosTab* posTab);

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
};
