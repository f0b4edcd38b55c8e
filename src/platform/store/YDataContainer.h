#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YLStringW.h"
#include "platform/fwd.h"

class Y_DataContainer {  // one row
 public:
  void SetTableName(const Y_LStringW& name) { m_tableName = name; }
  const Y_LStringW& GetTableName() const { return m_tableName; }
  void AddValue(const Y_DataValue& value) { m_values.push_back(value); }  // the next column
  template <class X>
  bool GetValue(X& value);      // the next column; false and null: no column left, or another type
  void Reset() { m_next = 0; }  // back to the first column
  const std::vector<Y_DataValue>& GetValues() const { return m_values; }
  Y_FLAG(Is, Damaged)  // a value could not be read and is null here; the database refuses to store such a row

 private:
  Y_LStringW m_tableName;
  std::vector<Y_DataValue> m_values;
  std::size_t m_next = 0;
};

template <class X>
bool Y_DataContainer::GetValue(X& value) {
  const X* stored = m_next < m_values.size() ? std::get_if<X>(&m_values[m_next++]) : nullptr;
  value = stored ? *stored : X();
  return stored != nullptr;
}
