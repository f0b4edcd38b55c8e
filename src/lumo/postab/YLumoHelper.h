#pragma once
#include "lumo/fwd.h"
#include "platform/calc/YModulHelper.h"

class Y_LumoHelper : public Y_ModulHelper {
 public:
  static IWorkSpace* GetDefaultWorkSpace();  // for whoever was given none; null: the host has none either
};
