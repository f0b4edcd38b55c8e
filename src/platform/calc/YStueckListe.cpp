/*
 * Stores a parts list as the sequence "stueckliste" inside a class item and reads it back; the
 * lines list their stored values in Fields.
 */
#include "platform/calc/YStueckListe.h"

void Y_StcklistenArtikel::Fields(Y_Fields& f) {
  f.Version(L"Y_StcklistenArtikel", 1);
  f(L"id", m_Id);
  f(L"idvkartikel", m_IdVKArtikel);
  f(L"vkartikelnr", m_VKArtikelNr);
}

bool Y_StueckListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const ziel = YItemClass(item);
  return ziel && Y_ObjArray::ToExchangeItem(&ziel->AddNew<Y_ExchangeItemSequence>(L"stueckliste"), info);
}
bool Y_StueckListe::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* const quelle = YItemClass(item);
    if (!quelle) return false;
    const Y_ExchangeItemSequence* const liste = quelle->GetItemSequence(L"stueckliste");
    if (liste) return Y_ObjArray::FromExchangeItem(liste, info);
    // A class item without the sequence is a valid empty list, so lines from an earlier read must
    // go.
    RemoveAll();
    return true;
  });
}
