#pragma once
#include "platform/fwd.h"

class IWorkerThread {  // the host's progress window
 public:
  virtual ~IWorkerThread() = default;
  virtual bool HasToAbort() const = 0;
  virtual void ReportProgress(const Y_LStringW& text, int current, int total, bool ohneWarnung) = 0;  // 0: unknown
};
using Y_WorkerThread = IWorkerThread;
