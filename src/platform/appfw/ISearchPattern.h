#pragma once
#include "platform/core/YID.h"
#include "platform/core/YPtrArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class ISearchPattern : public Y_Record {
  Y_RECORD(ISearchPattern)
  Y_FIELD(Y_LStringW, Name)
  virtual Y_LStringW GetModulname() const = 0;
  virtual void Reset() = 0;
  virtual void CopyFrom(const ISearchPattern& other) = 0;
};
class ISearchPatternListe : public Y_PtrArray<ISearchPattern> {
 public:
  virtual ~ISearchPatternListe() = default;
  virtual Y_LStringW GetModulname() const = 0;
  virtual Y_LStringW GetUserDataKey() const;           // "SEARCHPATTERN_" + module name
  virtual std::unique_ptr<ISearchPattern> CreatePattern() const = 0;
  ISearchPattern* GetAt(const Y_LStringW& name) const;  // null when unknown
  Y_ARCHIVE_OPS
};
