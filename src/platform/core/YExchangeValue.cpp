/*
 * Holds one typed value in a variant and hands it out as whichever type a caller asks for. A
 * request is met by the value itself when the types match and by a null when it is null; otherwise
 * the value is written as text and parsed, first strictly, then in the spellings of other
 * programs. A text that fits neither way gives a hint and raises a counter kept per thread.
 * YReadItem compares that counter before and after a read callback, so one failed conversion fails
 * the whole read, while YReadDispensable puts the counter back.
 */
#include <cmath>

#include "platform/core/YArchive.h"
#include "platform/core/YBase64.h"
#include "platform/core/YCharacters.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YReadDispensable.h"

// Chooses the alternative that the variant starts with; GetType and FromString go by it from then
// on. A number outside the enumeration ends up as a string.
static Y_DataValue NullOf(AT_DataType type) {
  switch (type) {
    case AT_DataType::String: return X_String();
    case AT_DataType::Int32: return X_Int32();
    case AT_DataType::Double: return X_Double();
    case AT_DataType::Bool: return X_Bool();
    case AT_DataType::Id: return X_Id();
    case AT_DataType::Date: return X_Date();
    case AT_DataType::DateTime: return X_DateTime();
    case AT_DataType::Blob: return X_Blob();
    case AT_DataType::Currency: return X_Currency();
  }
  return X_String();
}

Y_ExchangeValue::Y_ExchangeValue(const Y_LStringW& name, AT_DataType type)
    : Y_ExchangeItem(name, AT_Kind::Value), m_value(NullOf(type)) {}

bool Y_ExchangeValue::IsNull() const {
  return std::visit([](const auto& value) { return value.IsNull(); }, m_value);
}

AT_DataType Y_ExchangeValue::GetType() const {  // the numbers follow the variant but for the last
  // Index 0 is type number 1, so a new alternative must stand in the variant one place below the
  // number of its type, or be treated apart as the currency is.
  return std::holds_alternative<X_Currency>(m_value) ? AT_DataType::Currency : AT_DataType(m_value.index() + 1);
}

static Y_LStringW TextOf(const X_Blob& blob) {
  // A null blob becomes empty text, which FromText turns back into a null blob.
  return blob.IsNull() ? Y_LStringW() : Y_LStringW::FromUtf8(YToBase64(blob.ToKArchiveSC()->Pack()));
}
template <class T>
static Y_LStringW TextOf(const X_DataType<T>& value) {
  return value.ToString();
}

static bool FromText(X_Blob& blob, const Y_LStringW& text) {
  // Reset first, so that a text that cannot be decoded or unpacked leaves a null instead of the
  // former content. Empty text is a valid null; for other text a null means failure.
  blob = X_Blob();
  if (text.IsEmpty()) return true;
  const auto packed = YFromBase64(text.ToUtf8());
  Y_Error reason;
  if (packed) blob = X_Blob(Y_Archive::Unpack(*packed, reason));
  return !blob.IsNull();
}
template <class T>
static bool FromText(X_DataType<T>& value, const Y_LStringW& text) {
  return value.FromString(text);
}

// What was divided by zero, or never set, would make a price 0.00. The greatest number in use is a rate that carries a
// price, see Y_DBPreisBerechner.
static bool IsUsable(const X_Double& number) { return std::abs(number.GetValue()) < 1e35; }
static bool IsUsable(const auto&) { return true; }

// Other programs write a time or a zone with every date, decimals with every number ("2.00" pieces), and "True".
static bool FromForeignText(X_Date& date, const Y_LStringW& text) {
  const std::wstring_view all = text;
  // The search starts at place 10, behind the date, so the hyphens inside it do not count as a
  // zone: "2027-03-15T08:30:00" becomes "2027-03-15". Without a match the whole text is parsed.
  return date.FromString(Y_LStringW(all.substr(0, all.find_first_of(L"T Z+-", std::size("2027-03-15") - 1))));
}
static bool FromForeignText(X_DateTime& time, const Y_LStringW& text) {
  const std::wstring_view all = text;
  // Here "T" and the blank stay, since the time follows them: "2027-03-15T08:30:00+01:00" is cut
  // to "2027-03-15T08:30:00", the hour as it was written.
  return time.FromString(Y_LStringW(all.substr(0, all.find_first_of(L"Z+-", std::size("2027-03-15") - 1))));
}
static bool FromForeignText(X_Int32& value, const Y_LStringW& text) {
  X_Double number;
  // The limit lies below the largest 32-bit integer, so the cast is always defined; NaN fails the
  // comparison too.
  const bool isNumber = number.FromString(text) && std::abs(number.GetValue()) < 1e9;
  if (isNumber) value = std::int32_t(number.GetValue());
  // Only whole numbers pass: "2.00" gives 2, but 2.5 is cut to 2, which differs from 2.5 and is
  // refused.
  return isNumber && value.GetValue() == number.GetValue();
}
static bool FromForeignText(X_Currency& value, const Y_LStringW& text) {
  X_Double number;
  const bool isNumber = number.FromString(text) && std::abs(number.GetValue()) < 1e9;
  if (isNumber) value = Y_Currency::FromDouble(number.GetValue());
  return isNumber;
}
static bool FromForeignText(X_Bool& value, const Y_LStringW& text) { return value.FromString(text.ToLower()); }
// Strings, doubles, ids and blobs have no second spelling.
static bool FromForeignText(auto&, const Y_LStringW&) { return false; }

