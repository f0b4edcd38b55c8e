/*
 * Passes the reasons of a step between a log and an Y_Error. A failed step hands its entries to
 * the caller's error, a successful one shows them as hints.
 */
#include "platform/core/YStepLog.h"

#include "platform/core/YErrorHandler.h"

bool YFail(Y_ErrorLog& log, const Y_LStringW& key, const Y_StringParam_List& params, const Y_Error& details) {
  Y_Error error;
  YFail(error, key, params, details);
  return YFail(log, error);
}
bool YFail(Y_ErrorLog& log, const Y_Error& reasons) {
  log.AddError(reasons);
  return false;
}

Y_Error YAsError(const Y_ErrorLog& log) {
  Y_Error error;
  log.ToError(error);
  return error;
}

bool YEndStep(bool done, const Y_ErrorLog& log, Y_Error& error) {
  if (done) YGetActiveErrorHandler().HandleHints(YAsError(log));
  else log.ToError(error);
  return done;
}
