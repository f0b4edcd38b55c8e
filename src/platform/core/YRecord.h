#pragma once
#include "platform/core/YObject.h"
#include "platform/fwd.h"

class Y_Fields {                                       // one walk over the fields of an object
 public:
  static Y_Fields ToArchive(Y_Archive& archive);
  static Y_Fields FromArchive(Y_Archive& archive);
  static Y_Fields ToItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr);
  static Y_Fields FromItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr);
  int  Version(const Y_LStringW& className, int current);  // first call of each class; answers the stored version
  template <class T> void operator()(const Y_LStringW& key, T& field, int since = 1);
  bool IsLoading() const;
};

class Y_Record : public IObject {                      // gives both stored forms for one list of fields
 public:
  virtual int  ArchiveSize(Y_ArchiveInfo* info = nullptr) const;
  int  GetArchiveSize() const;
  virtual void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const;
  virtual void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr);
  virtual bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const;
  virtual bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr);
  bool operator==(const Y_Record& other) const;        // the same class and the same archive bytes
 protected:
  virtual void Fields(Y_Fields& f);                    // names the fields; default: none
};
#define Y_RECORD(Name) Y_CLASS(Name) protected: void Fields(Y_Fields& f) override; public:
