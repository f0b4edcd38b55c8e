#include "platform/core/YStepLog.h"

bool YEndStep(bool done, const Y_ErrorLog& log, Y_Error& error) {
  Y_Error entries;
  log.ToError(entries);
  if (done) YGetActiveErrorHandler().HandleHints(entries);
  else error.AddTailError(entries);
  return done;
}
