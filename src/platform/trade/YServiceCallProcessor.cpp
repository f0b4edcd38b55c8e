#include "platform/trade/YServiceCallProcessor.h"

#include "platform/appfw/IForeignServiceProvider.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YHostCall.h"
#include "platform/trade/YYtradeModulHelper.h"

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
  if (!ProcessPartysvcServiceCall(service, request, info)) return false;
  // Nobody else could see that the module refuses.
  if (Y_YtradeModulHelper::IsServiceResultOK(ExtractAnswer().get(), m_error)) return true;
  if (m_error.IsEmpty()) m_error.AddTailErrKey(L"YTRADE_ERR_SERVICE", {GetPartysvcModulname(), service});
  return YMissAnswer(m_error);
}
bool Y_ServiceCallProcessor::ProcessInputsvcServiceCall(const Y_LStringW& service, const Y_ExchangeItemClass& request,
                                                        Y_ExchangeContainerInfo* info, bool& cancelled) {
  return Process(&Y_ServiceCallProcessor::GetOstraModulServiceProvider, L"inputsvc", service, request, info, cancelled);
}
bool Y_ServiceCallProcessor::ProcessOstraServiceCall(const Y_LStringW& modul, const Y_LStringW& service,
                                                     const Y_ExchangeItemClass& request,
                                                     Y_ExchangeContainerInfo* info) {
  bool cancelled = false;
  return Process(&Y_ServiceCallProcessor::GetOstraModulServiceProvider, modul, service, request, info, cancelled);
}
bool Y_ServiceCallProcessor::ProcessOstraRemoteServiceCall(const Y_LStringW& modul, const Y_LStringW& service,
                                                           const Y_ExchangeItemClass& request,
                                                           Y_ExchangeContainerInfo* info) {
  bool cancelled = false;
  return Process(&Y_ServiceCallProcessor::GetOstraRemoteServiceProvider, modul, service, request, info, cancelled);
}

bool Y_ServiceCallProcessor::Process(ProviderGetter getProvider, const Y_LStringW& modul, const Y_LStringW& service,
                                     const Y_ExchangeItemClass& request, Y_ExchangeContainerInfo* info,
                                     bool& cancelled) {
  Y_ServiceResult result;
  if (!Ask(getProvider, modul, service, [&](IForeignServiceProvider& provider) {
        return provider.ProcessService(service, request, info, m_workSpace, result, m_error);
      }))
    return false;
  cancelled = result.flag;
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
  return Ask(
      &Y_ServiceCallProcessor::GetOstraModulServiceProvider, modul, request.GetName(),
      [&](IForeignServiceProvider& provider) { return provider.GetReport(request, m_workSpace, report, m_error); });
}

// The host's module may do what it likes: when it throws, or fails without a word, the call has failed with a reason
// like any other.
template <class Question>
bool Y_ServiceCallProcessor::Ask(ProviderGetter getProvider, const Y_LStringW& modul, const Y_LStringW& service,
                                 Question question) {
  m_error.ClearErrors();
  m_answer.reset();
  bool threw = false;
  const Y_HostCall call;
  try {
    IForeignServiceProvider* const provider = (this->*getProvider)(m_workSpace, modul, m_error);
    if (provider && question(*provider)) return true;
  } catch (const std::exception& exception) {
    threw = true;
    if (*exception.what()) m_error.AddTailError(Y_LStringW::FromUtf8(exception.what()));
  } catch (...) {
    threw = true;
  }
  if (threw || m_error.IsEmpty()) m_error.AddTailErrKey(L"YTRADE_ERR_SERVICE", {modul, service});
  return YMissAnswer(m_error);
}
