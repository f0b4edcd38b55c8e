#pragma once
#include "lumo/fwd.h"
#include "platform/trade/YQuendQuery.h"

// Runs a query for a document or a process; GetResult holds the answer.
class Y_LumoAbfrageExecutionManager : public Y_QuendQueryExecutionManager {
  Y_CLASS(Y_LumoAbfrageExecutionManager)
  using Y_QuendQueryExecutionManager::Y_QuendQueryExecutionManager;
  bool ExecuteBelegAbfrage(const X_Id& beleg, const X_Id& vorgang, const Y_LumoAbfrage* abfrage);
  bool ExecuteVorgangAbfrage(const X_Id& vorgang, const Y_LumoAbfrage* abfrage) {
    return ExecuteBelegAbfrage({}, vorgang, abfrage);
  }

 protected:
  std::unique_ptr<Y_ExchangeItemClass> GetServiceData(const Y_QuendServiceQuery& query) override;

 private:
  X_Id m_beleg, m_vorgang;
};
