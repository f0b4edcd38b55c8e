#pragma once
#include "platform/core/YID.h"
#include "platform/fwd.h"

class Y_FormatBase {
 public:
  virtual ~Y_FormatBase() = default;
};
class Y_NumberBaseFormat : public Y_FormatBase {
 public:
  void SetNbrOfDecimals(int decimals);                 // new: 2
  int  GetNbrOfDecimals() const;
  void SetDecimalSeparator(wchar_t separator);         // new: '.'
  wchar_t GetDecimalSeparator() const;
  void SetThousandSeparator(wchar_t separator);        // new: 0, no grouping
  wchar_t GetThousandSeparator() const;
  void SetSymbol(const Y_LStringW& symbol);            // stands behind the number, after a blank
  const Y_LStringW& GetSymbol() const;
  Y_LStringW ToString(double value) const;
  bool FromString(const Y_LStringW& text, double& value) const;  // reads what ToString writes
};
class Y_CurrencyFormat : public Y_NumberBaseFormat {
 public:
  using Y_NumberBaseFormat::ToString;
  Y_LStringW ToString(Y_Currency value) const;
  Y_Currency ToCurrency(const Y_LStringW& text) const;  // unreadable: zero
};
class Y_DateFormat : public Y_FormatBase {
 public:
  explicit Y_DateFormat(const Y_LStringW& pattern);    // yyyy MM dd HH mm ss @WW@; other characters stand
  Y_LStringW ToString(Y_Date date) const;
  Y_LStringW ToString(Y_Time time) const;
  Y_LStringW ToString(Y_DateTime dateTime) const;
};
using Y_TimeFormat = Y_DateFormat;

class Y_FormatServer {
 public:
  template <class F> std::shared_ptr<const F> GetFormat(const Y_LStringW& name) const;  // null: none of this kind
  template <class F> std::shared_ptr<const F> RegisterFormat(const Y_LStringW& name, F format);
};
Y_FormatServer& YGetFormatServer();

class IComparator {
 public:
  virtual ~IComparator() = default;
  virtual int Compare(const Y_LStringW& left, const Y_LStringW& right) const = 0;
};
class Y_LanguageSettings {
 public:
  const IComparator* GetComparator() const;            // exact, as Y_LStringW::Compare
};
const Y_LanguageSettings& YGetLanguageSettings();
