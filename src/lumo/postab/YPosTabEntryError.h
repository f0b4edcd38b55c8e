#pragma once
#include "lumo/fwd.h"
#include "platform/core/YErrorLog.h"
#include "platform/store/IExportable.h"

struct Y_PosTabEntryErrorItem {
  Y_CLASSNAME(Y_PosTabEntryErrorItem)
  AT_ErrorType type = AT_Error;
  Y_ErrorItem message;
  AT_ErrorType GetErrorType() const { return type; }
  const Y_ErrorItem& GetErrorItem() const { return message; }
  bool IsError() const { return type == AT_Error; }
  bool IsWarning() const { return type == AT_Warning; }
  bool IsHint() const { return type == AT_Hint; }
};

// Why an entry or a price basis is faulty: its messages in order, and one level for all of them.
class Y_PosTabEntryError : public IExportable {
  Y_CLASS(Y_PosTabEntryError)
  enum AT_Level { LevelOhne = 0, LevelHint = 1, LevelWarning = 2, LevelError = 3 };

  void AddErrKey(const Y_LStringW& key, const Y_StringParam_List& params = {});
  void AddError(const Y_LStringW& text) { Add(AT_Error, Y_ErrorItem(text)); }
  void AddError(const Y_Error& error);   // all its messages as errors
  void AddError(const Y_ErrorLog& log);  // errors, warnings and hints as what they are
  void AddError(const Y_PosTabEntryError& other);
  void RemoveAll();

  bool HasError() const { return !m_items.empty(); }  // any message, a hint too
  bool HasNoError() const { return m_items.empty(); }
  int GetErrorLevel() const { return m_level; }
  const std::vector<Y_PosTabEntryErrorItem>& GetItems() const { return m_items; }
  bool ToError(Y_Error& error) const;
  bool ToErrorLog(Y_ErrorLog& log) const;
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

 private:
  void Add(AT_ErrorType type, const Y_ErrorItem& message);  // the level follows
  void LoadOldVersion(Y_Archive& archive, int version);
  bool ReadOldItem(const Y_ExchangeItemSequence& sequence);

  int m_level = LevelOhne;
  std::vector<Y_PosTabEntryErrorItem> m_items;
};
