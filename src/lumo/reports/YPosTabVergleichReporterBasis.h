#pragma once
#include "lumo/reports/YPosTabPosReporter.h"

// What a position and another one hold, side by side, with the differences in red. One reporter makes one report.
class Y_PosTabVergleichReporterBasis : public Y_PosTabPosReporter {
  Y_CLASSNAME(Y_PosTabVergleichReporterBasis)
  virtual bool DoWork(IPositionEntry* position, IPositionEntry* vergleich, Y_Report& report);

 protected:
  using Zeile = Y_String_Array;  // the texts of one half of a row; none: that side lacks it
  Y_PosTabVergleichReporterBasis(int mode, IWorkerThread* thread, Text titelKey, Text abschnittKey)
      : Y_PosTabPosReporter(mode, thread), m_titelKey(titelKey), m_abschnittKey(abschnittKey) {}

  void AddZeile(Zeile zeile) {  // of the visited side
    (m_ersteSeite ? m_links : m_rechts).push_back(std::move(zeile));
  }
  virtual bool GetReport(Y_Report& report, IPositionEntry* position);
  virtual void WriteTabelle(Y_Report& report) = 0;
  bool WriteCSSToReport(Y_Report& report) const override;
  void WriteTopHeaderToReport(Y_Report& report) const;  // begins a table with the captions of the halves
  // Below the captions: the rows sorted, equal ones beside each other. The columns are those of the left half.
  void WriteGepaart(Y_Report& report, const std::vector<Spalte>& spalten, Y_ReportEntry::AT_Align letzte);
  static void WriteRowToReport(Y_Report& report, const Zeile& links, const Zeile& rechts, int spalten,
                               Y_ReportEntry::AT_Align letzte = Y_ReportEntry::Left);

  std::vector<Zeile> m_links, m_rechts;

 private:
  const Y_LStringW m_titelKey, m_abschnittKey;
  bool m_ersteSeite = true;
};
