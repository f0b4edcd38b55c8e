#pragma once
#include <unordered_map>

#include "platform/core/YLStringW.h"
#include "platform/fwd.h"
#include "platform/store/YDatabase.h"

// The objects loaded from one database; belongs to one thread. Reasons of failures go to the active error handler.
//
// When a Y_Transaction around its operations is rolled back, it is as before them, and no pointer has gone stale: an
// updated object has its old time stamp, a deleted one is back, and an inserted one is no longer found. That one waits
// aside for Update, which inserts it again, or for Release.
class IWorkSpace {
 public:
  IWorkSpace();
  explicit IWorkSpace(std::shared_ptr<Y_Database> database);
  ~IWorkSpace();  // destroys its objects
  IWorkSpace(const IWorkSpace&) = delete;
  const std::shared_ptr<Y_Database>& GetDatabase() const { return m_database; }
  void SetDatabase(std::shared_ptr<Y_Database> database);  // another one: destroys the objects of the one before
  const X_Id& GetUser() const { return m_user; }           // written into every changed record
  void SetUser(const X_Id& user) { m_user = user; }

  template <class T>
  T* Get(const T& key);  // object with the key's id; null: none
  template <class T>
  T* Insert(std::unique_ptr<T>& object);  // takes it over on success; null: the caller keeps it
  bool Update(IStorable& object);         // false also when somebody else changed the record meanwhile
  bool Delete(IStorable& object);         // the same; on success the object is gone
  bool Reload(IStorable& object);         // reads the record again into the same object
  void Release(IStorable& object);        // destroys the object, the record stays
  bool ReadAll(IStorableSequenz& list);   // every record of the prototype's table, in id order

 private:
  struct Key {
    Y_ID kid;
    Y_LStringW table;
    bool operator==(const Key&) const = default;
  };
  struct Hash {
    std::size_t operator()(const Key& key) const noexcept { return std::hash<Y_ID>()(key.kid); }
  };
  static Key KeyOf(const IStorable& object);
  IStorable* Find(const IStorable& key);
  IStorable* Load(const IStorable& prototype, Y_DataContainer& record);
  bool TakeOver(std::unique_ptr<IStorable>& object);            // false: gives it back
  std::unique_ptr<IStorable> Extract(const IStorable& object);  // null: a caller's own
  std::function<void()> WhileAlive(std::function<void()> action) const;
  void SetAside(const Key& key);
  void RestoreOnRollback(Y_Transaction& transaction, IStorable& object);
  void DestroyAll();

  std::shared_ptr<Y_Database> m_database;
  X_Id m_user;
  std::unordered_map<Key, std::unique_ptr<IStorable>, Hash> m_objects;
  std::unordered_map<const IStorable*, std::unique_ptr<IStorable>> m_aside;  // objects without a record
  std::shared_ptr<bool> m_alive = std::make_shared<bool>();                  // a transaction may outlast the objects
};
using Y_WorkSpace = IWorkSpace;

template <class T>
T* IWorkSpace::Get(const T& key) {
  return dynamic_cast<T*>(Find(key));
}

template <class T>
T* IWorkSpace::Insert(std::unique_ptr<T>& object) {
  T* inserted = object.get();
  std::unique_ptr<IStorable> taken = std::move(object);
  if (TakeOver(taken)) return inserted;
  object.reset(static_cast<T*>(taken.release()));
  return nullptr;
}
