#pragma once
#include "platform/core/YID.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"

#define Y_SERVICE_CALL(Name) \
  bool Name(const Y_LStringW& service, const Y_ExchangeItemClass& request, Y_ExchangeContainerInfo* info);

class Y_ServiceCallProcessor : public IObject {  // one object per call, on the stack
  Y_CLASS(Y_ServiceCallProcessor)
  explicit Y_ServiceCallProcessor(IWorkSpace* workSpace);
  Y_SERVICE_CALL(ProcessCasesvcServiceCall)   Y_SERVICE_CALL(ProcessPartysvcServiceCall)
  Y_SERVICE_CALL(ProcessInputsvcServiceCall)  Y_SERVICE_CALL(ProcessStocksvcServiceCall)
  Y_SERVICE_CALL(ProcessJobsvcServiceCall)    Y_SERVICE_CALL(ProcessPhrasesvcServiceCall)
  Y_SERVICE_CALL(ProcessQorvServiceCall)
  Y_SERVICE_CALL(ProcessPartysvcServiceActionCall)     // keeps no answer
  bool ProcessInputsvcServiceCall(const Y_LStringW& service, const Y_ExchangeItemClass& request,
                                  Y_ExchangeContainerInfo* info, bool& flag);
  bool ProcessOstraServiceCall(const Y_LStringW& modul, const Y_LStringW& service, const Y_ExchangeItemClass& request,
                               Y_ExchangeContainerInfo* info);
  bool ProcessOstraRemoteServiceCall(const Y_LStringW& modul, const Y_LStringW& service,
                                     const Y_ExchangeItemClass& request, Y_ExchangeContainerInfo* info);
  bool GetCasesvcReport(const Y_ExchangeItemClass& request, Y_Report& report);
  bool GetJobsvcReport(const Y_ExchangeItemClass& request, Y_Report& report);
  bool GetOstraReport(const Y_LStringW& modul, const Y_ExchangeItemClass& request, Y_Report& report);
  static Y_LStringW GetPartysvcModulname();
  std::unique_ptr<Y_ExchangeItemClass> ExtractAnswer();
  const Y_Error& GetError() const;                     // of the last call
 protected:
  IWorkSpace* GetWorkSpace() const;
  virtual IForeignServiceProvider* GetOstraModulServiceProvider(IWorkSpace* workSpace, const Y_LStringW& modul,
                                                                Y_Error& error) = 0;
  virtual IForeignServiceProvider* GetOstraRemoteServiceProvider(IWorkSpace* workSpace, const Y_LStringW& modul,
                                                                 Y_Error& error) = 0;
};
