#pragma once
#include "lumo/checkers/YAnyEntryVisitor.h"
#include "lumo/reports/YLumoReportVisitor.h"

struct Y_KalkStufe;

// The base of the reports that walk a position table. It passes over texts, subtotals, breaks, free positions and
// imported entries; every other kind ends the walk with an error unless the report handles it. A technical article is
// visited as the plain one of its level.
class Y_PosTabPosReporter : public Y_LumoReportVisitor, public Y_AnyEntryVisitor {
  Y_CLASSNAME(Y_PosTabPosReporter)
  explicit Y_PosTabPosReporter(int mode, IWorkerThread* thread = nullptr);

  bool VisitPosTab(Y_PosTab* posTab) override;  // the positions that the mode includes, with progress
  bool VisitTechnikArtikelEntry(Y_TechnikArtikelEntry* entry) override;
  bool VisitTechnikZubehoerEntry(Y_TechnikZubehoerEntry* entry) override;
  bool VisitTechnikStueckListEntry(Y_TechnikStueckListEntry* entry) override;

 protected:
  static constexpr Kinds OhneZeile = TextEntry | ZwSumEntry | UmbruchEntry | FreePositionEntry | AnyImported;
  bool VisitEntry(IPosTabEntry&, Kinds kind) override { return kind & OhneZeile; }

  using Y_LumoReportVisitor::WriteKopfdatenToReport;
  bool WriteKopfdatenToReport(const IPosTabEntry* entry, Y_Report& report, Text title) const;  // by the mode
  bool WritePosHeaderValueToReport(Y_Report& report, const Item* cell);  // text, rich text or picture
  static bool WritePosMaterialFooterToReport(Y_Report& report, Text summe);
  static bool WritePosMaterialSonderGlasToReport(Y_Report& report, Text text, int columns);

  Y_LStringW GetStufenText(const Y_KalkStufe& stufe, const Y_KalkSchema& schema) const;  // sign, label and rate

  const bool m_hideEkPreise;  // the user may not see what materials cost
  const bool m_mitGlasSkizzen;
  const Y_LStringW m_progressText, m_flagText;  // the latter marks a material with a special price
};
