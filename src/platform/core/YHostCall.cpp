/*
 * Sends the host progress, status text and the question whether to abort, each through YTellHost,
 * where an exception ends.
 */
#include "platform/core/YHostCall.h"

#include "platform/core/IWorkerThread.h"
#include "platform/core/YErrorHandler.h"

namespace {
// A count and not a flag: the end of an inner call leaves the outer one running.
thread_local int s_calls = 0;  // a module may ask others
}  // namespace

Y_HostCall::Y_HostCall() { ++s_calls; }
Y_HostCall::~Y_HostCall() { --s_calls; }
bool Y_HostCall::IsRunning() { return s_calls > 0; }

bool YHasToAbort(const IWorkerThread* thread) {
  bool aborts = false;
  return !YTellHost([&] { aborts = thread && thread->HasToAbort(); }) || aborts;
}

void YReportProgress(IWorkerThread* thread, const Y_LStringW& text, int current, int total, bool ohneWarnung) {
  if (thread) YTellHost([&] { thread->ReportProgress(text, current, total, ohneWarnung); });
}

void YReportProgressAndStatus(IWorkerThread* thread, const Y_LStringW& text, int current, int total, bool ohneWarnung) {
  YReportProgress(thread, text, current, total, ohneWarnung);
  // Shown even when there is no thread.
  YTellHost([&] { YGetActiveErrorHandler().ShowStatusText(text); });
}
