#pragma once
#include "platform/core/YID.h"
#include "platform/fwd.h"

class Y_Date {                                         // 4 bytes
 public:
  constexpr Y_Date() = default;                        // no date; lies before every date
  Y_Date(int year, int month, int day);                // no date when there is no such day
  static Y_Date GetCurrentDate();
  bool IsValid() const;
  int  GetYear() const;
  int  GetMonth() const;
  int  GetDay() const;
  int  GetKW() const;                                  // calendar week, ISO 8601
  Y_Date AddDays(int days) const;
  Y_Date AddMonths(int months, int targetDay) const;   // a shorter month: its last day
  Y_LStringW ToString() const;                         // "05.03.2024"; empty for no date
  auto operator<=>(const Y_Date&) const = default;
  Y_ARCHIVE_OPS
 private:
  std::int32_t m_day = 0;
};
class Y_Time {                                         // 4 bytes: seconds of the day
 public:
  constexpr Y_Time() = default;                        // 00:00:00
  Y_Time(int hour, int minute, int second);
  static Y_Time GetActualTime();
  auto operator<=>(const Y_Time&) const = default;
 private:
  std::int32_t m_second = 0;
};
class Y_DateTime {                                     // 8 bytes: milliseconds
 public:
  constexpr Y_DateTime() = default;                    // no time stamp
  explicit Y_DateTime(Y_Date date, Y_Time time = {});
  static Y_DateTime GetActualDateTime();
  bool   IsValid() const;
  Y_Date GetDate() const;
  Y_Time GetTime() const;
  auto operator<=>(const Y_DateTime&) const = default;
  Y_ARCHIVE_OPS
 private:
  std::int64_t m_ms = 0;
};
