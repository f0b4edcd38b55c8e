#pragma once
#include "platform/core/XDataType.h"
#include "platform/fwd.h"

// One SQLite file. Several threads and several processes may use it at once: an open transaction keeps the others
// waiting, other processes for 5 seconds.
class Y_Database {
 public:
  static std::shared_ptr<Y_Database> Open(const Y_FileName& file, Y_Error& error);  // made when missing; null: failed
  static std::shared_ptr<Y_Database> OpenInMemory();  // for tests, new and empty each time
  ~Y_Database();
  Y_Database(const Y_Database&) = delete;

  // Plain rows, for master data. A table is created at its first use; kid is the value of its primary key.
  // What can't be read of a row is reported and null, and the row is marked as damaged; Update then refuses it.
  bool Insert(const Y_DataContainerDef& def, const Y_DataContainer& record, Y_Error& error);
  bool Update(const Y_DataContainerDef& def, const Y_DataContainer& record, Y_Error& error);  // false: no such record
  bool Delete(const Y_DataContainerDef& def, const Y_ID& kid, Y_Error& error);                // false: no such record
  bool Read(const Y_DataContainerDef& def, const Y_ID& kid, Y_DataContainer& record, Y_Error& error);  // the same
  bool ReadAll(const Y_DataContainerDef& def, const std::function<void(Y_DataContainer&)>& take, Y_Error& error);

  struct Connection;  // SQLite's side

 private:
  friend class Y_Transaction;
  friend class IWorkSpace;
  explicit Y_Database(std::unique_ptr<Connection> connection);
  static std::shared_ptr<Y_Database> Connect(const std::string& file, Y_Error& error);
  static bool AgreeOnSession(const std::shared_ptr<Y_Database>& added, Y_Error& error);
  // The stored objects' way: the record must still bear the time stamp that the object was read with.
  bool UpdateUnchanged(const Y_DataContainerDef& def, const Y_DataContainer& record, const X_DateTime& stamp,
                       Y_Error& error);
  bool DeleteUnchanged(const Y_DataContainerDef& def, const Y_ID& kid, const X_DateTime& stamp, Y_Error& error);
  bool Find(const Y_DataContainerDef& def, const Y_ID& kid, std::optional<Y_DataContainer>& record, Y_Error& error);

  std::unique_ptr<Connection> m_connection;
};

class Y_Transaction {  // may be nested; the destructor undoes what was not committed
 public:
  explicit Y_Transaction(Y_Database& database);
  explicit Y_Transaction(Y_Database::Connection& connection);
  ~Y_Transaction();
  Y_Transaction(const Y_Transaction&) = delete;
  bool Commit(Y_Error& error);  // false: nothing is stored yet; may be tried again

  // For what was changed in memory along with the database. The first runs when this transaction or one around it is
  // undone, the latest first; the second when the outermost one is committed. Call them before Commit.
  void OnRollback(std::function<void()> undo);
  void OnCommit(std::function<void()> finish);

 private:
  Y_Database::Connection* m_connection;  // null: committed
};
