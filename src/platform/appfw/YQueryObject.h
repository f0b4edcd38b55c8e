#pragma once
#include "platform/appfw/YFieldContainer.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"

struct Y_Query {
  enum AT_CompareOperation : std::int32_t { CompareEqual = 0, CompareNotEqual = 1, CompareAny = 9 };
};
class Y_QueryObjectEntry {
 public:
  explicit Y_QueryObjectEntry(const Y_LStringW& fieldKey);
  const Y_LStringW& GetFieldKey() const;
  Y_FIELD(Y_FieldValue, Value)  Y_FIELD(Y_Query::AT_CompareOperation, CompareOperation)  Y_FIELD(int, Combination)
  Y_LStringW GetCombinationTranslatedText() const;
};
class Y_QueryObject : public IObject {
  Y_CLASS(Y_QueryObject)
  void AddEntry(const Y_QueryObjectEntry& entry);
  const Y_ObjArray<Y_QueryObjectEntry>& GetEntries() const;
  bool Matches(const IExportable& object) const;
  // Keeps the order; false without entries
  template <class List> bool Find(const List& objects, List& found, Y_Error& error) const;
};
