#pragma once
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"

#define Y_SERVICE_CALL(Name) \
  bool Name(const Y_LStringW& service, const Y_ExchangeItemClass& request, Y_ExchangeContainerInfo* info);

// Asks the sibling modules. One object per call, on the stack. True: the service ran, and there is an answer, if only
// an empty one. False: no provider, or a failure with its reasons in GetError; the Y_AnswerScope knows it too.
class Y_ServiceCallProcessor : public IObject {
  Y_CLASS(Y_ServiceCallProcessor)
  explicit Y_ServiceCallProcessor(IWorkSpace* workSpace) : m_workSpace(workSpace) {}
  Y_SERVICE_CALL(ProcessCasesvcServiceCall)
  Y_SERVICE_CALL(ProcessPartysvcServiceCall)
  Y_SERVICE_CALL(ProcessInputsvcServiceCall)
  Y_SERVICE_CALL(ProcessStocksvcServiceCall)
  Y_SERVICE_CALL(ProcessJobsvcServiceCall)
  Y_SERVICE_CALL(ProcessPhrasesvcServiceCall)
  Y_SERVICE_CALL(ProcessQorvServiceCall)
  Y_SERVICE_CALL(ProcessPartysvcServiceActionCall)  // keeps no answer
  bool ProcessInputsvcServiceCall(const Y_LStringW& service, const Y_ExchangeItemClass& request,
                                  Y_ExchangeContainerInfo* info, bool& cancelled);
  bool ProcessOstraServiceCall(const Y_LStringW& modul, const Y_LStringW& service, const Y_ExchangeItemClass& request,
                               Y_ExchangeContainerInfo* info);
  bool ProcessOstraRemoteServiceCall(const Y_LStringW& modul, const Y_LStringW& service,
                                     const Y_ExchangeItemClass& request, Y_ExchangeContainerInfo* info);
  bool GetCasesvcReport(const Y_ExchangeItemClass& request, Y_Report& report);
  bool GetJobsvcReport(const Y_ExchangeItemClass& request, Y_Report& report);
  bool GetOstraReport(const Y_LStringW& modul, const Y_ExchangeItemClass& request, Y_Report& report);
  static Y_LStringW GetPartysvcModulname();
  std::unique_ptr<Y_ExchangeItemClass> ExtractAnswer() { return std::move(m_answer); }  // null: no call, or it failed
  const Y_Error& GetError() const { return m_error; }                                   // of the last call
 protected:
  IWorkSpace* GetWorkSpace() const { return m_workSpace; }
  virtual IForeignServiceProvider* GetOstraModulServiceProvider(IWorkSpace* workSpace, const Y_LStringW& modul,
                                                                Y_Error& error) = 0;
  virtual IForeignServiceProvider* GetOstraRemoteServiceProvider(IWorkSpace* workSpace, const Y_LStringW& modul,
                                                                 Y_Error& error) = 0;

 private:
  using ProviderGetter = IForeignServiceProvider* (Y_ServiceCallProcessor::*)(IWorkSpace*, const Y_LStringW&, Y_Error&);
  bool Process(ProviderGetter getProvider, const Y_LStringW& modul, const Y_LStringW& service,
               const Y_ExchangeItemClass& request, Y_ExchangeContainerInfo* info, bool& cancelled);
  template <class Question>
  bool Ask(ProviderGetter getProvider, const Y_LStringW& modul, const Y_LStringW& service, Question question);

  IWorkSpace* const m_workSpace;
  Y_Error m_error;
  std::unique_ptr<Y_ExchangeItemClass> m_answer;
};
