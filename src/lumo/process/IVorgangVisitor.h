#pragma once
#include "lumo/documents/IBelegVisitor.h"

// Visits a sales process and its documents; the visitor asks the process for them itself.
class IVorgangVisitor : public ITransferBelegVisitor {
 public:
  virtual bool VisitVkVorgang(Y_VkVorgang*) { return true; }
};
