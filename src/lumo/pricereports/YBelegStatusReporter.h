#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/status/YStatusReporterBasis.h"

// How far a document and each of its positions have come. Documents exchanged with partners have no such report.
class Y_BelegStatusReporter : public Y_StatusReporterBasis, public Y_AnyBelegVisitor {
  Y_CLASS(Y_BelegStatusReporter)
  explicit Y_BelegStatusReporter(IWorkerThread* thread = nullptr);
  bool DoWork(IBeleg* beleg, Y_Report& report);
  bool VisitLvAbrechnung(Y_LvAbrechnung*) override { return true; }  // its lines have no pieces

 protected:
  bool VisitBeleg(IBeleg& beleg) override;
  bool VisitBelegEntry(IBeleg* beleg, Item* item);
  bool ReportPositionsDatenToExchangeItem(const Y_PosTab* posTab, Item* item);
  bool ReportPositionsDatenToExchangeItem(const Y_LvTab* lvTab, Item* item);

  bool GetReport(Y_Report& report, IBeleg* beleg);
  bool WriteBelegToReport(Y_Report& report, Item& beleg);
  void WritePositionenToReport(Y_Report& report, const Sequence& positionen);
  void WritePosStatesToReport(Y_Report& report, const Sequence& states, const std::vector<StatusSpalte>& spalten);

 private:
  // False: the user has cancelled.
  bool AddPosition(Sequence& liste, int anzahl, const Y_ID& kid, const Y_PosNummer& nummer, const Y_PosNummer& lvNummer,
                   Text text);
};
