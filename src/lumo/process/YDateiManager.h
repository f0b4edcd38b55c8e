#pragma once
#include "lumo/fwd.h"
#include "platform/core/YError.h"
#include "platform/core/YHostCall.h"
#include "platform/core/YObject.h"

// What the workers share that the host starts to read or write one file. Their errors add up from run to run.
class Y_DateiManager : public IObject {
 public:
  Y_Error& GetError() { return m_error; }

 protected:
  explicit Y_DateiManager(IWorkerThread* thread) : m_thread(thread) {}
  bool HasToAbort() const { return YHasToAbort(m_thread); }
  void ReportPhase(const Y_LStringW& key) const;  // to the worker thread
  // The document in the name of its file: a draft without a number by its id, or the next one would overwrite it
  static Y_LStringW GetNameFuerDatei(const IBeleg& beleg);

  IWorkerThread* m_thread;  // may be null
  Y_Error m_error;
};
