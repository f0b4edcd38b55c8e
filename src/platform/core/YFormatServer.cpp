/*
 * Writes numbers, amounts and dates in a chosen format and reads typed numbers back. Numbers pass
 * through a plain form with a decimal point and no grouping: Dress adds separators and symbol to
 * it, and Undress returns to it, or to empty text if the input is no number. Dates are only
 * written, by filling the tokens of a pattern. The server keeps formats in a map behind a lock and
 * shares their ownership, so a format in use outlives its replacement.
 */
#include "platform/core/YFormatServer.h"

#include "platform/core/YCharacters.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YDate.h"
#include "platform/core/YMakeString.h"
#include "platform/core/YReport.h"

// ------------------------------------------------------------------------------------------------ numbers

namespace {

void Group(std::wstring& whole, wchar_t separator) {  // 1234567 as 1.234.567
  // Works from the right, so an insertion does not move the places still to come. The digit test
  // stops at a sign: "-123456" becomes "-123.456", not "-.123.456".
  for (int at = int(whole.size()) - 3; at > 0 && YIsDigit(whole[at - 1]); at -= 3) whole.insert(at, 1, separator);
}

// Web pages and spreadsheets write other blanks, apostrophes and minus signs than a keyboard.
wchar_t AsTyped(wchar_t c) {
  return c == 0xA0 || c == 0x2009 || c == 0x202F ? L' ' : c == 0x2019 ? L'\'' : c == 0x2212 ? L'-' : c;
}
std::wstring AsTyped(std::wstring text) {
  for (wchar_t& c : text) c = AsTyped(c);
  return text;
}
}  // namespace

Y_LStringW Y_NumberBaseFormat::Dress(const Y_LStringW& number) const {
  const std::wstring_view view = number;
  // Without a point this is the length, so "point < size" below means that there are decimals.
  const std::size_t point = std::min(view.find(L'.'), view.size());
  std::wstring text(view.substr(0, point));
  if (m_thousandSeparator) Group(text, m_thousandSeparator);
  if (point < view.size()) (text += m_decimalSeparator) += view.substr(point + 1);
  if (!m_symbol.IsEmpty()) (text += L' ') += m_symbol;
  return Y_LStringW(text);
}

Y_LStringW Y_NumberBaseFormat::Undress(const Y_LStringW& text) const {
  // Symbol and separator are mapped like the text, so a format with a no-break space also accepts
  // an ordinary blank.
  const std::wstring typed = AsTyped(std::wstring(text)), symbol = AsTyped(std::wstring(m_symbol));
  const wchar_t thousandSeparator = AsTyped(m_thousandSeparator);
  std::wstring_view rest = typed;
  const auto trim = [&] {
    while (rest.starts_with(L' ')) rest.remove_prefix(1);
    while (rest.ends_with(L' ')) rest.remove_suffix(1);
  };
  trim();
  // The symbol may be missing. If it was there, the second trim takes the blank between it and the
  // number.
  if (rest.ends_with(symbol)) rest.remove_suffix(symbol.size());
  trim();
  const std::size_t point = std::min(rest.find(m_decimalSeparator), rest.size());
  std::wstring number(rest.substr(0, point));
  if (thousandSeparator && std::erase(number, thousandSeparator)) {
    std::wstring grouped = number;
    // Grouping the bare digits again shows whether the separators stood in the right places: with
    // a point as separator "1.234" passes, but "1.23" gives 123, which has no separator, and is
    // refused.
    Group(grouped, thousandSeparator);
    // The first digit other than 0 must come before the first 0. "0.125" would pass the comparison
    // and be read as 125.
    const bool isThousands = number.find_first_of(L"123456789") < number.find(L'0');  // 0.125 has another separator
    if (grouped != rest.substr(0, point) || !isThousands) return {};
  }
  if (point < rest.size()) (number += L'.') += rest.substr(point + 1);

  const std::size_t sign = number.starts_with(L'-') || number.starts_with(L'+');
  const auto digits = std::count_if(number.begin(), number.end(), YIsDigit);
  // Digits, a leading sign and one point must make up the whole text: "-1234.5" has 5 + 1 + 1 = 7
  // characters. "12-", a second decimal separator or an exponent leaves a character over.
  const bool isNumber = digits > 0 && digits + sign + (point < rest.size()) == number.size();
  return isNumber ? Y_LStringW(number) : Y_LStringW();
}

