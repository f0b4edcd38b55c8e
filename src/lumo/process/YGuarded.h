#pragma once
#include "platform/core/YException.h"

// Does work on data from outside, which may throw. An exception ends it with false, and with its words as details
// below the message.
template <class Work>
bool YGuarded(Y_Error& error, const Y_ErrorItem& message, Work work) {
  Y_Error reason;
  try {
    return work();
  } catch (const Y_InfoException& exception) {
    YCORE_ReportInfoException(reason, exception);
  } catch (...) {
    YCORE_ReportUncaughtException(reason, L"...");
  }
  error.AddTailError(message);
  error.AddTailDetailError(reason);
  return false;
}
