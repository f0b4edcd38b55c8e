#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YFileName.h"
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

// Writes one .xlsx file. Rows and columns count from 1; writes fail while no file is connected.
class Y_ExcelWrapper {
 public:
  Y_ExcelWrapper();
  ~Y_ExcelWrapper();  // without Disconnect there is no file
  // A name with a folder is the file itself, replaced at the end. A bare name gives a new file in the temporary folder.
  bool Connect(const Y_LStringW& name, Y_Error& error);
  bool SetSheet(Y_Error& error, const Y_LStringW& name);  // a new sheet; without it there is one
  // A text that no cell can hold, as the preliminary remarks of a tender, ends in "..." there.
  bool SetValue(Y_Error& error, int row, int column, const Y_DataValue& value, const Y_FormatBase* format = nullptr);
  bool SetRow(Y_Error& error, int row, const Y_String_Array& texts);
  bool Close(Y_Error& error);  // puts the file in its place
  bool Disconnect();           // puts the file in its place and hands it to IScreenHost::OpenDocument
  const Y_FileName& GetFileName() const { return m_file; }

 private:
  class Book;
  Y_FileName m_file;
  std::unique_ptr<Book> m_book;
};
