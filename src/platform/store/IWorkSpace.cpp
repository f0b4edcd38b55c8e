#include "platform/store/IWorkSpace.h"

#include <thread>

#include "platform/core/YAnswerScope.h"
#include "platform/core/YDate.h"
#include "platform/core/YEntlasse.h"
#include "platform/core/YError.h"
#include "platform/core/YErrorHandler.h"
#include "platform/store/IStorable.h"
#include "platform/store/YDataContainer.h"
#include "platform/store/YDataContainerDef.h"

namespace {
// Hands the reasons to the active error handler at the end of an operation, when its transaction is closed again.
struct Reported : Y_Error {
  ~Reported() { YReportError(*this); }
};

// Who changed a record last, and when.
struct Signature {
  X_DateTime timestamp;
  X_Id user;

  static Signature Of(const IStorable& object) { return {object.GetTimestamp(), object.GetModUser()}; }
  void PutOn(IStorable& object) const {
    object.SetTimestamp(timestamp);
    object.SetModUser(user);
  }
};

// Gives the object a new time stamp and the user; answers what it had.
Signature Sign(IStorable& object, const X_Id& user) {
  const Signature before = Signature::Of(object);
  X_DateTime now(Y_DateTime::GetActualDateTime());
  while (now == before.timestamp) {  // equal stamps mean equal data: wait for the next millisecond
    std::this_thread::sleep_for(std::chrono::microseconds(100));
    now = Y_DateTime::GetActualDateTime();
  }
  Signature{now, user}.PutOn(object);
  return before;
}

Y_DataContainer RowOf(const IStorable& object) {
  Y_DataContainer record;
  object.ToDataContainer(&record);
  return record;
}
}  // namespace

IWorkSpace::IWorkSpace() = default;
IWorkSpace::IWorkSpace(std::shared_ptr<Y_Database> database) : m_database(std::move(database)) {}
IWorkSpace::~IWorkSpace() { DestroyAll(); }

void IWorkSpace::SetDatabase(std::shared_ptr<Y_Database> database) {
  if (database == m_database) return;
  DestroyAll();
  m_database = std::move(database);
}

IWorkSpace::Key IWorkSpace::KeyOf(const IStorable& object) { return {object.GetKid(), object.GetTableName()}; }

IStorable* IWorkSpace::Find(const IStorable& key) {
  if (const auto found = m_objects.find(KeyOf(key)); found != m_objects.end()) return found->second.get();
  if (!m_database) return nullptr;
  Reported error;
  std::optional<Y_DataContainer> record;
  if (!m_database->Find(*key.GetDataContainerDef(), key.GetKid(), record, error)) YMissAnswer(error);  // nor is it gone
  if (!record) return nullptr;
  return Load(key, *record);
}

IStorable* IWorkSpace::Load(const IStorable& prototype, Y_DataContainer& record) {
  X_Id kid;
  record.GetValue(kid);
  const auto [place, isNew] = m_objects.try_emplace({kid.ToKid(), prototype.GetTableName()});
  if (!isNew) return place->second.get();  // others hold it, so it stays as it is
  place->second = prototype.Clone(this);
  IStorable& object = *place->second;
  try {
    object.FromDataContainer(&record);  // may load others, and so move the table
  } catch (...) {                       // half an object could be saved over the whole record
    m_objects.extract({kid.ToKid(), prototype.GetTableName()});
    throw;
  }
  return &object;
}

bool IWorkSpace::TakeOver(std::unique_ptr<IStorable>& object) {
  if (!m_database || !object) return false;
  Reported error;
  const Key key = KeyOf(*object);
  const auto [place, isNew] = m_objects.try_emplace(key);
  if (!isNew) return YFail(error, L"YSTORE_ERR_EXISTS", {key.table + L" " + key.kid.ToString()});
  IStorable& inserted = *(place->second = std::move(object));
  const Y_ErrorHandlerCookie cookie(error);  // nobody is to read a message while the others wait for the database
  Y_Transaction transaction(*m_database);
  try {
    RestoreOnRollback(transaction, inserted);
    Sign(inserted, m_user);
    if (m_database->Insert(*inserted.GetDataContainerDef(), RowOf(inserted), error) && inserted.CreateDependencies()) {
      transaction.OnRollback(WhileAlive([this, key] { SetAside(key); }));
      if (transaction.Commit(error)) return true;
    }
  } catch (...) {  // else it would be found here without being stored
    object = Extract(inserted);
    throw;
  }
  object = Extract(inserted);
  return false;
}

