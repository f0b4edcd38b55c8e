#pragma once
#include "platform/core/YLStringW.h"

// Dates and times are those of the wall clock, without a time zone: a due date is the same day on every computer.

class Y_Date {  // 4 bytes
 public:
  constexpr Y_Date() = default;          // no date; lies before every date
  Y_Date(int year, int month, int day);  // years 1 to 9999; no date when there is no such day
  static Y_Date GetCurrentDate();
  bool IsValid() const { return m_day != 0; }
  int GetYear() const;  // of no date: 0, as month, day and week
  int GetMonth() const;
  int GetDay() const;
  int GetKW() const;                                                      // calendar week, ISO 8601
  int GetKWYear() const;                                                  // the year that the week belongs to
  int GetWeekday() const { return IsValid() ? (m_day - 1) % 7 + 1 : 0; }  // Monday is 1, Sunday 7
  Y_Date AddDays(int days) const { return IsValid() ? FromNumber(std::int64_t(m_day) + days) : Y_Date(); }
  Y_Date AddMonths(int months, int targetDay) const;  // a shorter month: its last day
  Y_LStringW ToString() const;                        // "05.03.2024"; empty for no date
  auto operator<=>(const Y_Date&) const = default;
  Y_ARCHIVE_OPS

 private:
  friend class Y_DateTime;
  static Y_Date FromNumber(std::int64_t day);  // no date outside the years 1 to 9999
  std::int32_t m_day = 0;                      // 1 January of the year 1 is 1
};

class Y_Time {  // 4 bytes: seconds of the day
 public:
  constexpr Y_Time() = default;              // 00:00:00
  Y_Time(int hour, int minute, int second);  // 00:00:00 when there is no such time
  static Y_Time GetActualTime();
  int GetHour() const { return m_second / 3600; }
  int GetMinute() const { return m_second / 60 % 60; }
  int GetSecond() const { return m_second % 60; }
  auto operator<=>(const Y_Time&) const = default;

 private:
  std::int32_t m_second = 0;
};

class Y_DateTime {  // 8 bytes: milliseconds
 public:
  constexpr Y_DateTime() = default;  // no time stamp
  explicit Y_DateTime(Y_Date date, Y_Time time = {}, int millisecond = 0);
  static Y_DateTime GetActualDateTime();
  bool IsValid() const { return m_ms != 0; }
  Y_Date GetDate() const;
  Y_Time GetTime() const;
  int GetMillisecond() const { return int(m_ms % 1000); }
  auto operator<=>(const Y_DateTime&) const = default;
  Y_ARCHIVE_OPS

 private:
  std::int64_t m_ms = 0;  // the date's number in milliseconds, and those of the day
};
