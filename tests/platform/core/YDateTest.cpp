/*
 * Compares the date type with the system's calendar, day by day for more than two centuries, and
 * then checks the rules the system does not know. An invalid date is a value of its own: it sorts
 * before all valid ones, shows as empty text, and calculating with it or beyond the permitted
 * years gives an invalid date again.
 */
#include "platform/core/YDate.h"

#include <ctime>

namespace {
TEST(YDate, AgreesWithTheCalendarOfTheSystem) {
  // One day early, because the loop adds a day before it compares.
  Y_Date date(1899, 12, 31);
  for (std::time_t noon = -2208945600; date < Y_Date(2110, 1, 1); noon += 86400) {  // 1 January 1900, 12:00
    date = date.AddDays(1);
    std::tm day{};
    gmtime_r(&noon, &day);
    char week[16];
    // The ISO week with the year it belongs to, which can differ from the calendar year: 31
    // December 2024 is 2025-01-2.
    std::strftime(week, sizeof week, "%G-%V-%u", &day);
    char ours[16];
    std::snprintf(ours, sizeof ours, "%04d-%02d-%d", date.GetKWYear(), date.GetKW(), date.GetWeekday());
    ASSERT_STREQ(ours, week) << date.ToString().ToUtf8();
    ASSERT_EQ(date, Y_Date(day.tm_year + 1900, day.tm_mon + 1, day.tm_mday));
    ASSERT_EQ(date.GetDay(), day.tm_mday);
    ASSERT_EQ(date.GetMonth(), day.tm_mon + 1);
    ASSERT_EQ(date.GetYear(), day.tm_year + 1900);
  }
}

// The second argument is the day wanted, cut to the length of the month. Thus 29 February with day
// 31 returns to 31 March, where the date alone would yield 29.
TEST(YDate, MonthsAimAtTheirDay) {
  const struct {
    Y_Date from;
    int months, day;
    const wchar_t* to;
  } cases[] = {
      {{2024, 1, 31}, 1, 31, L"29.02.2024"},
      {{2023, 1, 31}, 1, 31, L"28.02.2023"},
      {{2024, 2, 29}, 1, 31, L"31.03.2024"},
      {{2024, 1, 15}, -1, 15, L"15.12.2023"},
      {{2024, 12, 1}, 1, 1, L"01.01.2025"},
      {{2024, 2, 29}, 12, 29, L"28.02.2025"},
      {{9999, 12, 1}, 1, 1, L""},
      {{1, 1, 1}, -1, 1, L""},
      {{}, 1, 1, L""},
  };
  for (const auto& c : cases)
    EXPECT_EQ(c.from.AddMonths(c.months, c.day).ToString(), Y_LStringW(std::wstring_view(c.to)));
}

TEST(YDate, NoDateStaysNone) {
  EXPECT_FALSE(Y_Date(2023, 2, 29).IsValid());
  EXPECT_FALSE(Y_Date(2024, 13, 1).IsValid());
  EXPECT_FALSE(Y_Date().AddDays(5).IsValid());
  EXPECT_FALSE(Y_Date(9999, 12, 31).AddDays(std::numeric_limits<int>::max()).IsValid());
  EXPECT_LT(Y_Date(), Y_Date(1, 1, 1));
  EXPECT_FALSE(Y_DateTime(Y_Date(), Y_Time(12, 0, 0)).IsValid());
}

TEST(YDateTime, HoldsDateTimeAndMilliseconds) {
  const Y_DateTime last(Y_Date(2024, 12, 31), Y_Time(23, 59, 59), 999);
  EXPECT_EQ(last.GetDate(), Y_Date(2024, 12, 31));
  EXPECT_EQ(last.GetTime(), Y_Time(23, 59, 59));
  EXPECT_EQ(last.GetMillisecond(), 999);
  EXPECT_LT(last, Y_DateTime(Y_Date(2025, 1, 1)));
  // Taken before and after the time stamp, so the test also holds when midnight passes in between.
  const Y_Date before = Y_Date::GetCurrentDate();
  const Y_DateTime now = Y_DateTime::GetActualDateTime();
  EXPECT_TRUE(before <= now.GetDate() && now.GetDate() <= Y_Date::GetCurrentDate());
}
}  // namespace
