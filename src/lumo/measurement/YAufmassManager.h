#pragma once
#include "lumo/fwd.h"
#include "platform/core/YClass.h"
#include "platform/core/YError.h"
#include "platform/core/YObject.h"

// What the export and the imports of measurement files share. None of them throws.
class Y_AufmassManager : public IObject {
 public:
  Y_AufmassManager(IWorkSpace* workSpace, IWorkerThread* thread) : m_workSpace(workSpace), m_thread(thread) {}
  Y_Error& GetError() { return m_error; }  // of all calls so far

 protected:
  bool HasToAbort() const;
  void Report(const Y_LStringW& modul, const Y_LStringW& key) const;  // a step, to the worker thread

  // Runs a step. When it fails or throws, its reasons become the details of a message with that key; with an
  // empty key they stand alone. Those of a step that has succeeded are hints.
  bool Try(const Y_LStringW& key, const std::function<bool(Y_Error&)>& schritt);

  IWorkSpace* m_workSpace;
  IWorkerThread* m_thread;  // may be null
  Y_Error m_error;
};
