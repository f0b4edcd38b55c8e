/*
 * Judges typed text as a number through the base class and then compares it with the raster values
 * held here. Validate accepts a value of the raster and otherwise refuses with a message that
 * names up to five of them; the report and archive methods work on the same array.
 */
#include "lumo/measures/YRasterMassValidator.h"

#include "platform/core/YDouble.h"
#include "platform/core/YFormatServer.h"
#include "platform/core/YReport.h"
#include "platform/screen/YResource.h"

Y_Validator::AT_State Y_RasterMassValidator::Validate(const Y_LStringW& text) {
  const AT_State state = Y_NumberValidator::Validate(text);
  // Unfinished or refused input, an empty text and an empty raster keep the base's answer, so
  // GetDoubleValue sees only text that has passed as a number.
  if (state != Acceptable || text.IsEmpty() || m_raster.IsEmpty()) return state;
  const double wert = GetDoubleValue(text);
  for (const double raster : m_raster)
    if (AreDoublesEqual(raster, wert)) return Acceptable;
  constexpr int genannt = 5;
  Y_String_Array werte;
  for (int i = 0; i < std::min(m_raster.Anzahl(), genannt); ++i) werte.AddTail(ToString(m_raster[i]));
  Y_LStringW liste = TokenListToString(werte, L", ");
  // Five values are listed whole; of seven, the first five and the dots.
  if (m_raster.Anzahl() > genannt) liste += L"...";
  return Refuse(L"RASTERMASS_CTRL_ERR_RASTER_NOT_FOUND", {text, liste});
}

void Y_RasterMassValidator::GetReport(Y_Report& report) const {
  BeginReport(report, L"RasterMassValidator");
  report.AddNewLine();
  report.AddFormat(Y_ReportEntry::Table, true);
  report.AddTableHeadRow(YTextOf(L"LUMO_RASTERMASSE"), L'|');
  for (const double wert : m_raster) report.AddTableDataRow(ToString(wert), L'|');
  report.AddFormat(Y_ReportEntry::Table, false);
  report.AddNewLine();
  if (GetFormat()) GetFormat()->GetReport(report);
  report.AddNode(L"RasterMassValidator", false);
}

void Y_RasterMassValidator::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  Y_Validator::StoreToArchive(archive, info);
  archive.StoreUByte(1);
  m_raster.StoreToArchive(archive, info);
}
void Y_RasterMassValidator::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  Y_Validator::LoadFromArchive(archive, info);
  if (archive.LoadVersion(StaticClassName(), 1)) m_raster.LoadFromArchive(archive, info);
}
