#pragma once
#include "platform/core/YCurrency.h"
#include "platform/core/YDate.h"
#include "platform/core/YID.h"
#include "platform/core/YRefBasisSC.h"
#include "platform/fwd.h"

template <class T> class X_DataType {                  // the value and a flag: 2 to 24 bytes
 public:
  X_DataType() = default;                              // null
  X_DataType(T value);
  template <class P> X_DataType(const P* text) requires std::same_as<T, bool> = delete;  // a text is no yes/no value
  bool IsNull() const;
  void SetNull();
  const T& GetValue() const;                           // T() when null
  const Y_ID& ToKid() const requires std::same_as<T, Y_ID>;
  const Y_Currency& ToCurrency() const requires std::same_as<T, Y_Currency>;
  double ToDouble() const requires std::same_as<T, double>;
  Y_LStringW ToString() const;                         // empty when null
  bool FromString(const Y_LStringW& text);             // false: malformed, the value becomes null
  bool operator==(const X_DataType&) const = default;  // null equals null only
  Y_ARCHIVE_OPS                                        // a flag byte, then the value unless null
};
using X_String   = X_DataType<Y_LStringW>;             // 24 bytes
using X_Id       = X_DataType<Y_ID>;                   // 16
using X_Bool     = X_DataType<bool>;                   // 2
using X_Int32    = X_DataType<std::int32_t>;           // 8
using X_Double   = X_DataType<double>;                 // 16
using X_Currency = X_DataType<Y_Currency>;             // 16
using X_Date     = X_DataType<Y_Date>;                 // 8
using X_DateTime = X_DataType<Y_DateTime>;             // 16
class X_Blob {                                         // 8: shares the archive
 public:
  X_Blob() = default;                                  // null
  X_Blob(const Y_ArchiveRef& archive);
  bool IsNull() const;
  const Y_ArchiveRef& ToKArchiveSC() const;
  bool operator==(const X_Blob& other) const;          // the same bytes (10.119)
  Y_ARCHIVE_OPS
};
// One value of any type, as exchange items and database rows hold it. 1 and 12 are fixed (18.119).
enum class AT_DataType : std::uint8_t { String = 1, Int32, Double, Bool, Id, Date, DateTime, Blob, Currency = 12 };
using Y_DataValue = std::variant<X_String, X_Int32, X_Double, X_Bool, X_Id, X_Date, X_DateTime, X_Blob, X_Currency>;
template <class T, class... Types> concept Y_OneOf = (std::same_as<T, Types> || ...);
template <class T> concept Y_DataTyp =                 // what a value can be made from, beside a text
    Y_OneOf<T, X_String, X_Int32, X_Double, X_Bool, X_Id, X_Date, X_DateTime, X_Blob, X_Currency,
            std::int32_t, double, bool, Y_ID, Y_Date, Y_DateTime, Y_Currency>;
