/*
 * The interface through which the program reaches another module, whether for a named service or
 * for a report. Y_DynamicForeignServiceRegistry::InitService calls Init once, before it registers
 * the provider for others to find.
 */
#pragma once
#include "platform/core/YExchangeItem.h"
#include "platform/core/YID.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"

struct Y_ServiceResult {
  // Belongs to the result and is null until a provider puts an answer in.
  std::unique_ptr<Y_ExchangeItemClass> answer;
  bool flag = false;  // the user has cancelled
};
// A sibling module, or whatever answers in its place.
class IForeignServiceProvider : public IObject {
  Y_CLASS(IForeignServiceProvider)
  virtual bool Init(const Y_LStringW& modulId, Y_Error& error) = 0;
  virtual bool ProcessService(const Y_LStringW& service, const Y_ExchangeItemClass& request,
                              Y_ExchangeContainerInfo* info, IWorkSpace* workSpace, Y_ServiceResult& result,
                              Y_Error& error) = 0;
  virtual bool GetReport(const Y_ExchangeItemClass& request, IWorkSpace* workSpace, Y_Report& report,
                         Y_Error& error) = 0;
};
