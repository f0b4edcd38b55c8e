/*
 * Counts pieces by state, adds such counts together, and writes them to a report or an archive.
 * Counting and labels are both generated from Y_STATUS_COUNTS, so an entry added there takes part
 * in both without a change here.
 */
#include "lumo/status/YStatusCounts.h"

#include "lumo/status/YStueckStatus.h"
#include "platform/core/YArchive.h"
#include "platform/core/YMakeString.h"
#include "platform/core/YReport.h"
#include "platform/screen/YResource.h"

Y_StatusCounts& Y_StatusCounts::operator+=(const Y_StatusCounts& other) {
  for (int count = 0; count < Anzahl; ++count) (*this)[count] += other[count];
  return *this;
}

void Y_StatusCounts::Count(std::span<const Y_StueckStatus> stuecke) {
  Reset();
  for (const Y_StueckStatus& stueck : stuecke) {
// A piece adds 1 to each counter whose test it passes.
#define Y_COUNT(Name, Getter, Test, Label) m_counts[Name] += stueck.Test();
    Y_STATUS_COUNTS(Y_COUNT)
#undef Y_COUNT
  }
}

Y_LStringW Y_StatusCounts::GetLabelKey(AT_Count count) {
#define Y_COUNT(Name, Getter, Test, Label) Label,
  // Has the same order as the enumerators, which is why the counter can serve as index.
  static constexpr Y_LStringW keys[] = {Y_STATUS_COUNTS(Y_COUNT)};
#undef Y_COUNT
  return keys[count];
}

void Y_StatusCounts::GetReport(Y_Report& report) const {
  std::vector<ReportRow> rows;
  for (int count = 0; count < Anzahl; ++count)
    if (count != Reservierte)  // which only a position's own report shows
      rows.push_back({GetLabelKey(AT_Count(count)), (*this)[count]});
  AddCountTable(report, rows);
}

void Y_StatusCounts::AddCountTable(Y_Report& report, std::span<const ReportRow> rows) {
  const Y_Resource& texts = *YGetResource();
  report.AddFormat(Y_ReportEntry::Table, true);
  report.AddTableHeadRow(texts.GetText(L"BEREICH") + L"|" + texts.GetText(L"STUECK"), L'|');
  for (const ReportRow& row : rows)
    report.AddTableDataRow(texts.GetText(row.LabelKey) + L": |" + MakeString(row.Stueck), L'|');
  report.AddFormat(Y_ReportEntry::Table, false);
}

void Y_StatusCounts::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  // The version. The number of counters is not stored, so loading relies on the same list in the
  // same order.
  archive.StoreUByte(1);
  for (const std::int32_t count : m_counts) archive.StoreInt32(count);
}

void Y_StatusCounts::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  // With version 0 the counters keep their previous values.
  if (archive.LoadVersion(ClassName(), 1) == 0) return;
  for (std::int32_t& count : m_counts) count = archive.LoadInt32();
}
