#pragma once
#include "platform/core/YError.h"
#include "platform/core/YSourceLocation.h"
#include "platform/fwd.h"

class Y_InfoException : public std::exception {  // carries messages out of a load that cannot go on
 public:
  explicit Y_InfoException(Y_Error error, Y_SourceLocation where = Y_SourceLocation::Current());
  const Y_Error& GetError() const { return m_error; }
  const Y_SourceLocation& GetLocation() const { return m_where; }
  const char* what() const noexcept override { return m_what.c_str(); }

 private:
  Y_Error m_error;
  Y_SourceLocation m_where;
  std::string m_what;  // the messages, for those who know only std::exception
};
class Y_NullPtrException : public std::exception {};
void YCORE_ReportInfoException(Y_Error& error, const Y_InfoException& exception);
// To be called in the catch block: it reports that exception's own words too.
void YCORE_ReportUncaughtException(Y_Error& error, const Y_LStringW& text,
                                   Y_SourceLocation where = Y_SourceLocation::Current());
