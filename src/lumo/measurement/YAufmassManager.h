#pragma once
#include "lumo/process/YDateiManager.h"

// What the export and the imports of measurement files share. None of them throws.
class Y_AufmassManager : public Y_DateiManager {
 public:
  Y_AufmassManager(IWorkSpace* workSpace, IWorkerThread* thread) : Y_DateiManager(thread), m_workSpace(workSpace) {}

 protected:
  // Runs a step. When it fails or throws, its reasons become the details of a message with that key; with an
  // empty key they stand alone. Those of a step that has succeeded are hints.
  bool Try(const Y_LStringW& key, const std::function<bool(Y_Error&)>& schritt);

  IWorkSpace* m_workSpace;
};
