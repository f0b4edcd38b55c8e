#pragma once
#include "platform/trade/YVisitor.h"

// What the workers share that convert a document's prices into the partner's currency.
class Y_GpPreisAktualisiererBasis : public Y_Visitor {
 public:
  explicit Y_GpPreisAktualisiererBasis(IWorkerThread* thread) : Y_Visitor(thread) {}

 protected:
  int m_current = 0, m_total = 0;  // of the progress
  Y_LStringW m_progressText;
};
