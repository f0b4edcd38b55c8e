#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YObject.h"
#include "platform/screen/IRTFStream.h"
#include "platform/fwd.h"

class Y_FieldValue {                                   // empty, text, int, double, bool, date or rich text
 public:
  using Value = std::variant<std::monostate, Y_LStringW, int, double, bool, X_Date, IRTFStream>;
  void SetStringValue(const Y_LStringW& value);
  void SetInt32Value(int value);
  void SetDoubleValue(double value);
  void SetBoolValue(bool value);
  void SetDateValue(const X_Date& value);
  void SetRTFTextValue(const IRTFStream& value);
  const Value& Get() const;
  bool IsEmpty() const;
  void SetEmpty();
};
class IFormatContext : public IObject {  // language and region of one print; trade's Y_FormatContext is one
  Y_CLASS(IFormatContext)
  virtual Y_LStringW GetISOLanguageCode() const = 0;
  virtual Y_LStringW GetValueFormatted(const Y_FieldValue& value) const = 0;  // as the region writes it
};
class Y_FieldContainerInfo : public IObject {  // context of a request; subclasses add fields
  Y_CLASS(Y_FieldContainerInfo)
  explicit Y_FieldContainerInfo(const IFormatContext* context);
  virtual const IFormatContext* GetFormatContext() const;  // may be null
};
class Y_FieldContainerItem {
 public:
  explicit Y_FieldContainerItem(const Y_LStringW& keyPath);
  const Y_LStringW& GetKeyPath() const;
  Y_FieldValue& GetValue();                            // also const
  const Y_FieldValue& GetValue() const;
  void EmptyValue();
  static bool IsKeyForChild(const Y_LStringW& key);    // HEAD\REST
  static bool SplitKey(const Y_LStringW& key, Y_LStringW& head, Y_LStringW& rest);
  static bool IsKeyForSequence(const Y_LStringW& key);  // NAME[]
  static bool SplitSequenceKey(const Y_LStringW& key, Y_LStringW& name, int& index);  // NAME[3]
  static bool CompareKeys(const Y_LStringW& key, const Y_LStringW& mark);  // ignores case
};
class Y_FieldContainer : public Y_ObjArray<Y_FieldContainerItem> {
 public:
  Y_FieldContainerItem& AddField(const Y_LStringW& keyPath);  // the item of that key, made when missing
  static Y_LStringW GetSeparatorForKeyPath();          // "\"
};
class Y_FieldContainerDef {                            // the marks that one kind of text may contain
 public:
  explicit Y_FieldContainerDef(const Y_LStringW& key);
  const Y_LStringW& GetKey() const;
  void AddField(const Y_LStringW& keyPath);
  bool ContainsField(const Y_LStringW& keyPath) const;
  bool InitFieldContainer(Y_FieldContainer& container) const;  // one empty item per mark
};
class Y_FieldContainerDefServer {
 public:
  static Y_FieldContainerDefServer& GetInstance();
  const Y_FieldContainerDef* GetDef(const Y_LStringW& name) const;  // null when unknown
  void RegisterDef(const Y_LStringW& name, std::unique_ptr<Y_FieldContainerDef> def);  // the first one stays
};
