/*
 * Supplies the built-in queries and runs a chosen one for a document or a process. The manager is
 * a singleton whose constructor fills its two lists from the factory. To run a query,
 * ExecuteBelegAbfrage keeps the ids and calls Execute, and GetServiceData then sends those ids
 * with the query's period to the service that the query names.
 */
#include "lumo/services/YLumoAbfragenManager.h"

#include "lumo/services/YLumoAbfrageExecutionManager.h"
#include "lumo/services/YLumoAbfragenFactory.h"
#include "lumo/services/YServiceCall.h"
#include "platform/core/YSingletonManager.h"
#include "platform/screen/YResource.h"

namespace {
// A module that the host registers answers it.
std::unique_ptr<Y_LumoAbfrage> CreateServiceAbfrage(const Y_LStringW& key, const Y_LStringW& service) {
  auto query = std::make_unique<Y_QuendServiceQuery>();
  query->SetKey(key);
  // The key serves as the text id of the title too, so a new query needs a text under the same
  // key.
  query->SetTitel(YTextOf(key));
  query->SetBezeichnung(query->GetTitel());
  query->SetModulName(L"lumo_sp");
  query->SetServiceName(service);
  return std::make_unique<Y_LumoAbfrage>(key, std::move(query));
}
}  // namespace

std::unique_ptr<Y_LumoAbfrage> Y_LumoAbfragenFactory::CreateVorgangAbrechnungAbfrage() {
  return CreateServiceAbfrage(L"LUMO_QUERY_34000", L"vorgang_abrechnung_sw");
}

std::unique_ptr<Y_LumoAbfrage> Y_LumoAbfragenFactory::CreateBelegUebersichtAbfrage() {
  return CreateServiceAbfrage(L"LUMO_QUERY_34001", L"beleg_uebersicht_norlat");
}

Y_LumoAbfragenManager& YGetLumoAbfragenManager() { return Y_Singleton<Y_LumoAbfragenManager>::GetInstance(); }

Y_LumoAbfragenManager::Y_LumoAbfragenManager() {
  m_vorgangQueries.AddTail(Y_LumoAbfragenFactory::CreateVorgangAbrechnungAbfrage());
  m_belegQueries.AddTail(Y_LumoAbfragenFactory::CreateBelegUebersichtAbfrage());
}

Y_LumoAbfrage* Y_LumoAbfragenManager::GetAbfrage(const Y_LStringW& key) const {
  // Searches the process queries first, so a key in both lists gives the one for the process.
  Y_LumoAbfrage* const abfrage = m_vorgangQueries.pFindKey(key);
  return abfrage ? abfrage : m_belegQueries.pFindKey(key);
}

bool Y_LumoAbfrageExecutionManager::ExecuteBelegAbfrage(const X_Id& beleg, const X_Id& vorgang,
                                                        const Y_LumoAbfrage* abfrage) {
  // Set before Execute, since GetServiceData reads them. A process query comes with an empty
  // document id, which replaces the one of the run before.
  m_beleg = beleg;
  m_vorgang = vorgang;
  return abfrage && Execute(abfrage->GetQueryDaten());
}

std::unique_ptr<Y_ExchangeItemClass> Y_LumoAbfrageExecutionManager::GetServiceData(const Y_QuendServiceQuery& query) {
  return Y_ServiceCall(GetWorkSpace(), &GetError())
      .With(L"quil_timeperiod", query.GetZeitraum().Get())
      .With(L"quil_startdate", Y_DateTime(query.GetQueryStartDate()))  // modules read a time from a day as nothing
      .With(L"quil_enddate", Y_DateTime(query.GetQueryEndDate()))
      .With(L"vorgangid", m_vorgang)
      .With(L"belegid", m_beleg)
      .Ask(query.GetModulName(), query.GetServiceName());
}
