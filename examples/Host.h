#pragma once
#include <memory>

#include "platform/core/YErrorHandler.h"
#include "platform/store/IWorkSpace.h"

// What a program does before it uses the library, and after it: texts, rights, folders, a database with master data, a
// workspace, and somebody who shows the messages.
class Host {
 public:
  ~Host();
  bool Start(const Y_FileName& database, Y_Error& error);
  IWorkSpace& GetWorkSpace() { return *m_workSpace; }

 private:
  class Messages : public IErrorHandler {
    void Handle(AT_ErrorType type, const Y_Error& error) override;
  };
  Messages m_messages;
  std::unique_ptr<IWorkSpace> m_workSpace;
};
