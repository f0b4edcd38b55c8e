#pragma once
#include "platform/core/IWorkerThread.h"
#include "platform/core/YError.h"

// What the workers share that convert a document's prices into the partner's currency.
class Y_GpPreisAktualisiererBasis {
 public:
  explicit Y_GpPreisAktualisiererBasis(IWorkerThread* thread) : m_thread(thread) {}
  virtual ~Y_GpPreisAktualisiererBasis() = default;
  virtual Y_LStringW ClassName() const = 0;
  virtual Y_LStringW LowerClassName() const = 0;
  bool HasToAbort() const { return m_thread && m_thread->HasToAbort(); }
  Y_Error& GetError() { return m_error; }

 protected:
  int m_current = 0, m_total = 0;  // of the progress
  Y_LStringW m_progressText;
  IWorkerThread* m_thread;  // may be null
  Y_Error m_error;
};
