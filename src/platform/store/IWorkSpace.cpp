#include "platform/store/IWorkSpace.h"

#include <thread>

#include "platform/core/YDate.h"
#include "platform/core/YError.h"
#include "platform/core/YErrorHandler.h"
#include "platform/store/IStorable.h"
#include "platform/store/YDataContainer.h"
#include "platform/store/YDataContainerDef.h"

namespace {
// Hands the reasons to the active error handler at the end of an operation, when its transaction is closed again.
struct Reported : Y_Error {
  ~Reported() { YGetActiveErrorHandler().HandleErrors(*this); }
};

// A changed record gets a new time stamp and the user; the object has its old ones again when the change fails.
class Signature {
 public:
  Signature(IStorable& object, const X_Id& user)
      : m_object(object), m_timestamp(object.GetTimestamp()), m_user(object.GetModUser()) {
    X_DateTime now(Y_DateTime::GetActualDateTime());
    while (now == m_timestamp) {  // equal stamps mean equal data: wait for the next millisecond
      std::this_thread::sleep_for(std::chrono::microseconds(100));
      now = Y_DateTime::GetActualDateTime();
    }
    object.SetTimestamp(now);
    object.SetModUser(user);
  }
  ~Signature() {
    if (m_valid) return;
    m_object.SetTimestamp(m_timestamp);
    m_object.SetModUser(m_user);
  }
  const X_DateTime& TimestampBefore() const { return m_timestamp; }
  bool Keep() { return m_valid = true; }

 private:
  IStorable& m_object;
  X_DateTime m_timestamp;
  X_Id m_user;
  bool m_valid = false;
};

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
  if (!m_database->Find(*key.GetDataContainerDef(), key.GetKid(), record, error) || !record) return nullptr;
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
  if (!isNew) {
    error.AddTailErrKey(L"YSTORE_ERR_EXISTS", {key.table + L" " + key.kid.ToString()});
    return false;
  }
  IStorable& inserted = *(place->second = std::move(object));
  Signature signature(inserted, m_user);
  Y_Transaction transaction(*m_database);
  if (m_database->Insert(*inserted.GetDataContainerDef(), RowOf(inserted), error) && inserted.CreateDependencies() &&
      transaction.Commit(error)) {
    return signature.Keep();
  }
  object = std::move(m_objects.extract(key).mapped());
  return false;
}

bool IWorkSpace::Update(IStorable& object) {
  if (!m_database) return false;
  Reported error;
  Signature signature(object, m_user);
  return m_database->UpdateUnchanged(*object.GetDataContainerDef(), RowOf(object), signature.TimestampBefore(),
                                     error) &&
         signature.Keep();
}

bool IWorkSpace::Delete(IStorable& object) {
  if (!m_database) return false;
  Reported error;
  Y_Transaction transaction(*m_database);
  if (!object.DeleteDependencies() ||
      !m_database->DeleteUnchanged(*object.GetDataContainerDef(), object.GetKid(), object.GetTimestamp(), error) ||
      !transaction.Commit(error)) {
    return false;
  }
  Destroy(object);
  return true;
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
  Destroy(object);
}

bool IWorkSpace::ReadAll(IStorableSequenz& list) {
  list.RemoveAll();
  if (!m_database) return false;
  Reported error;
  const IStorable& prototype = list.GetPrototype();
  return m_database->ReadAll(
      *prototype.GetDataContainerDef(), [&](Y_DataContainer& record) { list.AddTail(Load(prototype, record)); }, error);
}

// Only an object of this workspace; a caller's own one is left to him. It leaves the table before it is destroyed,
// because its destructor may release others.
void IWorkSpace::Destroy(const IStorable& object) {
  const auto found = m_objects.find(KeyOf(object));
  if (found != m_objects.end() && found->second.get() == &object) m_objects.extract(found);
}

void IWorkSpace::DestroyAll() {
  while (!m_objects.empty()) m_objects.extract(m_objects.begin());
}
