/*
 * Asks another module about an object when the details are first needed and keeps the answer
 * beside the id. The reference returned by GetObjInfo points to the kept info or to a shared empty
 * one, so it must not be used after another id is set.
 */
#include "platform/trade/YQuendObjInfoRef.h"

#include "platform/core/YAnswerScope.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YServiceCallProcessor.h"

void Y_QuendObjInfoRef::SetKid(const X_Id& kid) {
  // Setting the same id again keeps the info and so saves a call.
  if (m_kid == kid) return;
  m_kid = kid;
  m_info.reset();
}
void Y_QuendObjInfoRef::SetObjInfo(const Y_QuendObjInfo& info) {
  m_kid = info.GetKid();
  m_info = info;
}

const Y_QuendObjInfo& Y_QuendObjInfoRef::GetObjInfo(const Y_LStringW& modulName, const Y_LStringW& className,
                                                    Y_ServiceCallProcessor& gateway, bool reload) const {
  static const Y_QuendObjInfo leer;
  if (m_kid.IsNull()) return leer;
  if (m_info && !reload) return *m_info;  // also after a reload that has failed
  Y_ExchangeItemClass request(L"service_data");
  request.AddItem(L"id", m_kid);
  request.AddItem(L"options", std::int32_t(0));
  request.AddItem(L"class", className);
  Y_ExchangeContainerInfo info;
  if (!gateway.ProcessOstraServiceCall(modulName, L"$trv_fill_objinfo", request, &info)) {
    YReportError(gateway.GetError());
    return leer;
  }
  // Read into a local first: an answer that lacks "nr" or cannot be read leaves the info kept
  // earlier untouched, though this call returns the empty one.
  Y_QuendObjInfo gelesen(m_kid.GetValue());
  const auto antwort = gateway.ExtractAnswer();
  Y_Error error;
  if (!antwort->GetItem(L"nr")) error.AddTailErrKey(L"YAPPFW_ERR_MISSING_XVALUE", {L"nr"});
  if (!error.IsEmpty() || !gelesen.FromExchangeItem(antwort.get())) {
    error.AddTailErrKey(L"YTRADE_ERR_SERVICE", {modulName, L"$trv_fill_objinfo"});
    YMissAnswer(error);  // the gateway notes only calls that fail
    YReportError(error);
    return leer;
  }
  return m_info.emplace(std::move(gelesen));
}