Y_LStringW Y_NumberBaseFormat::ToString(double value) const { return Dress(MakeString(value, m_decimals)); }
bool Y_NumberBaseFormat::FromString(const Y_LStringW& text, double& value) const {
  return Undress(text).ToDouble(value);
}

void Y_NumberBaseFormat::GetReport(Y_Report& report) const {
  report.AddNode(L"NumberFormat", true);
  report.AddString(ToString(-1234.5));  // shows separators, decimals and symbol at once
  report.AddNode(L"NumberFormat", false);
}

Y_LStringW Y_CurrencyFormat::ToString(Y_Currency value) const {
  const int decimals = GetNbrOfDecimals();
  Y_LStringW number = value.Round(decimals).ToString(L'.', decimals);
  // Adds a zero for each place beyond the fourth, so 6 decimals get two. It has to happen before
  // Dress, which may put a symbol behind the number.
  for (int places = 4; places < decimals; ++places) number += L"0";
  return Dress(number);
}
Y_Currency Y_CurrencyFormat::ToCurrency(const Y_LStringW& text) const {
  Y_Currency value;
  value.FromString(Undress(text));
  return value;
}

// ------------------------------------------------------------------------------------------------ dates

Y_LStringW Y_DateFormat::Fill(Y_Date date, Y_Time time) const {
  std::wstring_view rest = m_pattern;
  // Beside a week the year must be the one that the week belongs to: by ISO 8601, 1 January 2027
  // lies in week 53 of 2026.
  const bool hasWeek = rest.find(L"@WW@") != rest.npos;
  const struct {
    std::wstring_view token;
    int value;
  } parts[] = {{L"yyyy", hasWeek ? date.GetKWYear() : date.GetYear()},
               {L"MM", date.GetMonth()},
               {L"dd", date.GetDay()},
               {L"@WW@", date.GetKW()},
               {L"HH", time.GetHour()},
               {L"mm", time.GetMinute()},
               {L"ss", time.GetSecond()}};
  std::wstring text;
  while (!rest.empty()) {
    const auto* part = std::find_if(std::begin(parts), std::end(parts),
                                    [&](const auto& candidate) { return rest.starts_with(candidate.token); });
    // What begins no token is copied as it stands. Case matters: "MM" is the month, "mm" the
    // minute.
    if (part == std::end(parts)) {
      text += rest.front();
      rest.remove_prefix(1);
      continue;
    }
    const int highest = part->token == L"yyyy" ? 1000 : 10;
    // Writes a fixed width with leading zeros: month 7 gives 7 / 10 % 10 = 0 and 7 / 1 % 10 = 7,
    // so "07".
    for (int unit = highest; unit; unit /= 10) text += wchar_t(L'0' + part->value / unit % 10);
    rest.remove_prefix(part->token.size());
  }
  return Y_LStringW(text);
}

// An invalid date gives empty text instead of a pattern filled with meaningless digits.
Y_LStringW Y_DateFormat::ToString(Y_Date date) const { return date.IsValid() ? Fill(date, {}) : Y_LStringW(); }
Y_LStringW Y_DateFormat::ToString(Y_DateTime dateTime) const {
  return dateTime.IsValid() ? Fill(dateTime.GetDate(), dateTime.GetTime()) : Y_LStringW();
}

// ------------------------------------------------------------------------------------------------ servers

std::shared_ptr<const Y_FormatBase> Y_FormatServer::Find(const Key& key) const {
  const std::lock_guard guard(m_lock);
  const auto found = m_formats.find(key);
  // The pointer is copied while the lock is held; after that the caller uses the format without
  // it.
  return found == m_formats.end() ? nullptr : found->second;
}
void Y_FormatServer::Keep(const Key& key, std::shared_ptr<const Y_FormatBase> format) {
  const std::lock_guard guard(m_lock);
  // Replaces a format under the same key. Callers that hold the former one keep it alive until
  // they let go.
  m_formats.insert_or_assign(key, std::move(format));
}

Y_FormatServer& YGetFormatServer() {
  static Y_FormatServer server;
  return server;
}

const IComparator* Y_LanguageSettings::GetComparator() const {
  // Has no state and lives until the program ends, so all callers share it and none may delete it.
  static const struct : IComparator {
    int Compare(const Y_LStringW& left, const Y_LStringW& right) const override { return left.Compare(right); }
  } exact;
  return &exact;
}
const Y_LanguageSettings& YGetLanguageSettings() {
  static const Y_LanguageSettings settings;
  return settings;
}
