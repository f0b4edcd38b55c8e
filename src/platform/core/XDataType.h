#pragma once
#include "platform/core/YCurrency.h"
#include "platform/core/YDate.h"
#include "platform/core/YID.h"
#include "platform/core/YRefBasisSC.h"

// A value that may be missing. Null is neither zero nor the empty text; reading it gives the neutral value. A date
// without a day, a time stamp without a time and a double that is no number make a null value.
template <class T>
class X_DataType {  // the value and a flag: 2 to 24 bytes
 public:
  X_DataType() = default;  // null
  X_DataType(T value) {
    if (!IsSet(value)) return;
    m_value = std::move(value);
    m_isSet = true;
  }
  template <class P>
  X_DataType(const P* text)
    requires std::same_as<T, bool>
  = delete;  // a text is no yes/no value
  bool IsNull() const { return !m_isSet; }
  void SetNull() { *this = X_DataType(); }
  const T& GetValue() const { return m_value; }  // T() when null
  const Y_ID& ToKid() const
    requires std::same_as<T, Y_ID>
  {
    return m_value;
  }
  const Y_Currency& ToCurrency() const
    requires std::same_as<T, Y_Currency>
  {
    return m_value;
  }
  double ToDouble() const
    requires std::same_as<T, double>
  {
    return m_value;
  }
  // The text form of messages, XML and files: "12.5", "true", "2024-03-05", "2024-03-05T09:05:07", "INF".
  Y_LStringW ToString() const;                         // empty when null
  bool FromString(const Y_LStringW& text);             // false: malformed, the value becomes null
  bool operator==(const X_DataType&) const = default;  // null equals null only
  Y_ARCHIVE_OPS                                        // a flag byte, then the value unless null

 private:
  static bool IsSet(const T& value) {
    if constexpr (std::same_as<T, Y_Date> || std::same_as<T, Y_DateTime>) return value.IsValid();
    else if constexpr (std::same_as<T, double>) return value == value;
    else return true;
  }
  T m_value{};
  bool m_isSet = false;
};
using X_String = X_DataType<Y_LStringW>;    // 24 bytes
using X_Id = X_DataType<Y_ID>;              // 16; an empty id is not null
using X_Bool = X_DataType<bool>;            // 2
using X_Int32 = X_DataType<std::int32_t>;   // 8
using X_Double = X_DataType<double>;        // 16
using X_Currency = X_DataType<Y_Currency>;  // 16
using X_Date = X_DataType<Y_Date>;          // 8
using X_DateTime = X_DataType<Y_DateTime>;  // 16

// The id of an object; null: there is none.
X_Id YGetKid(const auto& object) { return object ? X_Id(object->GetKid()) : X_Id(); }

class X_Blob {  // 8: shares the archive
 public:
  X_Blob() = default;  // null
  X_Blob(const Y_ArchiveRef& archive) : m_archive(archive) {}
  bool IsNull() const { return !m_archive; }
  const Y_ArchiveRef& ToKArchiveSC() const { return m_archive; }
  bool operator==(const X_Blob& other) const;  // the same bytes
  Y_ARCHIVE_OPS

 private:
  Y_ArchiveRef m_archive;
};

// One value of any type, as exchange items and database rows hold it. The numbers are stored: they never change.
enum class AT_DataType : std::uint8_t { String = 1, Int32, Double, Bool, Id, Date, DateTime, Blob, Currency = 12 };
using Y_DataValue = std::variant<X_String, X_Int32, X_Double, X_Bool, X_Id, X_Date, X_DateTime, X_Blob, X_Currency>;
template <class T, class... Types>
concept Y_OneOf = (std::same_as<T, Types> || ...);
template <class T>
concept Y_DataTyp =  // what a value can be made from, beside a text
    Y_OneOf<T, X_String, X_Int32, X_Double, X_Bool, X_Id, X_Date, X_DateTime, X_Blob, X_Currency, std::int32_t, double,
            bool, Y_ID, Y_Date, Y_DateTime, Y_Currency>;
