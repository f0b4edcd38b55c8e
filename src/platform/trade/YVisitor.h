#pragma once
#include "platform/core/YObject.h"
#include "platform/fwd.h"

class Y_Visitor : public IObject {
  Y_CLASS(Y_Visitor)
  explicit Y_Visitor(IWorkerThread* thread = nullptr, int mode = 0);
  bool HasToAbort() const;                             // false without a thread
  Y_Error& GetError();                                 // also const
  const Y_Error& GetError() const;
  Y_Error& GetHint();  // what the user should know although the work succeeded; also const
  const Y_Error& GetHint() const;
 protected:
  IWorkerThread* GetWorkerThread() const;              // may be null; handed on to visitors made during the work
  int m_mode;                                          // option bits; derived classes read and change them
};
class Y_VisitorBasis : public Y_Visitor {
  Y_CLASS(Y_VisitorBasis)
  explicit Y_VisitorBasis(IWorkSpace* workSpace, IWorkerThread* thread = nullptr);
  IWorkSpace* GetWorkSpace() const;
};
class Y_DataVisitor : public Y_Visitor {  // writes into a tree
  Y_CLASS(Y_DataVisitor)
  explicit Y_DataVisitor(IWorkerThread* thread = nullptr, Y_ExchangeItemClass* ziel = nullptr, int mode = 0);
 protected:
  Y_ExchangeItemClass* GetZiel() const;                // may be null
  Y_ExchangeItemClass& CreateEigenesZiel(const Y_LStringW& name);  // a new target, owned by the visitor
};
using Y_ReportingDatenErstellerBasis = Y_DataVisitor;
class Y_HtmlContentReporterBasis : public IObject {
  Y_CLASS(Y_HtmlContentReporterBasis)
  Y_Error& GetError();
};
