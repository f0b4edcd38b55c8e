#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/totalstable/YAnySumTabEntryVisitor.h"
#include "platform/trade/YVisitor.h"

// Lists what is wrong with the positions and the totals lines of a document, each under its name. It changes nothing.
class Y_BelegPruefer : public Y_Visitor, public Y_AnySumTabEntryVisitor, public Y_AnyEntryVisitor {
  Y_CLASS(Y_BelegPruefer)
  explicit Y_BelegPruefer(IWorkerThread* thread) : Y_Visitor(thread) {}
  bool DoWork(const IBeleg* beleg, Y_ErrorLog& log);  // false: the check did not get to its end

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool VisitLine(ISumTabEntry& line) override;
  Y_ErrorLog* m_log = nullptr;
};
