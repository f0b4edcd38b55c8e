/*
 * Walks the positions of a table for the reports derived from it and gives them shared pieces of a
 * page. VisitPosTab sends the visitor into each position that the mode includes and ends at the
 * first failure. Technical entries are led on to the methods for plain articles, accessories and
 * parts lists, so a derived report need not handle them separately. The sketch setting and the two
 * texts are read once in the constructor and stay fixed for the life of the reporter.
 */
#include "lumo/reports/YPosTabPosReporter.h"

#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/production/YTechnikStueckListEntry.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YEntlasse.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IMandant.h"

namespace {
using enum Y_ReportEntry::AT_Format;

// Without a Mandant the answer is no, and as the member it fills is const, that reporter stays
// without sketches.
bool MitGlasSkizzen() {
  const IMandant* mandant = YGetMandantenServer().GetMandant();
  return mandant && mandant->GetMitGlasSkizzen();
}
}  // namespace

Y_PosTabPosReporter::Y_PosTabPosReporter(int mode, IWorkerThread* thread)
    : Y_LumoReportVisitor(mode, thread),
      m_mitGlasSkizzen(MitGlasSkizzen()),
      m_progressText(YTextOf(L"LUMO_PROCESS_POS")),
      m_flagText(YTextOf(L"AUSRUFEZEICHEN")) {}

bool Y_PosTabPosReporter::VisitPosTab(Y_PosTab* posTab) {
  if (!posTab) return false;
  int nummer = 0;
  for (IPositionEntry* position : YHoldZeilen(*posTab)) {
    // An abort returns false just as a failure does, but adds no error here.
    if (HasToAbort()) return false;
    if (YIsUnerwuenscht(YGetGezeigteArt(*position), IsModeSet(MitAlternativen), IsModeSet(MitBedarf))) continue;
    Y_YappfwModulHelper::ReportThreadProgress(GetWorkerThread(), m_progressText, position->GetPosNbr().ToString(),
                                              ++nummer, posTab->Anzahl(), true);
    if (!YNamed(position->Visit(*this), GetError(), position)) return false;
  }
  return true;
}

bool Y_PosTabPosReporter::VisitTechnikArtikelEntry(Y_TechnikArtikelEntry* entry) { return VisitArtikelEntry(entry); }
bool Y_PosTabPosReporter::VisitTechnikZubehoerEntry(Y_TechnikZubehoerEntry* entry) { return VisitZubehoerEntry(entry); }
bool Y_PosTabPosReporter::VisitTechnikStueckListEntry(Y_TechnikStueckListEntry* entry) {
  return VisitStueckListEntry(entry);
}

Y_LStringW Y_PosTabPosReporter::GetStufenText(const Y_KalkStufe& stufe, const Y_KalkSchema& schema) const {
  // GetSatz may be unset, so it is tested before it is called; a stage without it shows its label
  // with no rate filled in.
  return stufe.GetZeichenText() + (stufe.GetSatz
                                       ? GetEvaluatedString(stufe.Key, GetKalkSatzAsString(stufe.GetSatz(schema)))
                                       : YTextOf(stufe.Key));
}

bool Y_PosTabPosReporter::WriteKopfdatenToReport(const IPosTabEntry* entry, Y_Report& report, Text title) const {
  if (!entry || !entry->GetPosTab()) return false;
  // In this mode the head describes the entry itself, otherwise the owner of its table. The
  // qualified name is needed, since a plain call with these arguments would come back to this
  // method.
  if (IsModeSet(EinzelPosition)) return Y_LumoReportVisitor::WriteKopfdatenToReport(entry, report, title);
  return WriteKopfdatenToReport(entry->GetPosTab()->GetOwner(), report, title);
}

bool Y_PosTabPosReporter::WritePage(Y_Report& report, const IPosTabEntry* entry, Text title, const Schritt& inhalt) {
  return WritePage(report, [&] { return WriteKopfdatenToReport(entry, report, title); }, inhalt);
}

bool Y_PosTabPosReporter::WritePosHeaderValueToReport(Y_Report& report, const Item* cell) {
  Y_LStringW art;
  if (!cell || !YReadValue(*cell, s_value, art)) return false;
  const Y_ExchangeValue* original = cell->GetItemValue(s_oriValue);  // a text cell may read "PIC" too
  // An RTF cell that has an s_empty value and a PIC cell that has an original value both end up
  // with the plain writer.
  if (art == L"RTF" && !cell->GetItemValue(s_empty)) return WriteRTFValueToReport(report, cell);
  return art == L"PIC" && !original ? WritePICValueToReport(report, cell) : WriteRowValueToReport(report, cell);
}

bool Y_PosTabPosReporter::WritePosMaterialFooterToReport(Y_Report& report, Text summe) {
  // The total gets a table of its own, so the caller has to close the one with the rows first, as
  // MaterialTabelle::Write does.
  for (const auto format : {Table, Row, Cell}) report.AddFormat(format, true);
  report.AddLine().AddCSSAttribute(L"id=\"Line\"");
  report.AddElement(Heading3, summe).SetAlign(Y_ReportEntry::Right);
  report.AddLine().AddCSSAttribute(L"id=\"Line\"");
  report.AddFormat(Table, false);
  report.AddNewLine();
  report.AddNewLine();
  return true;
}

bool Y_PosTabPosReporter::WritePosMaterialSonderGlasToReport(Y_Report& report, Text text, int columns) {
  report.AddFormat(Row, true);
  WriteCell(report, {});
  WriteCell(report, text);
  // Two cells are already written, so the count starts at 2: with 12 columns this adds 10, and the
  // row is as wide as the others.
  for (int column = 2; column < columns; ++column) WriteCell(report, {}, {}, Y_ReportEntry::Right);
  report.AddFormat(Row, false);
  return true;
}
