#pragma once
#include "platform/fwd.h"

// Lives while this thread calls the host: a module answers, or the user reads a message, is asked, or sees the
// progress. Either may replace meanwhile what the caller goes on with.
class Y_HostCall {
 public:
  Y_HostCall();
  ~Y_HostCall();
  Y_HostCall(const Y_HostCall&) = delete;
  static bool IsRunning();
};

// The progress window; null: there is none.
bool YHasToAbort(const IWorkerThread* thread);
void YReportProgress(IWorkerThread* thread, const Y_LStringW& text, int current, int total, bool ohneWarnung);
void YReportProgressAndStatus(IWorkerThread* thread, const Y_LStringW& text, int current, int total, bool ohneWarnung);
