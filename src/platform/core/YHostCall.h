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

// What the host only shows to its user. False: it threw; the job goes on, or it would leave half of its work.
bool YTellHost(const auto& step) {
  const Y_HostCall call;
  try {
    step();
    return true;
  } catch (...) {
    return false;
  }
}

// The progress window; null: there is none. One that cannot answer ends the job.
bool YHasToAbort(const IWorkerThread* thread);
void YReportProgress(IWorkerThread* thread, const Y_LStringW& text, int current, int total, bool ohneWarnung);
void YReportProgressAndStatus(IWorkerThread* thread, const Y_LStringW& text, int current, int total, bool ohneWarnung);
