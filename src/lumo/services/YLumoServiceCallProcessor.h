#pragma once
#include "lumo/fwd.h"
#include "platform/trade/YServiceCallProcessor.h"

// The way to all sibling modules of the host.
class Y_LumoServiceCallProcessor : public Y_ServiceCallProcessor {
  Y_CLASS(Y_LumoServiceCallProcessor)
  using Y_ServiceCallProcessor::Y_ServiceCallProcessor;

 protected:
  IForeignServiceProvider* GetOstraModulServiceProvider(IWorkSpace* workSpace, const Y_LStringW& modul,
                                                        Y_Error& error) override;
  IForeignServiceProvider* GetOstraRemoteServiceProvider(IWorkSpace* workSpace, const Y_LStringW& modul,
                                                         Y_Error& error) override;
};

Y_LStringW GetModulName();  // by which the sibling modules know this library
// A module is initialised or connected at its first use. Null: see the error.
IForeignServiceProvider* GetForeignServiceProvider(const Y_LStringW& name, Y_Error& error);
IForeignServiceProvider* GetRemoteServiceProvider(const Y_LStringW& name, Y_Error& error, IWorkSpace* workSpace);
