/*
 * Keeps factories and running providers under the names of their modules. InitService takes a
 * factory, creates and initialises the provider and then registers it; GetServiceProvider hands it
 * out. One mutex guards both maps.
 */
#include "platform/appfw/YDynamicForeignServiceRegistry.h"

#include "platform/core/YError.h"

Y_DynamicForeignServiceRegistry& Y_DynamicForeignServiceRegistry::GetInstance() {
  static Y_DynamicForeignServiceRegistry registry;
  return registry;
}

void Y_DynamicForeignServiceRegistry::RegisterFactory(const Y_LStringW& name, Factory factory) {
  const std::lock_guard guard(m_lock);
  // A later factory replaces an earlier one of the same name, whereas a registered provider is not
  // replaced.
  m_factories[name] = std::move(factory);
}
bool Y_DynamicForeignServiceRegistry::IsServiceRegistered(const Y_LStringW& name) const {
  const std::lock_guard guard(m_lock);
  return m_providers.contains(name);
}

bool Y_DynamicForeignServiceRegistry::InitService(const Y_LStringW& name, const Y_LStringW& modulId, Y_Error& error) {
  Factory factory;
  {
    const std::lock_guard guard(m_lock);
    // The factory is copied so that it and Init run without the lock. A module that calls the
    // registry from there would otherwise block on a mutex that its own thread holds.
    if (const auto found = m_factories.find(name); found != m_factories.end()) factory = found->second;
  }
  std::unique_ptr<IForeignServiceProvider> provider = factory ? factory() : nullptr;
  if (!provider) return YFail(error, L"YAPPFW_ERR_SERVICE_UNKNOWN", {name});
  return provider->Init(modulId, error) && RegisterService(name, std::move(provider), error);
}

bool Y_DynamicForeignServiceRegistry::RegisterService(const Y_LStringW& name,
                                                      std::unique_ptr<IForeignServiceProvider> provider,
                                                      Y_Error& error) {
  const std::lock_guard guard(m_lock);
  if (provider && m_providers.try_emplace(name, std::move(provider)).second) return true;  // else it is still here
  return YFail(error, provider ? Y_LStringW(L"YAPPFW_ERR_SERVICE_TAKEN") : L"YAPPFW_ERR_SERVICE_UNKNOWN", {name});
}

IForeignServiceProvider* Y_DynamicForeignServiceRegistry::GetServiceProvider(const Y_LStringW& name,
                                                                             Y_Error& error) const {
  const std::lock_guard guard(m_lock);
  // The registry keeps ownership; the pointer is good until Clear.
  if (const auto found = m_providers.find(name); found != m_providers.end()) return found->second.get();
  error.AddTailErrKey(L"YAPPFW_ERR_SERVICE_MISSING", {name});
  return nullptr;
}

void Y_DynamicForeignServiceRegistry::Clear() {
  // Declared before the guard, these are destroyed after it, so the destructors of the modules run
  // when the lock is already released.
  decltype(m_providers) providers;
  decltype(m_factories) factories;
  const std::lock_guard guard(m_lock);
  providers.swap(m_providers);
  factories.swap(m_factories);
}
