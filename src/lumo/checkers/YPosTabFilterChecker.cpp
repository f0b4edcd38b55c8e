/*
 * Walks the chosen positions of a table and collects the names of entries that draw on one data
 * supplier while their owner has none. DoWork fills the two name sets through VisitEntry, and
 * GetReport turns them into headings and tables, so it has to come after DoWork. Such a find does
 * not make the visit fail; DoWork judges by whether the sets are empty.
 */
#include "lumo/checkers/YPosTabFilterChecker.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "platform/core/YReport.h"
#include "platform/screen/YResource.h"

namespace {
void AddHeading(Y_Report& report, Y_ReportEntry::AT_Format format, const Y_LStringW& textKey) {
  report.AddElement(format, YTextOf(textKey));
  report.AddNewLine();
}

// An empty set leaves no trace in the report, not even its heading.
void AddList(Y_Report& report, const Y_LStringW& headingKey, const Y_String_Set& names) {
  if (names.IsEmpty()) return;
  AddHeading(report, Y_ReportEntry::Heading2, headingKey);
  report.AddFormat(Y_ReportEntry::Table, true);
  for (const Y_LStringW& name : names) {
    report.AddFormat(Y_ReportEntry::Row, true);
    report.AddElement(Y_ReportEntry::Cell, name);
    report.AddFormat(Y_ReportEntry::Row, false);
  }
  report.AddFormat(Y_ReportEntry::Table, false);
  report.AddNewLine();
}
}  // namespace

bool Y_PosTabFilterChecker::VisitPosTab(Y_PosTab* posTab) {
  if (!posTab) return false;
  bool ok = true;
  // A failed visit is remembered in ok, and the remaining positions are still visited.
  for (IPositionEntry* position : *posTab)
    if (m_positionen.IsEmpty() || m_positionen.Contains(position->GetKid())) ok &= position->Visit(*this);
  return ok;
}

bool Y_PosTabDatengeberFilterChecker::DoWork(Y_PosTab* posTab, const Y_Kid_Set& positionen) {
  m_positionen = positionen;
  m_zubehoere = m_folgeZubehoere = {};
  return VisitPosTab(posTab) && m_zubehoere.IsEmpty() && m_folgeZubehoere.IsEmpty();
}

bool Y_PosTabDatengeberFilterChecker::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & (AnyZubehoer | SumFolgeZubehoerEntry | AnyStueckListe)) {
    if (!entry.GetOwner()) return false;
    // An owner with a supplier of its own, even a different one, keeps the entry off the lists.
    if (!entry.GetOwner()->HasDatengeber() && entry.HasDatengeber() && entry.GetIdDatengeber() == X_Id(m_datengeber))
      (entry.IsZubehoer() ? m_zubehoere : m_folgeZubehoere).Add(Y_LumoHelper::GetPosTabEntryIdentification(&entry));
  }
  // A free position can have accessories, too.
  return !(kind & (Parents | FreePositionEntry)) || VisitChildren(entry, m_error);
}

bool Y_PosTabDatengeberFilterChecker::GetReport(Y_Report& report) const {
  AddHeading(report, Y_ReportEntry::Heading3, L"LUMO_OVERVIEW");
  AddList(report, L"POSITIONSKOMPONENTE_ZUBEHOERE", m_zubehoere);
  AddList(report, L"LUMO_FOLGEZUBEHOERE", m_folgeZubehoere);
  report.AddNewLine();
  return true;
}
