#pragma once
#include <mutex>

#include "platform/appfw/IForeignServiceProvider.h"
#include "platform/core/YID.h"
#include "platform/fwd.h"

// The sibling modules by name. Only what the host has registered is ever started.
class Y_DynamicForeignServiceRegistry {
 public:
  using Factory = std::function<std::unique_ptr<IForeignServiceProvider>()>;
  static Y_DynamicForeignServiceRegistry& GetInstance();
  void RegisterFactory(const Y_LStringW& name, Factory factory);  // by the host or a test, at start
  bool IsServiceRegistered(const Y_LStringW& name) const;
  bool InitService(const Y_LStringW& name, const Y_LStringW& modulId, Y_Error& error);  // factory, Init, register
  bool RegisterService(const Y_LStringW& name, std::unique_ptr<IForeignServiceProvider> provider, Y_Error& error);
  IForeignServiceProvider* GetServiceProvider(const Y_LStringW& name, Y_Error& error) const;  // null: reported
  void Clear();  // before the host unloads its modules
 private:
  mutable std::mutex m_lock;  // never held while a module's code runs
  std::map<Y_LStringW, Factory> m_factories;
  std::map<Y_LStringW, std::unique_ptr<IForeignServiceProvider>> m_providers;
};
