#pragma once
#include "lumo/fwd.h"
#include "platform/trade/YVisitor.h"

// The start screen of the queries: a box for each, linked to "action:" and its key.
class Y_LumoAbfragenScreenHtmlContentReporter : public Y_HtmlContentReporterBasis {
  Y_CLASS(Y_LumoAbfragenScreenHtmlContentReporter)
  bool DoWork(const Y_LumoAbfragenListe& abfragen, Y_LStringW& html);

 protected:
  static bool WriteCSSToReport(Y_Report& report);
  static bool WriteObjToReport(const Y_LumoAbfrage* abfrage, Y_Report& report);
};
