/*
 * Works out whether the result of an activity is still up to date and keeps one such status per
 * activity in a list. The entries must be in place through AddSubState before DetermineNewStatus
 * condenses them into a state. SetActivityStatus then files the status in the list, from which
 * GetReport prints a table.
 */
#include "platform/trade/YActivityStatus.h"

#include "platform/core/YMakeString.h"
#include "platform/core/YReport.h"
#include "platform/screen/YResource.h"

void Y_ActivityStatus::AddSubState(const Y_ID& entry, bool offen) {
  // The binary search relies on the ascending order, which the insertion at this very place keeps.
  const auto place = std::ranges::lower_bound(m_offen, entry, {}, &SubState::first);
  if (place != m_offen.end() && place->first == entry) place->second = offen;
  else m_offen.insert(place, {entry, offen});
}
void Y_ActivityStatus::DetermineNewStatus(const Y_ActivityStatus& stored) {
  const bool veraltet = std::ranges::any_of(m_offen, &SubState::second);
  // One open entry among many is enough for Veraltet. Only the state is taken from the stored
  // status, not its entries.
  m_State = m_offen.IsEmpty() ? stored.GetState() : veraltet ? Veraltet : Aktuell;
}
void Y_ActivityStatus::Fields(Y_Fields& f) {
  f.Version(L"Y_ActivityStatus", 1);
  f(L"activity", m_activity);
  f(L"state", m_State);
  f(L"offen", m_offen);
}

bool Y_ActivityStatusListe::GetActivityStatus(int activity, Y_ActivityStatus& status) const {
  const Y_ActivityStatus* const stored = pFind(&Y_ActivityStatus::GetActivity, activity);
  if (stored) status = *stored;
  return stored;
}
void Y_ActivityStatusListe::SetActivityStatus(const Y_ActivityStatus& status) {
  if (Y_ActivityStatus* const stored = pFind(&Y_ActivityStatus::GetActivity, status.GetActivity())) *stored = status;
  else AddTail(status);
}
void Y_ActivityStatusListe::GetReport(Y_Report& report) const {
  report.AddFormat(Y_ReportEntry::Table, true);
  report.AddTableHeadRow({YTextOf(L"YTRADE_ACTIVITY"), YTextOf(L"YTRADE_ACTIVITY_STATE")});
  for (const Y_ActivityStatus& status : *this) {
    // A state other than these two is shown as unknown.
    const Y_LStringW state = status.GetState() == Y_ActivityStatus::Aktuell    ? YTextOf(L"YTRADE_ACTIVITY_AKTUELL")
                             : status.GetState() == Y_ActivityStatus::Veraltet ? YTextOf(L"YTRADE_ACTIVITY_VERALTET")
                                                                               : YTextOf(L"YTRADE_ACTIVITY_UNBEKANNT");
    // An activity without a text of its own appears as its number.
    const Y_LStringW name = status.GetActivity() == Y_ActivityStatus::MaterialOptimierung
                                ? YTextOf(L"YTRADE_ACTIVITY_MATERIALOPTIMIERUNG")
                                : MakeString(status.GetActivity());
    report.AddTableDataRow(name + L"|" + state, L'|');
  }
  report.AddFormat(Y_ReportEntry::Table, false);
}
