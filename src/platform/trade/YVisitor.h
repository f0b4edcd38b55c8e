#pragma once
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"

// Base of all that walks through documents to report, check or export them.
class Y_Visitor : public IObject {
  Y_CLASS(Y_Visitor)
  explicit Y_Visitor(IWorkerThread* thread = nullptr, int mode = 0) : m_mode(mode), m_thread(thread) {}
  bool HasToAbort() const;                 // false without a thread
  Y_Error& GetError() { return m_error; }  // neither is cleared between two runs
  const Y_Error& GetError() const { return m_error; }
  Y_Error& GetHint() { return m_hint; }  // what the user should know although the work succeeded
  const Y_Error& GetHint() const { return m_hint; }

 protected:
  // May be null; handed on to visitors made during the work.
  IWorkerThread* GetWorkerThread() const { return m_thread; }
  int m_mode;  // option bits; derived classes read and change them

 private:
  IWorkerThread* const m_thread;
  Y_Error m_error, m_hint;
};
class Y_VisitorBasis : public Y_Visitor {
  Y_CLASS(Y_VisitorBasis)
  explicit Y_VisitorBasis(IWorkSpace* workSpace, IWorkerThread* thread = nullptr);
  IWorkSpace* GetWorkSpace() const { return m_workSpace; }

 private:
  IWorkSpace* const m_workSpace;
};
class Y_DataVisitor : public Y_Visitor {  // writes into a tree
  Y_CLASS(Y_DataVisitor)
  explicit Y_DataVisitor(IWorkerThread* thread = nullptr, Y_ExchangeItemClass* ziel = nullptr, int mode = 0);

 protected:
  Y_ExchangeItemClass* GetZiel() const { return m_ziel; }          // may be null
  Y_ExchangeItemClass& CreateEigenesZiel(const Y_LStringW& name);  // a new target, owned by the visitor

 private:
  std::unique_ptr<Y_ExchangeItemClass> m_eigenesZiel;
  Y_ExchangeItemClass* m_ziel;
};
using Y_ReportingDatenErstellerBasis = Y_DataVisitor;
class Y_HtmlContentReporterBasis : public IObject {
  Y_CLASS(Y_HtmlContentReporterBasis)
  Y_Error& GetError() { return m_error; }

 private:
  Y_Error m_error;
};
