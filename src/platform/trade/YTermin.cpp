/*
 * Keeps an appointment as a span of days with a precision, moves it, and gives its dates to print
 * forms. SetTermin refuses an end before the start, MoveStartTo keeps the length, and Fields
 * corrects what was loaded.
 */
#include "platform/trade/YTermin.h"

#include <chrono>

#include "platform/appfw/YFieldContainer.h"
#include "platform/trade/YQuendPrinting.h"

namespace {
// Counts calendar days across months and years: from 30 January to 2 February it is 3.
int GetTage(const Y_Date& von, const Y_Date& bis) {
  const auto tag = [](const Y_Date& datum) {
    return std::chrono::sys_days(std::chrono::year(datum.GetYear()) / datum.GetMonth() / datum.GetDay());
  };
  return int((tag(bis) - tag(von)).count());
}
}  // namespace

bool Y_Termin::IsSet() const { return m_start.IsValid(); }
Y_LStringW Y_Termin::GetTerminArt() const { return m_art.Get(); }

bool Y_Termin::SetTermin(const Y_AtTerminArt& art, const Y_Date& start, const Y_Date& ende) {
  if (ende < start) return false;
  m_art = art;
  m_start = start;
  m_ende = ende;
  return true;
}
void Y_Termin::MoveStartTo(const Y_Date& start) {
  // Needs the old start, so it comes before the assignment below: 3 to 5 May moved to 10 May ends
  // on 12 May.
  m_ende = IsSet() && start.IsValid() ? start.AddDays(GetTage(m_start, m_ende)) : start;
  m_start = start;
}
void Y_Termin::AddDays(int tage) {
  if (IsSet()) MoveStartTo(m_start.AddDays(tage));
}

// Start or end, in any form that a date can have; without either it is the start.
bool Y_Termin::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const {
  Y_LStringW mark, format;
  if (!Y_FieldContainerItem::SplitKey(key, mark, format)) mark = key;
  const bool start = Y_FieldContainerItem::CompareKeys(mark, L"TERMIN_NP_STARTDATUM");
  const bool ende = Y_FieldContainerItem::CompareKeys(mark, L"TERMIN_NP_ENDDATUM");
  Y_QuendPrinting::Y_DateValue datum;
  datum.Set(ende ? m_ende : m_start);
  // A recognised mark is cut off and its format passed on; any other key goes on whole and applies
  // to the start.
  return datum.FillFieldContainer(start || ende ? format : key, item, info);
}

void Y_Termin::Fields(Y_Fields& f) {
  f.Version(L"Y_Termin", 1);
  f(L"fixtermin", m_FixTermin);
  f(L"startpunkt", m_start);
  f(L"endpunkt", m_ende);
  f(L"terminart", m_art);
  f(L"bezeichnung", m_Bemerkung);
  if (m_ende < m_start) m_ende = m_start;  // from outside, often without an end
}
