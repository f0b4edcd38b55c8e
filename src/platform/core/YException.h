#pragma once
#include "platform/core/YID.h"
#include "platform/core/YSourceLocation.h"
#include "platform/fwd.h"

class Y_InfoException : public std::exception {        // carries messages out of a load that cannot go on
 public:
  explicit Y_InfoException(Y_Error error, Y_SourceLocation where = Y_SourceLocation::Current());
  const Y_Error& GetError() const;
};
class Y_NullPtrException : public std::exception {};
void YCORE_ReportInfoException(Y_Error& error, const Y_InfoException& exception);
void YCORE_ReportUncaughtException(Y_Error& error, const Y_LStringW& text,
                 Y_SourceLocation where = Y_SourceLocation::Current());
