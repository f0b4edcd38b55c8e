#pragma once
#include "lumo/fwd.h"
#include "platform/core/YID.h"
#include "platform/core/YLStringW.h"

// SQL that the host runs itself.
class Y_LumoSqlCommandFactory {
 public:
  // When a stored process was last changed; empty without a workspace.
  static Y_LStringW GetSqlCmd_GetVorgangTimestamp(const IWorkSpace* workSpace, const Y_ID& vorgang);
};
