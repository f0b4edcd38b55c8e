/*
 * Walks the stored fields of an object description and manages its additional items, which sit
 * together in one class item and are found by key.
 */
#include "platform/appfw/YQuendObjInfo.h"

void Y_QuendObjInfo::Fields(Y_Fields& f) {
  f.Version(L"Y_QuendObjInfo", 1);
  f(L"id", m_Kid);
  f(L"typ", m_Typ);
  f(L"nr", m_Nr);
  f(L"nrintern", m_NrIntern);
  f(L"bezeichnung", m_Bezeichnung);
  f(L"identtext", m_IdentText);
  f(L"ownerid", m_OwnerKid);
  f(L"zusatzdaten", m_additionalData);
}

Y_ExchangeItemClass& Y_QuendObjInfo::GetAdditionalData() { return m_additionalData.GetClass(L"zusatzdaten"); }
void Y_QuendObjInfo::AddAdditionalData(std::unique_ptr<Y_ExchangeItem> item) {
  GetAdditionalData().AddItem(std::move(item));
}
const Y_ExchangeItem* Y_QuendObjInfo::GetAdditionalDataItem(const Y_LStringW& key) const {
  // Reads without creating the class item, unlike GetAdditionalData; a record without additions
  // therefore stays unchanged.
  const Y_ExchangeItemClass* data = YItemClass(m_additionalData.Get());
  return data ? data->GetItem(key) : nullptr;
}
