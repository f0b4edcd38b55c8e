#pragma once
#include "lumo/totalstable/ISumTabEntryVisitor.h"

// A visitor that treats most totals lines alike: all its visits arrive at VisitLine. A null line answers false.
class Y_AnySumTabEntryVisitor : public ISumTabEntryVisitor {
 public:
#define Y_VISIT(Kind) bool Visit##Kind(Y_##Kind* line) override;
  Y_SUMTABENTRY_ARTEN(Y_VISIT)
#undef Y_VISIT

 protected:
  virtual bool VisitLine(ISumTabEntry& line) = 0;
};
