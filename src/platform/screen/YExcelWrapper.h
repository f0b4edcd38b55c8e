#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

class Y_ExcelWrapper {                                 // writes one .xlsx file with libxlsxwriter
 public:
  bool Connect(const Y_LStringW& name, Y_Error& error);
  bool SetSheet(Y_Error& error, const Y_LStringW& name);  // a new sheet; without it there is one
  bool SetValue(Y_Error& error, int row, int column, const Y_DataValue& value, const Y_FormatBase* format = nullptr);
  bool SetRow(Y_Error& error, int row, const Y_String_Array& texts);
  bool Disconnect();  // puts the file in its place and hands it to IScreenHost::OpenDocument
  const Y_FileName& GetFileName() const;
};
