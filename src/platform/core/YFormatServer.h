#pragma once
#include <mutex>

#include "platform/core/YDate.h"
#include "platform/fwd.h"

// How values look to people. Formats are values: a copy is an assignment.
class Y_FormatBase {
 public:
  virtual ~Y_FormatBase() = default;
};

class Y_NumberBaseFormat : public Y_FormatBase {
 public:
  void SetNbrOfDecimals(int decimals) { m_decimals = std::clamp(decimals, 0, 20); }  // new: 2
  int GetNbrOfDecimals() const { return m_decimals; }
  void SetDecimalSeparator(wchar_t separator) { m_decimalSeparator = separator; }  // new: '.'
  wchar_t GetDecimalSeparator() const { return m_decimalSeparator; }
  void SetThousandSeparator(wchar_t separator) { m_thousandSeparator = separator; }  // new: 0, no grouping
  wchar_t GetThousandSeparator() const { return m_thousandSeparator; }
  void SetSymbol(const Y_LStringW& symbol) { m_symbol = symbol; }  // stands behind the number, after a blank
  const Y_LStringW& GetSymbol() const { return m_symbol; }

  Y_LStringW ToString(double value) const;
  // Reads what ToString writes, with any number of decimals; grouping and symbol may be left out. Thousands that are
  // grouped otherwise are refused: who types "1.5" where the comma separates decimals does not mean 15.
  bool FromString(const Y_LStringW& text, double& value) const;
  void GetReport(Y_Report& report) const;

 protected:
  Y_LStringW Dress(const Y_LStringW& number) const;  // from "-1234.50"
  Y_LStringW Undress(const Y_LStringW& text) const;  // to "-1234.50"; empty: no number

 private:
  int m_decimals = 2;
  wchar_t m_decimalSeparator = L'.';
  wchar_t m_thousandSeparator = 0;
  Y_LStringW m_symbol;
};

class Y_CurrencyFormat : public Y_NumberBaseFormat {
 public:
  using Y_NumberBaseFormat::ToString;
  Y_LStringW ToString(Y_Currency value) const;
  Y_Currency ToCurrency(const Y_LStringW& text) const;  // unreadable: zero
};

class Y_DateFormat : public Y_FormatBase {
 public:
  // yyyy MM dd HH mm ss @WW@; other characters stand. Beside the week, yyyy is the year that it belongs to.
  explicit Y_DateFormat(const Y_LStringW& pattern) : m_pattern(pattern) {}
  Y_LStringW ToString(Y_Date date) const;  // empty for no date
  Y_LStringW ToString(Y_Time time) const { return Fill({}, time); }
  Y_LStringW ToString(Y_DateTime dateTime) const;

 private:
  Y_LStringW Fill(Y_Date date, Y_Time time) const;
  Y_LStringW m_pattern;
};
using Y_TimeFormat = Y_DateFormat;

// The formats that units, currencies and the user's settings name. A name can stand for a number format and a date
// format; who asks for a number format also gets a currency format. Any thread may ask.
class Y_FormatServer {
 public:
  template <class F>
  std::shared_ptr<const F> GetFormat(const Y_LStringW& name) const {  // null: none of this kind
    return std::dynamic_pointer_cast<const F>(Find({std::derived_from<F, Y_DateFormat>, name}));
  }
  template <class F>
  std::shared_ptr<const F> RegisterFormat(const Y_LStringW& name, F format) {  // replaces
    auto shared = std::make_shared<const F>(std::move(format));
    Keep({std::derived_from<F, Y_DateFormat>, name}, shared);
    return shared;
  }

 private:
  using Key = std::pair<bool, Y_LStringW>;  // a date format; the name
  std::shared_ptr<const Y_FormatBase> Find(const Key& key) const;
  void Keep(const Key& key, std::shared_ptr<const Y_FormatBase> format);

  mutable std::mutex m_lock;
  std::map<Key, std::shared_ptr<const Y_FormatBase>> m_formats;
};
Y_FormatServer& YGetFormatServer();

class IComparator {
 public:
  virtual ~IComparator() = default;
  virtual int Compare(const Y_LStringW& left, const Y_LStringW& right) const = 0;
};
class Y_LanguageSettings {
 public:
  const IComparator* GetComparator() const;  // exact, as Y_LStringW::Compare
};
const Y_LanguageSettings& YGetLanguageSettings();
