#pragma once
#include "platform/core/YException.h"

// Does work on data from outside, which may throw. An exception ends it with false, and with its own words.
template <class Work>
bool YCatching(Y_Error& reasons, Work work) {
  try {
    return work();
  } catch (const Y_InfoException& exception) {
    YCORE_ReportInfoException(reasons, exception);
  } catch (...) {
    YCORE_ReportUncaughtException(reasons, L"...");  // it adds the place, and those words
  }
  return false;
}

// The same, with the words of an exception as details below the message.
template <class Work>
bool YGuarded(Y_Error& error, const Y_ErrorItem& message, Work work) {
  Y_Error exception;
  if (YCatching(exception, work)) return true;
  if (exception.IsEmpty()) return false;
  error.AddTailError(message);
  error.AddTailDetailError(exception);
  return false;
}
