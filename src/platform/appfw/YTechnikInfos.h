/*
 * Describes a construction as a list of polymorphic records, each class standing for one sort of
 * information. Consumers ask the list for a class and get a pointer to the record in the list, or
 * null. The virtual tests and CreateCopy let code that knows just the base class tell records
 * apart and copy them whole.
 */
#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YID.h"
#include "platform/core/YPtrArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

// What the technique module tells about a construction. The class says what it is.
class Y_TechnikInfoBasis : public Y_Record {
  Y_CLASS(Y_TechnikInfoBasis)
  virtual bool IsTechnikMerkmalInfo() const { return false; }
  virtual bool IsTechnikUwWertInfo() const { return false; }
  virtual bool IsTechnikTypenInfo() const { return false; }
  virtual bool IsTechnikGeometrieInfo() const { return false; }
  virtual bool IsTechnikRawDataInfo() const { return false; }
  // Pure, so a class derived directly from this one cannot be instantiated until it says how it is
  // copied.
  virtual std::unique_ptr<Y_TechnikInfoBasis> CreateCopy() const = 0;
};
inline std::unique_ptr<Y_TechnikInfoBasis> pCreateElementCopy(const Y_TechnikInfoBasis& info) {
  return info.CreateCopy();
}

// Test has to be the name of one of the virtual tests above; with a misspelt name the override
// does not compile.
#define Y_TECHNIKINFO(Name, Test) \
  Y_RECORD(Name) \
  bool Test() const override { return true; } \
  std::unique_ptr<Y_TechnikInfoBasis> CreateCopy() const override { return std::make_unique<Name>(*this); }

class Y_TechnikMerkmalInfo : public Y_TechnikInfoBasis {
  Y_TECHNIKINFO(Y_TechnikMerkmalInfo, IsTechnikMerkmalInfo)
  Y_FIELD(Y_LStringW, IProfilsystem)
  Y_FLAG(Is, KonstruktionsTeil)
  Y_FIELD(X_Double, LichtTransmission)
  Y_FIELD(X_Double, EnergieTransmission)
};
class Y_TechnikUwWertInfo : public Y_TechnikInfoBasis {
  Y_TECHNIKINFO(Y_TechnikUwWertInfo, IsTechnikUwWertInfo)
  Y_FIELD(double, UwWert)
  Y_FIELD(double, Flaeche)
};
class Y_TechnikTypenInfo : public Y_TechnikInfoBasis {  // the type of element, by which production plans
  Y_TECHNIKINFO(Y_TechnikTypenInfo, IsTechnikTypenInfo)
  Y_FIELD(Y_LStringW, Typ)
  Y_FIELD(Y_LStringW, Bezeichnung)
};
class Y_TechnikRawDataInfo : public Y_TechnikInfoBasis {
  Y_TECHNIKINFO(Y_TechnikRawDataInfo, IsTechnikRawDataInfo)
  Y_FIELD(X_Blob, RawData)
};
class Y_TechnikGeometrieInfo : public Y_TechnikInfoBasis {
  Y_TECHNIKINFO(Y_TechnikGeometrieInfo, IsTechnikGeometrieInfo)
  Y_FIELD(X_Blob, RawData)
};
// Answers true to IsTechnikRawDataInfo, which it inherits, and has no test of its own. Only its
// class tells it from plain raw data, as GetTechnikIpsDataInfo does by a cast.
class Y_TechnikIpsDataInfo : public Y_TechnikRawDataInfo {
  Y_CLASS(Y_TechnikIpsDataInfo)
  Y_TechnikIpsDataInfo() = default;
  explicit Y_TechnikIpsDataInfo(const Y_ExchangeItemClass& data);  // archives it
  // Needed although the parent has one: the inherited version would build a plain
  // Y_TechnikRawDataInfo, and GetTechnikIpsDataInfo would no longer find the copy.
  std::unique_ptr<Y_TechnikInfoBasis> CreateCopy() const override {
    return std::make_unique<Y_TechnikIpsDataInfo>(*this);
  }
};

class Y_TechnikInfos : public Y_PtrArray<Y_TechnikInfoBasis> {
 public:
  bool ContainsTechnikMerkmalInfo() const { return GetTechnikMerkmalInfo(); }
  bool ContainsTechnikUwWertInfo() const { return GetTechnikUwWertInfo(); }
  bool ContainsTechnikIpsDataInfo() const { return GetTechnikIpsDataInfo(); }
  const Y_TechnikMerkmalInfo* GetTechnikMerkmalInfo() const;  // the first, or null
  const Y_TechnikUwWertInfo* GetTechnikUwWertInfo() const;
  const Y_TechnikTypenInfo* GetTechnikTypenInfo() const;
  const Y_TechnikIpsDataInfo* GetTechnikIpsDataInfo() const;
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const;
  void UpdateTechnikIpsDataInfo(std::unique_ptr<Y_TechnikIpsDataInfo> info);  // replaces the old one; null removes it
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS  // one class item per info, named by its class
 private:
  // Defined in the .cpp file, so it can be instantiated there only; other code goes through the
  // typed getters.
  template <class Info>
  const Info* Find() const;
};
