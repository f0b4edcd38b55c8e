/*
 * Carries the id, time stamp and user common to stored objects into a data container and back,
 * with the damage mark.
 */
#include "platform/store/IStorable.h"

#include "platform/store/YDataContainer.h"
#include "platform/store/YDataContainerDef.h"

Y_LStringW IStorable::GetTableName() const { return GetDataContainerDef()->GetTableName(); }

std::weak_ptr<IStorable*> IStorable::Watch() {
  // Made on first use. The object holds the only lasting owner, so watchers expire with it.
  if (!m_self) m_self.reset(new IStorable*(this));
  return m_self;
}

bool IStorable::CheckDataCont(const Y_DataContainer* container) const {
  return container && container->GetTableName() == GetTableName();
}

void IStorable::ToDataContainer(Y_DataContainer* container) const {
  if (!container) return;
  container->SetTableName(GetTableName());
  container->SetDamaged(IsDamaged());
  // FromDataContainer reads in this same order; change both together.
  container->AddValue(X_Id(m_Kid));
  container->AddValue(m_Timestamp);
  container->AddValue(m_ModUser);
}

void IStorable::FromDataContainer(Y_DataContainer* container) {
  // A null container or one of another table leaves the object unchanged.
  if (!CheckDataCont(container)) return;
  X_Id kid;
  container->Reset();
  container->GetValue(kid);
  container->GetValue(m_Timestamp);
  container->GetValue(m_ModUser);
  m_Kid = kid.ToKid();
  SetDamaged(container->IsDamaged());
}

void IStorable::Resolve(Y_DataContainer*) {}
void IStorable::SetEmpty() {
  m_Kid = {};
  m_Timestamp.SetNull();
  m_ModUser.SetNull();
}
