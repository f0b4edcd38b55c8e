/*
 * Converts between calendar fields and plain counts: days for Y_Date, milliseconds on the same
 * scale for Y_DateTime, with 0 for none in both. Impossible dates become that 0, while an
 * impossible Y_Time becomes midnight and cannot be told from it. The current values are read in
 * the computer's local time zone.
 */
#include "platform/core/YDate.h"

#include <chrono>
#include <ctime>

using namespace std::chrono;

namespace {
// The day before the first valid one, which leaves the number 0 free.
constexpr sys_days s_dayZero = sys_days(year(1) / January / 1) - days(1);
constexpr std::int32_t s_lastDay = (sys_days(year(9999) / December / 31) - s_dayZero).count();
constexpr std::int64_t s_msOfDay = 86'400'000;

year_month_day Calendar(std::int32_t day) { return s_dayZero + days(day); }

std::tm LocalTime(std::time_t now) {
  std::tm local{};
  // Fills the caller's own structure; localtime would share one buffer between threads.
  localtime_r(&now, &local);
  return local;
}
// A tm counts years from 1900 and months from 0: 124 and 2 are March 2024.
Y_Date DateOf(const std::tm& local) { return Y_Date(local.tm_year + 1900, local.tm_mon + 1, local.tm_mday); }
// A leap second has the number 60.
Y_Time TimeOf(const std::tm& local) { return Y_Time(local.tm_hour, local.tm_min, std::min(local.tm_sec, 59)); }
}  // namespace

// ------------------------------------------------------------------------------------------------ date

Y_Date Y_Date::FromNumber(std::int64_t day) {
  Y_Date date;
  // Checked in 64 bits, so that AddDays cannot overflow before it gets here.
  if (day >= 1 && day <= s_lastDay) date.m_day = std::int32_t(day);
  return date;
}

Y_Date::Y_Date(int y, int m, int d) {
  // The chrono types hold small numbers only, so wild values must be turned away before they are
  // converted; ok() then finds days such as 30 February.
  if (y < 1 || y > 9999 || m < 1 || m > 12 || d < 1 || d > 31) return;
  const year_month_day date = year(y) / m / d;
  if (date.ok()) m_day = (sys_days(date) - s_dayZero).count();
}

Y_Date Y_Date::GetCurrentDate() { return DateOf(LocalTime(std::time(nullptr))); }

int Y_Date::GetYear() const { return IsValid() ? int(Calendar(m_day).year()) : 0; }
int Y_Date::GetMonth() const { return IsValid() ? int(unsigned(Calendar(m_day).month())) : 0; }
int Y_Date::GetDay() const { return IsValid() ? int(unsigned(Calendar(m_day).day())) : 0; }

// A week belongs to the year of its Thursday.
int Y_Date::GetKWYear() const { return IsValid() ? int(Calendar(m_day + 4 - GetWeekday()).year()) : 0; }
int Y_Date::GetKW() const {
  if (!IsValid()) return 0;
  const int thursday = m_day + 4 - GetWeekday();
  // Counts whole weeks since 1 January of the Thursday's year. Friday, 1 January 2021 has its
  // Thursday on 31 December 2020, 365 days after that year began: 365 / 7 + 1 = week 53.
  return (thursday - (sys_days(Calendar(thursday).year() / January / 1) - s_dayZero).count()) / 7 + 1;
}

Y_Date Y_Date::AddMonths(int months, int targetDay) const {
  if (!IsValid()) return {};
  // Months counted from the year 0, so 12 is January of the year 1. January 2024 plus one month is
  // 24289, which splits into year 2024 and remainder 1, February.
  const std::int64_t month = GetYear() * 12LL + GetMonth() - 1 + months;
  if (month < 12 || month >= 10000 * 12) return {};
  const year_month_day_last last = year(int(month / 12)) / int(month % 12 + 1) / std::chrono::last;
  // The day comes from targetDay, not from this date: a series due on the 31st passes 29 February
  // and returns to 31 March.
  return Y_Date(int(month / 12), int(month % 12 + 1), std::clamp(targetDay, 1, int(unsigned(last.day()))));
}

Y_LStringW Y_Date::ToString() const {
  if (!IsValid()) return {};
  wchar_t text[16];
  const int length = std::swprintf(text, 16, L"%02d.%02d.%04d", GetDay(), GetMonth(), GetYear());
  return Y_LStringW(std::wstring_view(text, length));
}

// ------------------------------------------------------------------------------------------------ time

Y_Time::Y_Time(int hour, int minute, int second) {
  if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59) return;
  m_second = (hour * 60 + minute) * 60 + second;
}

Y_Time Y_Time::GetActualTime() { return TimeOf(LocalTime(std::time(nullptr))); }

Y_DateTime::Y_DateTime(Y_Date date, Y_Time time, int millisecond) {
  if (!date.IsValid()) return;
  const int seconds = (time.GetHour() * 60 + time.GetMinute()) * 60 + time.GetSecond();
  // A valid date adds at least one whole day, so even its midnight differs from 0.
  m_ms = date.m_day * s_msOfDay + seconds * 1000LL + std::clamp(millisecond, 0, 999);
}

Y_DateTime Y_DateTime::GetActualDateTime() {
  // Read once for date, time and milliseconds; separate readings could fall on both sides of
  // midnight.
  const auto now = floor<milliseconds>(system_clock::now());
  const std::tm local = LocalTime(system_clock::to_time_t(floor<seconds>(now)));
  return Y_DateTime(DateOf(local), TimeOf(local), int((now - floor<seconds>(now)).count()));
}

Y_Date Y_DateTime::GetDate() const { return Y_Date::FromNumber(m_ms / s_msOfDay); }
Y_Time Y_DateTime::GetTime() const {
  const int seconds = int(m_ms % s_msOfDay / 1000);
  return Y_Time(seconds / 3600, seconds / 60 % 60, seconds % 60);
}
