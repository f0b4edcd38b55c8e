/*
 * Implements constructors of the visitors, the query for an abort and the creation of a target
 * tree.
 */
#include "platform/trade/YVisitor.h"

#include "platform/core/YHostCall.h"

bool Y_Visitor::HasToAbort() const { return YHasToAbort(m_thread); }

Y_VisitorBasis::Y_VisitorBasis(IWorkSpace* workSpace, IWorkerThread* thread)
    : Y_Visitor(thread), m_workSpace(workSpace) {}

Y_DataVisitor::Y_DataVisitor(IWorkerThread* thread, Y_ExchangeItemClass* ziel, int mode)
    : Y_Visitor(thread, mode), m_ziel(ziel) {}
Y_ExchangeItemClass& Y_DataVisitor::CreateEigenesZiel(const Y_LStringW& name) {
  // A second call destroys the earlier own target, so pointers to it become invalid here.
  m_eigenesZiel = std::make_unique<Y_ExchangeItemClass>(name);
  m_ziel = m_eigenesZiel.get();
  return *m_ziel;
}