// Readers look only at whether it changed, not at its value. Being per thread, it is untouched by
// conversions that other threads make meanwhile.
static thread_local unsigned s_unconverted = 0;  // values so far

template <class X>
std::optional<X> Y_ExchangeValue::Convert() const {
  // A double of 1e35 or more, infinity or NaN does not return here. It runs on to the end and is
  // refused there, even when a double was asked for.
  if (const X* own = std::get_if<X>(&m_value); own && IsUsable(*own)) return *own;
  // A null converts to a null of every type without a hint, so an unset value does not fail a
  // read.
  if (IsNull()) return X();
  if constexpr (std::same_as<X, X_Date>) {
    if (const auto* time = std::get_if<X_DateTime>(&m_value)) return X(time->GetValue().GetDate());
  }
  if constexpr (std::same_as<X, X_Currency>) {  // the text of a very small number has an exponent
    const auto* number = std::get_if<X_Double>(&m_value);
    if (number && std::abs(number->GetValue()) < 1) return X(Y_Currency::FromDouble(number->GetValue()));
  }
  const Y_LStringW all = std::visit([](const auto& own) { return TextOf(own); }, m_value);
  // A string is returned before the trimming, with the blanks at its ends.
  if constexpr (std::same_as<X, X_String>) return X(all);
  const Y_LStringW text = YTrim(all);  // a module may answer from a column of fixed width
  X value;
  if (FromText(value, text) && IsUsable(value)) return value;
  if (FromForeignText(value, text)) return value;
  // The hint names the item and the text. The counter makes YReadItem fail even if the callback
  // ignores the empty result and answers true.
  YGetActiveErrorHandler().HandleHint(L"YCORE_ERR_XVALUE_FORMAT", {GetName(), YExcerpt(text)});
  ++s_unconverted;
  return std::nullopt;
}
// The body of the template is known only here, so each type that other sources convert to needs
// its line, or they will not link.
template std::optional<X_String> Y_ExchangeValue::Convert() const;
template std::optional<X_Int32> Y_ExchangeValue::Convert() const;
template std::optional<X_Double> Y_ExchangeValue::Convert() const;
template std::optional<X_Bool> Y_ExchangeValue::Convert() const;
template std::optional<X_Id> Y_ExchangeValue::Convert() const;
template std::optional<X_Date> Y_ExchangeValue::Convert() const;
template std::optional<X_DateTime> Y_ExchangeValue::Convert() const;
template std::optional<X_Blob> Y_ExchangeValue::Convert() const;
template std::optional<X_Currency> Y_ExchangeValue::Convert() const;

Y_LStringW Y_ExchangeValue::GetStringValue() const { return Get<X_String>().GetValue(); }
bool Y_ExchangeValue::GetBoolValue() const { return Get<X_Bool>().GetValue(); }
int Y_ExchangeValue::GetInt32Value() const { return Get<X_Int32>().GetValue(); }
double Y_ExchangeValue::GetDoubleValue() const {  // also the infinite rates of print data
  // A stored double skips Convert, which would refuse 1e35 or more and count it as unconverted.
  const X_Double* own = std::get_if<X_Double>(&m_value);
  return own ? own->GetValue() : Get<X_Double>().GetValue();
}
Y_Currency Y_ExchangeValue::GetCurrencyValue() const { return Get<X_Currency>().GetValue(); }
Y_ID Y_ExchangeValue::GetKidValue() const { return Get<X_Id>().GetValue(); }
Y_Date Y_ExchangeValue::GetDateValue() const { return Get<X_Date>().GetValue(); }
X_Blob Y_ExchangeValue::GetBlobValue() const { return Get<X_Blob>(); }
bool Y_ExchangeValue::FromString(const Y_LStringW& text) {
  // Parses into the type already held and never changes it. Only the strict spelling counts, and a
  // failure is told by the result alone, without hint or counter.
  return std::visit([&](auto& value) { return FromText(value, text); }, m_value);
}

static bool Judge(const Y_ExchangeItem* item, const std::function<bool()>& read,
                  const std::function<bool()>& hasReason) {
  // Taken before the callback runs. Success needs both its true and an unchanged counter; on
  // failure the general error is reported only if hasReason finds no better one.
  const unsigned unconverted = s_unconverted;
  if (read() && s_unconverted == unconverted) return true;
  if (hasReason()) return false;
  return item ? YReportError(L"YCORE_ERR_XITEM_INCOMPLETE", {YExcerpt(item->GetName())})
              : YReportError(L"YCORE_ERR_XITEM_NONE");
}

bool YReadItem(const Y_ExchangeItem* item, const std::function<bool()>& read) {
  // The count is captured while the arguments are built, so before Judge calls read, and any
  // report made during the read serves as the reason.
  return Judge(item, read, [before = YCountReports()] { return YCountReports() != before; });
}

bool YReadItem(const Y_ExchangeItem* item, Y_Error& error, const std::function<bool()>& read) {
  const Y_ErrorHandlerCookie cookie(error);
  return Judge(item, read, [&] { return !error.IsEmpty(); });
}

void YReadDispensable(const std::function<void()>& read) {
  const unsigned unconverted = s_unconverted;
  read();
  // Conversions that failed inside are forgotten, so a YReadItem around this call can still
  // succeed. Their hints have been given all the same.
  s_unconverted = unconverted;
}
