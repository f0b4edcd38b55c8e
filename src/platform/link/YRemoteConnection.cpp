#include "platform/link/YRemoteConnection.h"

#include "platform/core/YError.h"

namespace {
IRemoteServiceHost* s_host = nullptr;

bool FailNotConnected(const Y_LStringW& name, Y_Error& error) {
  return YFail(error, L"YLINK_ERR_NOT_CONNECTED", {name});
}
}  // namespace

void YSetRemoteServiceHost(IRemoteServiceHost* host) { s_host = host; }

bool Y_RemoteConnection::RequestRemoteService(const Y_LStringW& name, Y_Error& error, IWorkSpace* workSpace) {
  return s_host ? s_host->RequestService(name, error, workSpace) : FailNotConnected(name, error);
}

bool Y_IPCServiceProviderImp::Init(const Y_LStringW& modulId, Y_Error& error) {
  m_provider = s_host ? s_host->Connect(m_name, m_address, modulId, error) : nullptr;
  return m_provider ? m_provider->Init(modulId, error) : FailNotConnected(m_name, error);
}

bool Y_IPCServiceProviderImp::ProcessService(const Y_LStringW& service, const Y_ExchangeItemClass& request,
                                             Y_ExchangeContainerInfo* info, IWorkSpace* workSpace,
                                             Y_ServiceResult& result, Y_Error& error) {
  if (!m_provider) return FailNotConnected(m_name, error);
  return m_provider->ProcessService(service, request, info, workSpace, result, error);
}

bool Y_IPCServiceProviderImp::GetReport(const Y_ExchangeItemClass& request, IWorkSpace* workSpace, Y_Report& report,
                                        Y_Error& error) {
  return m_provider ? m_provider->GetReport(request, workSpace, report, error) : FailNotConnected(m_name, error);
}
