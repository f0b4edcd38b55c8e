#pragma once
#include <mutex>

#include "platform/core/YObject.h"
#include "platform/fwd.h"

class Y_UseCase : public IObject {  // a part of the host that has a workspace
  Y_CLASS(Y_UseCase)
  explicit Y_UseCase(IWorkSpace* workSpace) : m_workSpace(workSpace) {}
  IWorkSpace* GetWorkSpace() const { return m_workSpace; }

 private:
  IWorkSpace* m_workSpace;  // not owned
};
// The parts of the host by name, for code that has no workspace of its own.
class Y_UcServer {
 public:
  Y_UseCase* GetUseCase(const Y_LStringW& name) const;                               // null when none is registered
  void RegisterUseCase(const Y_LStringW& name, std::unique_ptr<Y_UseCase> useCase);  // replaces; null takes out
 private:
  mutable std::mutex m_lock;
  std::map<Y_LStringW, std::unique_ptr<Y_UseCase>> m_useCases;
};
Y_UcServer& YGetUcServer();
