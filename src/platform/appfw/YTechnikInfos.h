#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YID.h"
#include "platform/core/YPtrArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_TechnikInfoBasis : public Y_Record {
  Y_RECORD(Y_TechnikInfoBasis)
  virtual bool IsTechnikMerkmalInfo() const;           // these four are false here
  virtual bool IsTechnikUwWertInfo() const;
  virtual bool IsTechnikGeometrieInfo() const;
  virtual bool IsTechnikRawDataInfo() const;
  virtual std::unique_ptr<Y_TechnikInfoBasis> CreateCopy() const = 0;
};
class Y_TechnikMerkmalInfo : public Y_TechnikInfoBasis {  // this and the next four override CreateCopy and their test
  Y_RECORD(Y_TechnikMerkmalInfo)
  Y_FIELD(Y_LStringW, IProfilsystem)  Y_FLAG(Is, KonstruktionsTeil)
  Y_FIELD(X_Double, LichtTransmission)  Y_FIELD(X_Double, EnergieTransmission)
};
class Y_TechnikUwWertInfo : public Y_TechnikInfoBasis {
  Y_RECORD(Y_TechnikUwWertInfo)
  Y_FIELD(double, UwWert)  Y_FIELD(double, Flaeche)
};
class Y_TechnikRawDataInfo : public Y_TechnikInfoBasis {
  Y_RECORD(Y_TechnikRawDataInfo)
  Y_FIELD(X_Blob, RawData)
};
class Y_TechnikGeometrieInfo : public Y_TechnikInfoBasis {
  Y_RECORD(Y_TechnikGeometrieInfo)
  Y_FIELD(X_Blob, RawData)
};
class Y_TechnikIpsDataInfo : public Y_TechnikRawDataInfo {
  Y_RECORD(Y_TechnikIpsDataInfo)
  explicit Y_TechnikIpsDataInfo(const Y_ExchangeItemClass& data);  // archives it
};
class Y_TechnikInfos : public Y_PtrArray<Y_TechnikInfoBasis> {
 public:
  bool ContainsTechnikMerkmalInfo() const;
  bool ContainsTechnikUwWertInfo() const;
  bool ContainsTechnikIpsDataInfo() const;
  const Y_TechnikMerkmalInfo* GetTechnikMerkmalInfo() const;  // the first, or null
  const Y_TechnikUwWertInfo*  GetTechnikUwWertInfo() const;
  const Y_TechnikIpsDataInfo* GetTechnikIpsDataInfo() const;
  void UpdateTechnikIpsDataInfo(std::unique_ptr<Y_TechnikIpsDataInfo> info);  // replaces the old one
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const;
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS
};
