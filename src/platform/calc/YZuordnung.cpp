/*
 * Stores assignments of conformity texts and of characteristics, and looks up the number of a
 * referenced text. The list of characteristics accepts two shapes of item, its own sequence or an
 * item that contains it, and makes that choice in the same way for writing and reading.
 */
#include "platform/calc/YZuordnung.h"

#include "platform/trade/YYtradeModulHelper.h"

Y_STAMMDATEN_SERVER_BODY(YGetCETextServer, Y_UC_CETexte, L"CETEXTE")

namespace {
constexpr Y_LStringW s_liste = L"merkmalzuordnungliste";
}

Y_LStringW Y_CETextZuordnung::GetCETextNr() const {
  // The assignment holds only an id; the number comes from the text's record at each call.
  const Y_Stammsatz* const text = YGetCETextServer().GetEntry(m_CETextRef.ToKid());
  return YGetKurzBez(text).GetValue();
}
void Y_CETextZuordnung::Fields(Y_Fields& f) {
  f.Version(L"Y_CETextZuordnung", 1);
  f(L"cetextref", m_CETextRef);
}

void Y_MerkmalZuordnung::Fields(Y_Fields& f) {
  f.Version(L"Y_MerkmalZuordnung", 1);
  f(L"merkmalid", m_MerkmalId);
  f(L"text", m_Text);
  f(L"enumtext", m_EnumText);
  f(L"bool", m_Bool);
}

bool Y_MerkmalZuordnungListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  if (!item) return false;
  if (item->Equals(s_liste)) return Y_ObjArray::ToExchangeItem(item, info);
  Y_ExchangeNode* const ziel = item->GetExchangeNode();
  // Any other item gets the list as a child, so it must be a node; otherwise the result is false.
  return ziel && Y_ObjArray::ToExchangeItem(&ziel->AddNew<Y_ExchangeItemSequence>(s_liste), info);
}
bool Y_MerkmalZuordnungListe::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    if (!item) return false;
    if (item->Equals(s_liste)) return Y_ObjArray::FromExchangeItem(item, info);
    const Y_ExchangeItemClass* const quelle = item->GetExchangeItemClass();
    return quelle && Y_ObjArray::FromExchangeItem(quelle->GetItemSequence(s_liste), info);
  });
}
