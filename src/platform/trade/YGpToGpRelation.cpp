/*
 * Holds the other partners of a process and answers field keys from their data. The list takes the
 * relation type from the front of a key and passes the rest to the first relation of that type,
 * which asks its address and then its contacts.
 */
#include "platform/trade/YGpToGpRelation.h"

#include "platform/appfw/YFieldContainer.h"

bool Y_GpToGpRelation::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                          Y_FieldContainerInfo* info) const {
  // The address goes first: a key that it accepts never reaches the contacts.
  return m_GpAnschrift.FillFieldContainer(key, item, info) || m_GpItKontaktListe.FillFieldContainer(key, item, info);
}
void Y_GpToGpRelation::Fields(Y_Fields& f) {
  f.Version(L"Y_GpToGpRelation", 1);
  f(L"relationtype", m_type);
  f(L"gp_id", m_Gp);
  f(L"gp_nr", m_GpIdentnummer);
  f(L"gp_nr_intern", m_GpIdentnummerIntern);
  f(L"anschrift", m_GpAnschrift);
  f(L"itkontakte", m_GpItKontaktListe);
  f(L"vertreterrolle", m_VertreterRolle);
  f(L"vertreterrollekey", m_VertreterRolleKey);
}

const Y_GpToGpRelation* Y_GpToGpRelationList::FindRelation(const Y_ID& gp, const Y_AtGpToGpRelationType& type) const {
  // One partner may stand in the list with several types, so both id and type must match.
  for (const Y_GpToGpRelation& relation : *this)
    if (relation.GetGp() == X_Id(gp) && relation.GetRelationType() == type.Get()) return &relation;
  return nullptr;
}
void Y_GpToGpRelationList::AddGpToGpRelation(const Y_GpToGpRelation& relation) { AddTail(relation); }
void Y_GpToGpRelationList::AddGpToVertreterRelation(const Y_GpToVertreterRelation& relation) {
  AddTail(relation);
  // The type is set on the stored entry, as the argument is const and stays as it was.
  back().SetRelationType(Y_AtGpToGpRelationType::Vertreter());
}

bool Y_GpToGpRelationList::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                              Y_FieldContainerInfo* info) const {
  const std::wstring_view ganz = key;
  const std::size_t strich = ganz.find(L'_');
  Y_AtGpToGpRelationType type;
  // The cut is at the first underscore, so the rest may contain more of them. A key that starts
  // with one, has none or names an unknown type is refused.
  if (strich == 0 || strich == ganz.npos || !type.Set(Y_LStringW(ganz.substr(0, strich)).ToUpper())) return false;
  static const Y_GpToGpRelation keine;
  const Y_GpToGpRelation* const relation = pFind(&Y_GpToGpRelation::GetRelationType, type.Get());
  // The empty relation answers in place of a missing one, so a valid key is still recognised and
  // merely yields empty content.
  return (relation ? relation : &keine)->FillFieldContainer(Y_LStringW(ganz.substr(strich + 1)), item, info);
}
