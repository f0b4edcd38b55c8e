/*
 * Gathers the request in m_request and the wanted languages in m_info, sends them through
 * m_processor and hands out the answer extracted from it. The With methods return the object
 * itself, so that they can be chained before the call. The calls to the processor pass their
 * result through Finish, which on failure gives the processor's error to Tell. Holds and Reject
 * are static and judge an answer without the call object.
 */
#include "lumo/services/YServiceCall.h"

#include "lumo/production/YTechnikAnfrage.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YAnswerScope.h"

namespace {
void Tell(const Y_Error& reasons, Y_Error* error) {
  if (error) error->AddTailError(reasons);
  else YReportError(reasons);
}
}  // namespace

Y_ServiceCall& Y_ServiceCall::WithModulKey(const Y_TechnikModulKey& key) {
  Y_TechnikAnfrage::AddModul(m_request, key);
  return *this;
}

Y_ServiceCall& Y_ServiceCall::WithLanguages(const Y_LStringW& isoCode, const Y_LStringW& otherIsoCode) {
  return WithLanguages(Y_String_Set(std::array{isoCode, otherIsoCode}));
}

Y_ServiceCall& Y_ServiceCall::WithLanguages(const Y_String_Set& isoCodes) {
  m_info.SetRequiredLanguages(isoCodes);
  return *this;
}

std::unique_ptr<Y_ExchangeItemClass> Y_ServiceCall::Ask(Modul modul, const Y_LStringW& service) {
  Finish((m_processor.*modul)(service, m_request, &m_info));
  return m_processor.ExtractAnswer();
}

std::unique_ptr<Y_ExchangeItemClass> Y_ServiceCall::Ask(const Y_LStringW& modul, const Y_LStringW& service) {
  Finish(m_processor.ProcessOstraServiceCall(modul, service, m_request, &m_info));
  return m_processor.ExtractAnswer();
}

std::unique_ptr<Y_ExchangeItemClass> Y_ServiceCall::AskInputsvc(const Y_LStringW& service, bool& cancelled) {
  bool flag = false;
  Finish(m_processor.ProcessInputsvcServiceCall(service, m_request, &m_info, flag));
  // Or-ed, so that several calls can share one flag: a cancel in an earlier call stays true when a
  // later one goes through.
  cancelled |= flag;
  return flag ? nullptr : m_processor.ExtractAnswer();
}

bool Y_ServiceCall::TellPartysvc(const Y_LStringW& action) {
  return Finish(m_processor.ProcessPartysvcServiceActionCall(action, m_request, &m_info));
}

bool Y_ServiceCall::AskForReport(const Y_LStringW& modul, Y_Report& report) {
  // m_info is not passed on here, so WithLanguages has no effect on a report.
  return Finish(m_processor.GetOstraReport(modul, m_request, report));
}

bool Y_ServiceCall::Finish(bool success) {
  if (!success) Tell(m_processor.GetError(), m_error);
  return success;
}

bool Y_ServiceCall::Holds(const Y_ExchangeItemClass* answer, const Y_String_Array& keys, Y_Error* error) {
  if (!answer) return false;  // the call has said why
  Y_Error missing;
  return Y_YappfwModulHelper::CheckXKeyPresence(keys, answer, missing) || Reject(missing, error);
}

bool Y_ServiceCall::Reject(const Y_Error& reasons, Y_Error* error) {
  Tell(reasons, error);
  return YMissAnswer(reasons);
}
