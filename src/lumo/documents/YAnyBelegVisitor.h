#pragma once
#include "lumo/process/IVorgangVisitor.h"

// A visitor that treats most kinds of documents alike: all its visits arrive at VisitBeleg. A null one answers false.
class Y_AnyBelegVisitor : public IVorgangVisitor {
 public:
#define Y_VISIT(Kind) bool Visit##Kind(Y_##Kind* beleg) override;
  Y_BELEG_ARTEN(Y_VISIT)
  Y_TRANSFERBELEG_ARTEN(Y_VISIT)
#undef Y_VISIT

 protected:
  virtual bool VisitBeleg(IBeleg& beleg) = 0;
};
