#pragma once
#include "platform/core/YErrorLog.h"

// Log the reason why a step fails as an error, answer false; as with an Y_Error.
bool YFail(Y_ErrorLog& log, const Y_LStringW& key, const Y_StringParam_List& params = {}, const Y_Error& details = {});
bool YFail(Y_ErrorLog& log, const Y_Error& reasons);
Y_Error YAsError(const Y_ErrorLog& log);  // every entry, in order

// The end of a step that has filled a log. When it has failed, the entries are its reasons and go into error. When it
// has succeeded, it went on without something: the user learns of that in hints. Answers done.
bool YEndStep(bool done, const Y_ErrorLog& log, Y_Error& error);
