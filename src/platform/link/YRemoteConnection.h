#pragma once
#include "platform/appfw/IForeignServiceProvider.h"
#include "platform/core/YLStringW.h"
#include "platform/fwd.h"

class IRemoteServiceHost {  // supplied by a host that has service processes
 public:
  virtual ~IRemoteServiceHost() = default;
  // Starts or reaches the service.
  virtual bool RequestService(const Y_LStringW& name, Y_Error& error, IWorkSpace* workSpace) = 0;
  virtual std::unique_ptr<IForeignServiceProvider> Connect(const Y_LStringW& name, const Y_LStringW& address,
                                                           const Y_LStringW& modulId, Y_Error& error) = 0;
};
void YSetRemoteServiceHost(IRemoteServiceHost* host);  // not owned; null at the start

struct Y_RemoteConnection {
  static bool RequestRemoteService(const Y_LStringW& name, Y_Error& error, IWorkSpace* workSpace);
};
// A service in another process: passes every call on to the provider that the host connects.
class Y_IPCServiceProviderImp : public IForeignServiceProvider {
  Y_CLASS(Y_IPCServiceProviderImp)
  Y_IPCServiceProviderImp(const Y_LStringW& name, const Y_LStringW& address) : m_name(name), m_address(address) {}
  bool Init(const Y_LStringW& modulId, Y_Error& error) override;  // connects; false: not usable
  bool ProcessService(const Y_LStringW& service, const Y_ExchangeItemClass& request, Y_ExchangeContainerInfo* info,
                      IWorkSpace* workSpace, Y_ServiceResult& result, Y_Error& error) override;
  bool GetReport(const Y_ExchangeItemClass& request, IWorkSpace* workSpace, Y_Report& report, Y_Error& error) override;

 private:
  Y_LStringW m_name, m_address;
  std::unique_ptr<IForeignServiceProvider> m_provider;
};
