#pragma once
#include "platform/fwd.h"

class IWorkerThread {  // the host's progress window
 public:
  virtual ~IWorkerThread() = default;
  virtual bool HasToAbort() const = 0;
  // Both numbers 0: unknown. ohneWarnung: there was nothing to warn of since the last report.
  virtual void ReportProgress(const Y_LStringW& text, int current, int total, bool ohneWarnung) = 0;
};
using Y_WorkerThread = IWorkerThread;