bool IWorkSpace::Update(IStorable& object) {
  if (!m_database) return false;
  if (auto aside = m_aside.extract(&object)) {
    if (TakeOver(aside.mapped())) return true;
    m_aside.insert(std::move(aside));
    return false;
  }
  Reported error;
  const Y_ErrorHandlerCookie cookie(error);
  Y_Transaction transaction(*m_database);
  if (!object.UpdateDependencies()) return false;
  RestoreOnRollback(transaction, object);
  const Signature before = Sign(object, m_user);
  return m_database->UpdateUnchanged(*object.GetDataContainerDef(), RowOf(object), before.timestamp, error) &&
         transaction.Commit(error);
}

bool IWorkSpace::Delete(IStorable& object) {
  if (!m_database) return false;
  if (m_aside.extract(&object)) return true;
  Reported error;
  Y_Transaction transaction(*m_database);
  if (!object.DeleteDependencies() ||
      !m_database->DeleteUnchanged(*object.GetDataContainerDef(), object.GetKid(), object.GetTimestamp(), error)) {
    return false;
  }
  if (auto deleted = Extract(object)) {  // it lives until the deletion is final
    m_aside[&object] = std::move(deleted);
    transaction.OnCommit(WhileAlive([this, place = &object] {
      if (auto aside = m_aside.extract(place)) YEntlasse(std::move(aside.mapped()));
    }));
    transaction.OnRollback(WhileAlive([this, place = &object] {
      if (auto aside = m_aside.extract(place)) m_objects[KeyOf(*place)] = std::move(aside.mapped());
    }));
  }
  return transaction.Commit(error);
}

std::function<void()> IWorkSpace::WhileAlive(std::function<void()> action) const {
  return [alive = std::weak_ptr(m_alive), action = std::move(action)] {
    if (!alive.expired()) action();
  };
}

void IWorkSpace::SetAside(const Key& key) {
  auto found = m_objects.extract(key);
  if (!found) return;
  const IStorable* const object = found.mapped().get();
  m_aside[object] = std::move(found.mapped());
}

// The old signature goes back to the object, or to the one that was loaded from the changed record meanwhile.
void IWorkSpace::RestoreOnRollback(Y_Transaction& transaction, IStorable& object) {
  transaction.OnRollback(
      WhileAlive([this, key = KeyOf(object), watched = object.Watch(), before = Signature::Of(object)] {
        if (const auto alive = watched.lock()) before.PutOn(**alive);
        else if (const auto found = m_objects.find(key); found != m_objects.end()) before.PutOn(*found->second);
      }));
}

bool IWorkSpace::Reload(IStorable& object) {
  if (!m_database) return false;
  Reported error;
  Y_DataContainer record;
  if (!m_database->Read(*object.GetDataContainerDef(), object.GetKid(), record, error)) return false;
  try {
    object.FromDataContainer(&record);
  } catch (...) {
    object.SetDamaged(true);  // only half of it may be read: no Update
    throw;
  }
  return object.ReloadDependencies();
}

void IWorkSpace::Release(IStorable& object) {
  object.PrepareRemovingFromWorkSpace();
  YEntlasse(Extract(object));
}

bool IWorkSpace::ReadAll(IStorableSequenz& list) {
  list.RemoveAll();
  if (!m_database) return false;
  Reported error;
  const IStorable& prototype = list.GetPrototype();
  return m_database->ReadAll(
      *prototype.GetDataContainerDef(), [&](Y_DataContainer& record) { list.AddTail(Load(prototype, record)); }, error);
}

std::unique_ptr<IStorable> IWorkSpace::Extract(const IStorable& object) {
  if (auto aside = m_aside.extract(&object)) return std::move(aside.mapped());
  const auto found = m_objects.find(KeyOf(object));
  if (found == m_objects.end() || found->second.get() != &object) return nullptr;
  return std::move(m_objects.extract(found).mapped());
}

// An object leaves its table before it is destroyed, because its destructor may release others.
void IWorkSpace::DestroyAll() {
  m_alive = std::make_shared<bool>();  // what open transactions still hold for the old objects does nothing now
  while (!m_aside.empty()) m_aside.extract(m_aside.begin());
  while (!m_objects.empty()) m_objects.extract(m_objects.begin());
}
