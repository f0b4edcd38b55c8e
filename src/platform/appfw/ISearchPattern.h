#pragma once
#include "platform/core/YPtrArray.h"
#include "platform/core/YRecord.h"

class ISearchPattern : public Y_Record {  // criteria that a user has named and keeps
  Y_RECORD(ISearchPattern)
  Y_FIELD(Y_LStringW, Name)
  virtual Y_LStringW GetModulname() const = 0;
  virtual void Reset() = 0;
  virtual void CopyFrom(const ISearchPattern& other) = 0;  // a pattern of another class changes nothing
  virtual std::unique_ptr<ISearchPattern> CreateCopy() const = 0;
};
inline std::unique_ptr<ISearchPattern> pCreateElementCopy(const ISearchPattern& pattern) {
  return pattern.CreateCopy();
}
class ISearchPatternListe : public Y_PtrArray<ISearchPattern> {
 public:
  virtual ~ISearchPatternListe() = default;
  virtual Y_LStringW GetModulname() const = 0;
  virtual Y_LStringW GetUserDataKey() const { return L"SEARCHPATTERN_" + GetModulname(); }
  virtual std::unique_ptr<ISearchPattern> CreatePattern() const = 0;
  ISearchPattern* GetAt(const Y_LStringW& name) const;  // null when unknown
  Y_ARCHIVE_OPS
};
