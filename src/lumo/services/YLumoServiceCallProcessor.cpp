#include "lumo/services/YLumoServiceCallProcessor.h"

#include "platform/appfw/YDynamicForeignServiceRegistry.h"
#include "platform/appfw/YSettings.h"
#include "platform/link/YRemoteConnection.h"

Y_LStringW GetModulName() { return L"lumo_da"; }

IForeignServiceProvider* GetForeignServiceProvider(const Y_LStringW& name, Y_Error& error) {
  auto& registry = Y_DynamicForeignServiceRegistry::GetInstance();
  if (!registry.IsServiceRegistered(name) && !registry.InitService(name, GetModulName(), error)) return nullptr;
  return registry.GetServiceProvider(name, error);
}

IForeignServiceProvider* GetRemoteServiceProvider(const Y_LStringW& name, Y_Error& error, IWorkSpace* workSpace) {
  auto& registry = Y_DynamicForeignServiceRegistry::GetInstance();
  if (registry.IsServiceRegistered(name)) return registry.GetServiceProvider(name, error);
  if (!Y_RemoteConnection::RequestRemoteService(name, error, workSpace)) return nullptr;
  auto provider = std::make_unique<Y_IPCServiceProviderImp>(name, YGetSettings().GetSystemSetting().GetIpcIdent());
  if (!provider->Init(GetModulName(), error) || !registry.RegisterService(name, std::move(provider), error))
    return nullptr;
  return registry.GetServiceProvider(name, error);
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
