#pragma once
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"

struct Y_EnumValue {
  Y_LStringW key;
  int dbKey;
};  // the key is also the resource key of the text
struct Y_EnumData {  // constant table, one per enumeration class
  std::span<const Y_EnumValue> values;
  bool forChooser;
};

// A value out of a fixed set. A class of them is a table with one line a value, as in YAtMontageArt.h: its factory, its
// test, its key, and its number in databases, which never changes. A value with a negative number is valid, but not
// listed. A class with more members puts Y_ENUM_BODY into its own body.
class IEnum : public IObject {  // 16 bytes
  Y_CLASS(IEnum)
  Y_LStringW Get() const;                                     // the key; empty text without a value
  bool Set(const Y_LStringW& key, Y_Error* error = nullptr);  // false: unknown, unchanged; an empty text: no value
  Y_LStringW GetT() const { return GetT(Get()); }             // display text
  Y_LStringW GetT(const Y_LStringW& key) const;               // display text of any key of the class
  int GetDBKey() const { return m_row < 0 ? 0 : GetEnumData().values[m_row].dbKey; }  // 0 without a value
  bool IsEmpty() const { return Get().IsEmpty(); }  // no value, or the value with the empty key
  bool GetEnumValues(Y_String_Array& keys) const;
  bool GetTEnumValuesForChooser(Y_String_Array& texts, bool withEmpty) const;
  Y_ARCHIVE_OPS  // the key text
 protected:
  virtual const Y_EnumData& GetEnumData() const = 0;
  std::int16_t m_row = -1;
};

#define Y_ENUM_INDEX(F, P, KEY, DB)   e##F,
#define Y_ENUM_ROW(F, P, KEY, DB)     Y_EnumValue{KEY, DB},
#define Y_ENUM_MEMBERS(F, P, KEY, DB) \
  static Self F() { Self self; self.m_row = e##F; return self; } \
  bool P() const { return m_row == e##F; }
#define Y_ENUM_BODY(Class, VALUES, FORCHOOSER) \
  Y_ENUM_VALUES(Class, VALUES, FORCHOOSER) \
  Class() = default;
#define Y_ENUM_VALUES(Class, VALUES, FORCHOOSER) /* for a class that starts with a value */ \
  using Self = Class; \
  enum { VALUES(Y_ENUM_INDEX) }; \
  static constexpr Y_EnumValue s_values[] = { VALUES(Y_ENUM_ROW) }; \
  static constexpr Y_EnumData s_data{s_values, FORCHOOSER}; \
  const Y_EnumData& GetEnumData() const override { return s_data; } \
  Y_CLASS(Class) \
  explicit Class(const Y_LStringW& key) { Set(key); } \
  bool operator==(const Class& other) const { return m_row == other.m_row; } \
  VALUES(Y_ENUM_MEMBERS)
#define Y_ENUM(Class, VALUES) class Class final : public IEnum { Y_ENUM_BODY(Class, VALUES, true) };
