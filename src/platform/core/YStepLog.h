#pragma once
#include "platform/core/YErrorLog.h"

// The end of a step that has filled a log. When it has failed, the entries are its reasons and go into error. When it
// has succeeded, it went on without something: the user learns of that in hints. Answers done.
bool YEndStep(bool done, const Y_ErrorLog& log, Y_Error& error);
