/*
 * Stores, restores and runs the queries that users keep. The factory reads a class name first,
 * creates the query for it and lets that load its own data. The execution manager hands a service
 * query to GetServiceData of the derived class and holds the result until the next run.
 */
#include "platform/trade/YQuendQuery.h"

#include "platform/core/YArchive.h"

void Y_QuendQueryBasis::Fields(Y_Fields& f) {
  f.Version(L"Y_QuendQueryBasis", 1);
  f(L"key", m_Key);
  f(L"titel", m_Titel);
  f(L"bezeichnung", m_Bezeichnung);
  f(L"zeitraum", m_Zeitraum);
  f(L"startdatum", m_QueryStartDate);
  f(L"enddatum", m_QueryEndDate);
}
void Y_QuendServiceQuery::Fields(Y_Fields& f) {
  // The fields of the base come first and under a version of their own, apart from that of the
  // derived class.
  Y_QuendQueryBasis::Fields(f);
  f.Version(L"Y_QuendServiceQuery", 1);
  f(L"modulname", m_ModulName);
  f(L"servicename", m_ServiceName);
}
std::unique_ptr<Y_QuendQueryBasis> Y_QuendServiceQuery::CreateCopy() const {
  return std::make_unique<Y_QuendServiceQuery>(*this);
}

namespace {
std::unique_ptr<Y_QuendQueryBasis> CreateQuery(const Y_LStringW& className) {
  // Upper and lower case count as equal. Another class of query has to be added here, or both ways
  // of the factory return null for it.
  if (className.CompareNoCase(Y_QuendServiceQuery::StaticClassName()) != 0) return nullptr;
  return std::make_unique<Y_QuendServiceQuery>();
}
}  // namespace

std::unique_ptr<Y_QuendQueryBasis> Y_QuendQueryFactory::CreateFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  Y_LStringW className;
  className.LoadFromArchive(archive);
  auto query = CreateQuery(className);
  if (query) query->LoadFromArchive(archive, info);
  else archive.SetDamaged();  // what follows cannot be found
  // Damage found while the query loads also gives null, so nobody receives one that is half
  // filled.
  return archive.IsDamaged() ? nullptr : std::move(query);
}
std::unique_ptr<Y_QuendQueryBasis> Y_QuendQueryFactory::CreateFromXCont(const Y_ExchangeItemClass& item) {
  const Y_ExchangeValue* const className = item.GetItemValue(L"query_classname");
  auto query = className ? CreateQuery(className->GetStringValue()) : nullptr;
  return query && query->FromExchangeItem(item.GetItem(L"query_data")) ? std::move(query) : nullptr;
}

bool Y_QuendQueryExecutionManager::Execute(const Y_QuendQueryBasis* query) {
  const auto* const serviceQuery = dynamic_cast<const Y_QuendServiceQuery*>(query);
  // The result is replaced even when the query is null, of another class or without data, so
  // GetResult does not go on showing that of an earlier run.
  m_result = serviceQuery ? GetServiceData(*serviceQuery) : nullptr;
  return m_result != nullptr;
}
