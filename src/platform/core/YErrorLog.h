#pragma once
#include "platform/core/YError.h"
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

enum AT_ErrorType { AT_Error = 1, AT_Warning = 2, AT_Hint = 4, AT_Heading = 8 };
struct Y_ErrorLogEntry {
  AT_ErrorType Type;
  Y_Error Message;
  const Y_Error& GetMessageEntry() const { return Message; }
};

// What a long run has to say, in order: errors, warnings and hints under headings.
class Y_ErrorLog : public Y_ObjArray<Y_ErrorLogEntry> {
 public:
  void AddHeading(const Y_LStringW& text);
  void AddError(const Y_Error& error);  // the three ignore an empty collector
  void AddWarning(const Y_Error& error);
  void AddHint(const Y_Error& error);
  bool IsEmpty() const;  // no error, warning or hint; headings do not count
  int GetNbrOfErrors() const;
  int GetNbrOfWarnings() const;
  int GetNbrOfHints() const;
  void CopyToErrorLog(Y_ErrorLog& target) const { Y_ErrorLog(*this).MoveToErrorLog(target); }  // appends
  void MoveToErrorLog(Y_ErrorLog& target);  // appends; this log is empty afterwards
  void ToError(Y_Error& error) const;       // every entry, in order
  void ToReport(Y_Report& report) const;    // one table, headings as head rows
  Y_EXCHANGE_OPS
};
struct Y_TitledErrorLog {
  Y_LStringW Title;
  Y_ErrorLog Log;
};
class Y_ErrorLogList : public Y_ObjArray<Y_TitledErrorLog> {
 public:
  void AddTailErrorLog(Y_ErrorLog log, const Y_LStringW& title);
  int GetNbrOfWarnings() const;
};
struct Y_ErrorLogListViewer {
  static void ViewErrorLogList(const Y_ErrorLogList& list, const Y_LStringW& title);
};
