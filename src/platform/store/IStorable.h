#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YKidFactory.h"
#include "platform/core/YObject.h"
#include "platform/core/YPtrArray.h"
#include "platform/fwd.h"
#include "platform/store/IExportable.h"

class IStorable : public IExportable {
  Y_CLASS(IStorable)
  explicit IStorable(IWorkSpace* workSpace = nullptr) : m_workSpace(workSpace) {}
  IWorkSpace* GetWorkSpace() const { return m_workSpace; }
  Y_FIELD(Y_ID, Kid)
  Y_FIELD(X_DateTime, Timestamp)  // last change of the stored record
  Y_FIELD(X_Id, ModUser)          // who made it
  Y_FLAG(Is, Damaged)  // stored data could not be read and defaults stand for them: the workspace won't save it
  Y_LStringW GetTableName() const;  // of the definition

  virtual const Y_DataContainerDef* GetDataContainerDef() const = 0;
  virtual std::unique_ptr<IStorable> Clone(IWorkSpace* workSpace) const = 0;             // a new, empty object
  virtual std::unique_ptr<IStorableSequenz> CloneList(IWorkSpace* workSpace) const = 0;  // an empty list for it

  virtual bool CheckDataCont(const Y_DataContainer* container) const;  // not null, and of this table
  virtual void ToDataContainer(Y_DataContainer* container) const;      // table name, id, time stamp, user
  virtual void FromDataContainer(Y_DataContainer* container);          // id, time stamp, user

  // Called by the workspace. The default answers true and does nothing.
  virtual bool CreateDependencies() { return true; }            // after the record was inserted
  virtual bool DeleteDependencies() { return true; }            // before it is deleted; false stops the deletion
  virtual bool ReloadDependencies() { return true; }            // after it was reloaded
  virtual bool PrepareRemovingFromWorkSpace() { return true; }  // before it is released
  virtual bool UpdateDependencies() { return true; }            // before the record is updated; false stops that

  // Answered for the host. The workspace calls none of these.
  virtual bool UseOptimisticLocking() const { return false; }
  virtual bool NeedClassName() const { return false; }
  virtual bool SaveData(IStorable*) { return true; }
  virtual bool RejectData(IStorable*) { return true; }
  virtual void SetEmpty();
  virtual void Resolve(Y_DataContainer* container);

 private:
  friend class IWorkSpace;
  std::weak_ptr<IStorable*> Watch();  // expires with this object

  struct Self : std::shared_ptr<IStorable*> {  // a copy of the object is another one
    Self() = default;
    Self(const Self&) : Self() {}
    Self& operator=(const Self&) { return *this; }
  };
  Self m_self;
  IWorkSpace* m_workSpace;
};

class IStorableSequenz : public IObject, public Y_PtrArray<IStorable> {  // a result list; owns nothing
  Y_CLASS(IStorableSequenz)
  explicit IStorableSequenz(std::unique_ptr<IStorable> prototype) : m_prototype(std::move(prototype)) {}
  const IStorable& GetPrototype() const { return *m_prototype; }

 private:
  std::unique_ptr<IStorable> m_prototype;
};
// For class Y_VkVorgangListe : public Y_StorableListe<Y_VkVorgang> and the like.
template <class T>
class Y_StorableListe : public IStorableSequenz {
  Y_CLASS(Y_StorableListe)
  explicit Y_StorableListe(IWorkSpace* workSpace) : IStorableSequenz(std::make_unique<T>(workSpace)) {}
  T* pElement(int index) const { return dynamic_cast<T*>(IStorableSequenz::pElement(index)); }
};

struct Y_StorableFactory {  // an empty object with a new id, not yet stored; or null
  template <class T>
  static std::unique_ptr<T> GetNewObj(const T& prototype, IWorkSpace* workSpace);
};

template <class T>
std::unique_ptr<T> Y_StorableFactory::GetNewObj(const T& prototype, IWorkSpace* workSpace) {
  if (!workSpace) return nullptr;
  std::unique_ptr<IStorable> clone = prototype.Clone(workSpace);
  if (!dynamic_cast<T*>(clone.get())) return nullptr;
  clone->SetKid(Y_KidFactory::GetNewKid());
  return std::unique_ptr<T>(static_cast<T*>(clone.release()));
}
