#pragma once
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "platform/appfw/YSubItem.h"
#include "platform/core/YExchangeItem.h"

// One question to a sibling module, built and asked in one expression:
//   const auto answer = Y_ServiceCall(workSpace).With(L"id", gp).Ask(Y_ServiceCall::Partysvc, L"$KundeForLumo");
// The reasons of a failure go into the collector, or without one to the active error handler.
class Y_ServiceCall {
 public:
  using Modul = bool (Y_ServiceCallProcessor::*)(const Y_LStringW&, const Y_ExchangeItemClass&,
                                                 Y_ExchangeContainerInfo*);
  static constexpr Modul Casesvc = &Y_ServiceCallProcessor::ProcessCasesvcServiceCall;
  static constexpr Modul Partysvc = &Y_ServiceCallProcessor::ProcessPartysvcServiceCall;
  static constexpr Modul Inputsvc = &Y_ServiceCallProcessor::ProcessInputsvcServiceCall;
  static constexpr Modul Stocksvc = &Y_ServiceCallProcessor::ProcessStocksvcServiceCall;
  static constexpr Modul Jobsvc = &Y_ServiceCallProcessor::ProcessJobsvcServiceCall;
  static constexpr Modul Phrasesvc = &Y_ServiceCallProcessor::ProcessPhrasesvcServiceCall;
  static constexpr Modul Qorv = &Y_ServiceCallProcessor::ProcessQorvServiceCall;

  explicit Y_ServiceCall(IWorkSpace* workSpace, Y_Error* error = nullptr) : m_processor(workSpace), m_error(error) {}

  template <class T>
  Y_ServiceCall& With(const Y_LStringW& key, const T& value) {
    m_request.AddItem(key, value);
    return *this;
  }
  template <class T>
  Y_ServiceCall& WithItem(const Y_LStringW& key, const T& object) {  // which writes itself into a class item
    YAddObject(m_request, key, object);
    return *this;
  }
  Y_ServiceCall& WithModulKey(const Y_TechnikModulKey& key);  // "modulname", "modulsektion", "modulclass"
  Y_ServiceCall& WithLanguages(const Y_LStringW& isoCode, const Y_LStringW& otherIsoCode);
  Y_ServiceCall& WithLanguages(const Y_String_Set& isoCodes);  // of the texts in the answer
  Y_ExchangeItemClass& GetRequest() { return m_request; }

  // Null: failed. The data entry may also say that the user cancelled: then null without a reason.
  std::unique_ptr<Y_ExchangeItemClass> Ask(Modul modul, const Y_LStringW& service);
  std::unique_ptr<Y_ExchangeItemClass> Ask(const Y_LStringW& modul, const Y_LStringW& service);
  std::unique_ptr<Y_ExchangeItemClass> AskInputsvc(const Y_LStringW& service, bool& cancelled);
  bool TellPartysvc(const Y_LStringW& action);
  bool AskForReport(const Y_LStringW& modul, Y_Report& report);

  // An answer that lacks what is read of it is none, and told like a failure; false.
  static bool Holds(const Y_ExchangeItemClass* answer, const Y_String_Array& keys, Y_Error* error = nullptr);
  static bool Reject(const Y_Error& reasons, Y_Error* error = nullptr);

 private:
  bool Finish(bool success);
  Y_LumoServiceCallProcessor m_processor;
  Y_ExchangeItemClass m_request{L"service_data"};
  Y_ExchangeContainerInfo m_info;
  Y_Error* m_error;
};
