#pragma once
#include <mutex>

#include "platform/core/XDataType.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"
#include "platform/screen/IRTFStream.h"

class Y_FieldValue {  // empty, text, int, double, bool, date, rich text or amount
 public:
  using Value = std::variant<std::monostate, Y_LStringW, int, double, bool, X_Date, IRTFStream, Y_Currency>;
  void SetStringValue(const Y_LStringW& value) { m_value = value; }
  void SetInt32Value(int value) { m_value = value; }
  void SetDoubleValue(double value) { m_value = value; }
  void SetBoolValue(bool value) { m_value = value; }
  void SetDateValue(const X_Date& value) { m_value = value; }
  void SetRTFTextValue(const IRTFStream& value) { m_value = value; }
  void SetCurrencyValue(Y_Currency value) { m_value = value; }
  void Set(Value value) { m_value = std::move(value); }
  const Value& Get() const { return m_value; }
  bool IsEmpty() const { return std::holds_alternative<std::monostate>(m_value); }
  void SetEmpty() { m_value = std::monostate(); }
  Y_LStringW ToString() const;                                 // plain text, as no region in particular writes it
  IRTFStream ToRichText(const IFormatContext* context) const;  // as the context's region writes it; it may be null
 private:
  Value m_value;
};
class IFormatContext : public IObject {  // language and region of one print; trade's Y_FormatContext is one
  Y_CLASS(IFormatContext)
  virtual Y_LStringW GetISOLanguageCode() const = 0;
  virtual Y_LStringW GetValueFormatted(const Y_FieldValue& value) const = 0;  // as the region writes it
};
class Y_FieldContainerInfo : public IObject {  // context of a request; subclasses add fields
  Y_CLASS(Y_FieldContainerInfo)
  explicit Y_FieldContainerInfo(const IFormatContext* context) : m_context(context) {}
  virtual const IFormatContext* GetFormatContext() const { return m_context; }  // may be null
 private:
  const IFormatContext* m_context;  // not owned
};
// A mark in a text and the value that stands in its place.
class Y_FieldContainerItem {
 public:
  explicit Y_FieldContainerItem(const Y_LStringW& keyPath) : m_keyPath(keyPath) {}
  const Y_LStringW& GetKeyPath() const { return m_keyPath; }
  Y_FieldValue& GetValue() { return m_value; }
  const Y_FieldValue& GetValue() const { return m_value; }
  void EmptyValue() { m_value.SetEmpty(); }
  static bool IsKeyForChild(const Y_LStringW& key);  // HEAD\REST
  static bool SplitKey(const Y_LStringW& key, Y_LStringW& head, Y_LStringW& rest);
  static bool IsKeyForSequence(const Y_LStringW& key);                                // NAME[]
  static bool SplitSequenceKey(const Y_LStringW& key, Y_LStringW& name, int& index);  // NAME[3]
  static bool CompareKeys(const Y_LStringW& key, const Y_LStringW& mark) {            // ignores case
    return key.Length() == mark.Length() && key.CompareNoCase(mark) == 0;
  }

 private:
  Y_LStringW m_keyPath;
  Y_FieldValue m_value;
};
class Y_FieldContainer : public Y_ObjArray<Y_FieldContainerItem> {
 public:
  Y_FieldContainerItem& AddField(const Y_LStringW& keyPath);              // the item of that key, made when missing
  const Y_FieldContainerItem* GetField(const Y_LStringW& keyPath) const;  // null: none
  static Y_LStringW GetSeparatorForKeyPath() { return L"\\"; }
};
class Y_FieldContainerDef {  // the marks that one kind of text may contain
 public:
  explicit Y_FieldContainerDef(const Y_LStringW& key) : m_key(key) {}
  const Y_LStringW& GetKey() const { return m_key; }
  void AddField(const Y_LStringW& keyPath);  // "HEAD\" stands for every mark below HEAD
  bool ContainsField(const Y_LStringW& keyPath) const;
  bool InitFieldContainer(Y_FieldContainer& container) const;  // one empty item per mark; every "HEAD\" is left out
 private:
  Y_LStringW m_key;
  Y_String_Array m_fields;
};
class Y_FieldContainerDefServer {  // definitions live until the program ends
 public:
  static Y_FieldContainerDefServer& GetInstance();
  const Y_FieldContainerDef* GetDef(const Y_LStringW& name) const;                     // null when unknown
  void RegisterDef(const Y_LStringW& name, std::unique_ptr<Y_FieldContainerDef> def);  // the first one stays
 private:
  mutable std::mutex m_lock;
  std::map<Y_LStringW, std::unique_ptr<const Y_FieldContainerDef>> m_defs;
};
