/*
 * Gives out the provider of a sibling module by name and starts or connects the module when the
 * registry does not know it yet. The functions that return a provider all end in FindOrStart,
 * which runs the start step handed to it only for an unknown name. The local step lets the
 * registry initialise the service, the remote one requests a connection and registers a provider
 * built here. The overrides lead the base class to the same functions, so both ways share one
 * registry.
 */
#include "lumo/services/YLumoServiceCallProcessor.h"

#include "platform/appfw/YDynamicForeignServiceRegistry.h"
#include "platform/appfw/YSettings.h"
#include "platform/link/YRemoteConnection.h"

Y_LStringW GetModulName() { return L"lumo_da"; }

namespace {
using Registry = Y_DynamicForeignServiceRegistry;

// Several threads may ask a module first, and each starts it: the one that is ready first answers them all, and why the
// others failed is no matter.
template <class Start>
IForeignServiceProvider* FindOrStart(const Y_LStringW& name, Y_Error& error, Start start) {
  Registry& registry = Registry::GetInstance();
  if (!registry.IsServiceRegistered(name)) {
    Y_Error reasons;
    if (start(registry, reasons) || !registry.IsServiceRegistered(name)) error.AddTailError(reasons);
    // The registry has the last word: even a start that reported success counts for nothing if the
    // name is not registered afterwards.
    if (!registry.IsServiceRegistered(name)) return nullptr;
  }
  return registry.GetServiceProvider(name, error);
}
}  // namespace

IForeignServiceProvider* GetForeignServiceProvider(const Y_LStringW& name, Y_Error& error) {
  return FindOrStart(name, error, [&](Registry& registry, Y_Error& reasons) {
    return registry.InitService(name, GetModulName(), reasons);
  });
}

IForeignServiceProvider* GetRemoteServiceProvider(const Y_LStringW& name, Y_Error& error, IWorkSpace* workSpace) {
  return FindOrStart(name, error, [&](Registry& registry, Y_Error& reasons) {
    // The order matters: the connection is requested first, then the provider is initialised, and
    // it is registered last, so that no other thread can find one that is not ready. Registering
    // hands its ownership to the registry.
    if (!Y_RemoteConnection::RequestRemoteService(name, reasons, workSpace)) return false;
    auto provider = std::make_unique<Y_IPCServiceProviderImp>(name, YGetSettings().GetSystemSetting().GetIpcIdent());
    return provider->Init(GetModulName(), reasons) && registry.RegisterService(name, std::move(provider), reasons);
  });
}

IForeignServiceProvider* Y_LumoServiceCallProcessor::GetOstraModulServiceProvider(IWorkSpace*, const Y_LStringW& modul,
                                                                                  Y_Error& error) {
  return GetForeignServiceProvider(modul, error);
}
IForeignServiceProvider* Y_LumoServiceCallProcessor::GetOstraRemoteServiceProvider(IWorkSpace* workSpace,
                                                                                   const Y_LStringW& modul,
                                                                                   Y_Error& error) {
  return GetRemoteServiceProvider(modul, error, workSpace);
}

IForeignServiceProvider* GetInputsvcServiceProvider(Y_Error& error) {
  return GetForeignServiceProvider(L"inputsvc", error);
}
IForeignServiceProvider* GetPartysvcServiceProvider(Y_Error& error) {
  return GetForeignServiceProvider(L"partysvc", error);
}
IForeignServiceProvider* GetCasesvcServiceProvider(Y_Error& error) {
  return GetForeignServiceProvider(L"casesvc", error);
}
