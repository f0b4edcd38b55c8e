/*
 * Maps supplement texts to named fields and finds them in their list by id or short name. The
 * exchange methods of the alternative list wrap those of its base, so that the entries sit in a
 * sequence of their own inside the item of the process.
 */
#include "platform/trade/YNachtragsText.h"

void Y_NachtragsText::Fields(Y_Fields& f) {
  f.Version(L"Y_NachtragsText", 1);
  f(L"id", m_Kid);
  f(L"kurzbez", m_KurzBez);
  f(L"text", m_Text);
}

const Y_NachtragsText* Y_NachtragsTextListe::pFindKey(const Y_ID& kid) const {
  return pFind(&Y_NachtragsText::GetKid, kid);
}
const Y_NachtragsText* Y_NachtragsTextListe::pFindKurzBez(const Y_LStringW& text) const {
  return pFind(&Y_NachtragsText::GetKurzBez, text);
}
int Y_NachtragsTextListe::GetRank(const Y_ID& kid) const {
  const Y_NachtragsText* const text = pFindKey(kid);
  // The pointer found lies in the list's own storage, so its distance from data() is the index:
  // the third entry gives 2 + 1 = 3.
  return text ? int(text - data()) + 1 : 0;
}

bool Y_AlternativTextListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const vorgang = YItemClass(item);
  return vorgang &&
         Y_NachtragsTextListe::ToExchangeItem(&vorgang->AddNew<Y_ExchangeItemSequence>(L"alternativentextliste"), info);
}
// The item of the process, or already the list in it.
bool Y_AlternativTextListe::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  const Y_ExchangeItemClass* const vorgang = YItemClass(item);
  const Y_ExchangeItem* const liste = vorgang ? vorgang->GetItem(L"alternativentextliste") : nullptr;
  return Y_NachtragsTextListe::FromExchangeItem(liste ? liste : item, info);
}
