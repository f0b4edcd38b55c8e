#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/reports/YLumoReportVisitor.h"
#include "platform/appfw/YMaterial.h"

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
  static constexpr Kinds MitPreis =
      AnyArtikel | KonstruktionsEntry | KonstruktionsVarEntry | SumPosTabEntry | SumZubehoerEntry;  // positions
  static constexpr Kinds OhneZeile = WithoutGoods | FreePositionEntry | AnyImported;
  bool VisitEntry(IPosTabEntry&, Kinds kind) override { return kind & OhneZeile; }

  using Y_LumoReportVisitor::WriteKopfdatenToReport, Y_LumoReportVisitor::WritePage;
  bool WritePage(Y_Report& report, const IPosTabEntry* entry, Text title, const Schritt& inhalt);
  bool WriteKopfdatenToReport(const IPosTabEntry* entry, Y_Report& report, Text title) const;  // by the mode
  bool WritePosHeaderValueToReport(Y_Report& report, const Item* cell);  // text, rich text or picture

  // The table of one kind of material, if the list has any; its total is added to the sum. The first writes them all.
  bool WritePosMaterialienToReport(Y_Report& report, const Y_MaterialListe& liste,
                                   const Y_ObjektKalkulationSettings& settings, Y_Currency& summe);
#define Y_TABELLE(Kind, ...) /* WritePosMaterialHolzToReport and so on */ \
  bool WritePosMaterial##Kind##ToReport(Y_Report& report, const Y_MaterialListe& liste, \
                                        const Y_ObjektKalkulationSettings& settings, Y_Currency& summe);
  Y_MATERIAL_KINDS(Y_TABELLE)
#undef Y_TABELLE
  static bool WritePosMaterialFooterToReport(Y_Report& report, Text summe);
  static bool WritePosMaterialSonderGlasToReport(Y_Report& report, Text text, int columns);

  Y_LStringW GetStufenText(const Y_KalkStufe& stufe, const Y_KalkSchema& schema) const;  // sign, label and rate

  const bool m_mitGlasSkizzen;
  const Y_LStringW m_progressText, m_flagText;  // the latter marks a material with a special price

 private:
  class MaterialTabelle;
};
