#pragma once
#include "platform/core/YDate.h"
#include "platform/core/YError.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YAtAbfrageZeitraum.h"

// A query that a user keeps, with the period that it covers.
class Y_QuendQueryBasis : public Y_Record {
  Y_RECORD(Y_QuendQueryBasis)
  Y_FIELD(Y_LStringW, Key)
  Y_FIELD(Y_LStringW, Titel)
  Y_FIELD(Y_LStringW, Bezeichnung)
  Y_FIELD(Y_AtAbfrageZeitraum, Zeitraum)
  Y_FIELD(Y_Date, QueryStartDate)
  Y_FIELD(Y_Date, QueryEndDate)
  virtual std::unique_ptr<Y_QuendQueryBasis> CreateCopy() const = 0;
};
class Y_QuendServiceQuery : public Y_QuendQueryBasis {
  Y_RECORD(Y_QuendServiceQuery)
  Y_FIELD(Y_LStringW, ModulName)
  Y_FIELD(Y_LStringW, ServiceName)
  std::unique_ptr<Y_QuendQueryBasis> CreateCopy() const override;
};
struct Y_QuendQueryFactory {  // null: unknown class
  static std::unique_ptr<Y_QuendQueryBasis> CreateFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr);
  static std::unique_ptr<Y_QuendQueryBasis> CreateFromXCont(const Y_ExchangeItemClass& item);
};
// Runs a query. The derived class knows how to ask the module.
class Y_QuendQueryExecutionManager : public IObject {
  Y_CLASS(Y_QuendQueryExecutionManager)
  explicit Y_QuendQueryExecutionManager(IWorkSpace* workSpace) : m_workSpace(workSpace) {}
  bool Execute(const Y_QuendQueryBasis* query);                            // false: null query or no data
  const Y_ExchangeItemClass* GetResult() const { return m_result.get(); }  // for the host, until the next run
  Y_Error& GetError() { return m_error; }

 protected:
  IWorkSpace* GetWorkSpace() const { return m_workSpace; }
  virtual std::unique_ptr<Y_ExchangeItemClass> GetServiceData(const Y_QuendServiceQuery& query) = 0;

 private:
  IWorkSpace* const m_workSpace;
  std::unique_ptr<Y_ExchangeItemClass> m_result;
  Y_Error m_error;
};
using IQuendQueryExecutionManager = Y_QuendQueryExecutionManager;
