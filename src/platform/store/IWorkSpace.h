#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YID.h"
#include "platform/fwd.h"

class Y_Database {                                     // one SQLite file
 public:
  static std::shared_ptr<Y_Database> Open(const Y_FileName& file, Y_Error& error);  // made when missing; null: failed
  static std::shared_ptr<Y_Database> OpenInMemory();   // for tests, new and empty each time
  // Plain rows, for master data. A table is created at its first use; kid is the value of its primary key.
  bool Insert(const Y_DataContainerDef& def, Y_DataContainer& record, Y_Error& error);
  bool Update(const Y_DataContainerDef& def, Y_DataContainer& record, Y_Error& error);  // false: no such record
  bool Delete(const Y_DataContainerDef& def, const Y_ID& kid, Y_Error& error);  // false: no such record
  bool Read(const Y_DataContainerDef& def, const Y_ID& kid, Y_DataContainer& record, Y_Error& error);  // the same
  bool ReadAll(const Y_DataContainerDef& def, const std::function<void(Y_DataContainer&)>& take, Y_Error& error);
};

class Y_Transaction {                                  // may be nested; the destructor undoes what was not committed
 public:
  explicit Y_Transaction(Y_Database& database);
  ~Y_Transaction();
  bool Commit(Y_Error& error);
};

class IWorkSpace {                                     // the objects loaded from one database; not copyable
 public:
  IWorkSpace();
  explicit IWorkSpace(std::shared_ptr<Y_Database> database);
  ~IWorkSpace();                                       // destroys its objects
  const std::shared_ptr<Y_Database>& GetDatabase() const;
  void SetDatabase(std::shared_ptr<Y_Database> database);
  const X_Id& GetUser() const;                         // written into every changed record
  void SetUser(const X_Id& user);

  template <class T> T* Get(const T& key);             // object with the key's id; null: none
  template <class T> T* Insert(std::unique_ptr<T>& object);  // takes it over on success; null: the caller keeps it
  bool Update(IStorable& object);
  bool Delete(IStorable& object);                      // on success the object is gone
  bool Reload(IStorable& object);                      // reads the record again into the same object
  void Release(IStorable& object);                     // destroys the object, the record stays
  bool ReadAll(IStorableSequenz& list);                // every record of the prototype's table, in id order
};
using Y_WorkSpace = IWorkSpace;
