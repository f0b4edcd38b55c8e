/*
 * Lists the weight of each entry that a Zaehler counts below a visited one. VisitEntry sends a new
 * Zaehler through the entry, and this calls back AddGewicht with the number of pieces. The Zaehler
 * copies m_mode when it is made, so both DoWork methods set the mode before the walk begins.
 */
#include "lumo/reports/YPosTabGewichtReporter.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/production/YPosTabZaehlVisitor.h"
#include "platform/trade/YMenge.h"

// The report counts what the weight finder counts; their modes are the same bits.
class Y_PosTabGewichtReporter::Zaehler : public Y_PosTabZaehlVisitor {
  Y_CLASS(Zaehler)
  explicit Zaehler(Y_PosTabGewichtReporter& reporter)
      : Y_PosTabZaehlVisitor(reporter.m_mode, nullptr), m_reporter(reporter) {}

 private:
  bool Zaehle(IPosTabEntry& entry, int stueck) override { return m_reporter.AddGewicht(&entry, stueck); }
  Y_PosTabGewichtReporter& m_reporter;
};

bool Y_PosTabGewichtReporter::DoWork(IBeleg* beleg, Y_Report& report) {
  m_mode = GanzerBeleg | Summiert;
  return ReportBeleg(beleg, report);
}

bool Y_PosTabGewichtReporter::DoWork(IPositionEntry* position, Y_Report& report) {
  if (!position) return false;
  m_mode = MitAlternativen | MitBedarf | Summiert;
  bool ok = Init(position);
  // The position is visited directly and not through VisitPosTab, so the test there that leaves
  // out positions by their kind does not apply to it.
  ok &= position->Visit(*this);
  return GetReport(report, position) && ok;
}

bool Y_PosTabGewichtReporter::VisitEntry(IPosTabEntry& entry, Kinds) {
  Zaehler zaehler(*this);
  const bool ok = entry.Visit(zaehler);
  // The Zaehler has an error object of its own, which is lost at the end of this method unless it
  // is handed on.
  GetError().AddTailError(zaehler.GetError());
  return ok;
}

bool Y_PosTabGewichtReporter::AddGewicht(const IPosTabEntry* entry, int faktor) {
  if (!entry) return false;
  // The quantity already includes the pieces: 2 in the entry, faktor 3 and a weight of 1.5 give a
  // row with 6, 1.5 and 9.
  const Y_Menge menge = entry->GetMenge() * faktor, gewicht = entry->GetGewicht();
  return AddGewichtCells(AddRow(*entry), *entry, menge, gewicht,
                         Y_Menge(gewicht.GetValue() * menge.GetValue(), gewicht.GetEinheit()));
}

bool Y_PosTabGewichtReporter::WriteHeaderToReport(Y_Report& report) {
  return WriteColumns(report, {{L"LUMO_POSNR", L"key25", {}},
                               {L"STOCKSVC_ARTIKELNR", L"key100", {}},
                               {L"MENGE", L"key50", {}},
                               {L"STOCKSVC_GEWICHT", L"key50", {}},
                               {L"GESAMTGEWICHT", L"key50", {}}});
}
