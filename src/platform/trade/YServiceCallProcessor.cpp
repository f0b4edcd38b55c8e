#include "platform/trade/YServiceCallProcessor.h"

#include "platform/appfw/IForeignServiceProvider.h"

Y_ServiceCallProcessor::Y_ServiceCallProcessor(IWorkSpace* workSpace) : m_workSpace(workSpace) {}

#define Y_SERVICE_CALL_BODY(Name, Modul) \
  bool Y_ServiceCallProcessor::Name(const Y_LStringW& service, const Y_ExchangeItemClass& request, \
                                    Y_ExchangeContainerInfo* info) { \
    return ProcessOstraServiceCall(Modul, service, request, info); \
  }
Y_SERVICE_CALL_BODY(ProcessCasesvcServiceCall, L"casesvc")
Y_SERVICE_CALL_BODY(ProcessPartysvcServiceCall, GetPartysvcModulname())
Y_SERVICE_CALL_BODY(ProcessInputsvcServiceCall, L"inputsvc")
Y_SERVICE_CALL_BODY(ProcessStocksvcServiceCall, L"stocksvc")
Y_SERVICE_CALL_BODY(ProcessJobsvcServiceCall, L"jobsvc")
Y_SERVICE_CALL_BODY(ProcessPhrasesvcServiceCall, L"phrasesvc")
Y_SERVICE_CALL_BODY(ProcessQorvServiceCall, L"qorvsvc")
Y_LStringW Y_ServiceCallProcessor::GetPartysvcModulname() { return L"partysvc"; }

bool Y_ServiceCallProcessor::ProcessPartysvcServiceActionCall(const Y_LStringW& service,
                                                              const Y_ExchangeItemClass& request,
                                                              Y_ExchangeContainerInfo* info) {
  const bool gelungen = ProcessPartysvcServiceCall(service, request, info);
  m_answer.reset();
  return gelungen;
}
bool Y_ServiceCallProcessor::ProcessInputsvcServiceCall(const Y_LStringW& service, const Y_ExchangeItemClass& request,
                                                        Y_ExchangeContainerInfo* info, bool& flag) {
  Begin();
  return Process(GetOstraModulServiceProvider(m_workSpace, L"inputsvc", m_error), L"inputsvc", service, request, info,
                 flag);
}
bool Y_ServiceCallProcessor::ProcessOstraServiceCall(const Y_LStringW& modul, const Y_LStringW& service,
                                                     const Y_ExchangeItemClass& request,
                                                     Y_ExchangeContainerInfo* info) {
  Begin();
  bool flag = false;
  return Process(GetOstraModulServiceProvider(m_workSpace, modul, m_error), modul, service, request, info, flag);
}
bool Y_ServiceCallProcessor::ProcessOstraRemoteServiceCall(const Y_LStringW& modul, const Y_LStringW& service,
                                                           const Y_ExchangeItemClass& request,
                                                           Y_ExchangeContainerInfo* info) {
  Begin();
  bool flag = false;
  return Process(GetOstraRemoteServiceProvider(m_workSpace, modul, m_error), modul, service, request, info, flag);
}

bool Y_ServiceCallProcessor::Process(IForeignServiceProvider* provider, const Y_LStringW& modul,
                                     const Y_LStringW& service, const Y_ExchangeItemClass& request,
                                     Y_ExchangeContainerInfo* info, bool& flag) {
  Y_ServiceResult result;
  if (!provider || !provider->ProcessService(service, request, info, m_workSpace, result, m_error))
    return Fail(modul, service);
  flag = result.flag;
  m_answer = result.answer ? std::move(result.answer) : std::make_unique<Y_ExchangeItemClass>(L"service_answer");
  return true;
}

bool Y_ServiceCallProcessor::GetCasesvcReport(const Y_ExchangeItemClass& request, Y_Report& report) {
  return GetOstraReport(L"casesvc", request, report);
}
bool Y_ServiceCallProcessor::GetJobsvcReport(const Y_ExchangeItemClass& request, Y_Report& report) {
  return GetOstraReport(L"jobsvc", request, report);
}
bool Y_ServiceCallProcessor::GetOstraReport(const Y_LStringW& modul, const Y_ExchangeItemClass& request,
                                            Y_Report& report) {
  Begin();
  IForeignServiceProvider* const provider = GetOstraModulServiceProvider(m_workSpace, modul, m_error);
  return (provider && provider->GetReport(request, m_workSpace, report, m_error)) || Fail(modul, request.GetName());
}

void Y_ServiceCallProcessor::Begin() {
  m_error.ClearErrors();
  m_answer.reset();
}
// A module that fails without a word would leave the user without a reason.
bool Y_ServiceCallProcessor::Fail(const Y_LStringW& modul, const Y_LStringW& service) {
  if (m_error.IsEmpty()) m_error.AddTailErrKey(L"YTRADE_ERR_SERVICE", {modul, service});
  return false;
}
