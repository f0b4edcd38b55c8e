#pragma once
#include "platform/appfw/YFieldContainer.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"

struct Y_Query {
  enum AT_CompareOperation : std::int32_t { CompareEqual = 0, CompareNotEqual = 1, CompareAny = 9 };
};
class Y_QueryObjectEntry {  // compares one field of an object with a value
 public:
  explicit Y_QueryObjectEntry(const Y_LStringW& fieldKey) : m_fieldKey(fieldKey) {}
  const Y_LStringW& GetFieldKey() const { return m_fieldKey; }
  Y_FIELD(Y_FieldValue, Value)
  Y_FIELD(Y_Query::AT_CompareOperation, CompareOperation)
  Y_FIELD(int, Combination)  // with the entry before it; every number means "and"
  Y_LStringW GetCombinationTranslatedText() const;
  bool Matches(const IExportable& object) const;  // one that does not answer the field: only the search for none
 private:
  Y_LStringW m_fieldKey;
};
// Finds objects by their print fields.
class Y_QueryObject : public IObject {
  Y_CLASS(Y_QueryObject)
  void AddEntry(const Y_QueryObjectEntry& entry) { m_entries.push_back(entry); }
  const Y_ObjArray<Y_QueryObjectEntry>& GetEntries() const { return m_entries; }
  bool Matches(const IExportable& object) const;  // every entry does
  // Adds the matching objects in their order; they stay with their owner. False without entries.
  template <class List>
  bool Find(const List& objects, List& found, Y_Error& error) const {
    if (!CheckEntries(error)) return false;
    for (auto* object : objects)
      if (object && Matches(*object)) found.AddTail(object);
    return true;
  }

 private:
  bool CheckEntries(Y_Error& error) const;

  Y_ObjArray<Y_QueryObjectEntry> m_entries;
};
