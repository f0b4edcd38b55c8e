#pragma once
#include "platform/core/XDataType.h"
#include "platform/fwd.h"

class Y_DataContainer {                                // one row
 public:
  void SetTableName(const Y_LStringW& name);
  const Y_LStringW& GetTableName() const;
  void AddValue(const Y_DataValue& value);             // the next column
  template <class X> bool GetValue(X& value);  // the next column; false and null: no column left, or another type
  void Reset();                                        // back to the first column
};
