/*
 * Converts id containers and arrays of records to exchange items and back. The two concepts choose
 * the matching pair of YListToItem and YListFromItem at compile time. Both readers collect into a
 * local array and assign the caller's list only after the last element, so a failure on the way
 * leaves that list as it was.
 */
#pragma once
// The exchange forms of arrays and sets. YExchangeItem.h includes it.
#include "platform/core/YExchangeItem.h"
#include "platform/core/YObjArray.h"

template <class List>
concept Y_KidListe = std::same_as<List, Y_Kid_Array> || std::same_as<List, Y_Kid_Set>;
// Only the static name is tested here; the templates below also need ToExchangeItem and
// FromExchangeItem from the class.
template <class T>
concept Y_ExchangeRecord = requires { T::StaticLowerClassName(); };

template <Y_KidListe List>
bool YListToItem(Y_ExchangeItem* item, const List& list, Y_ExchangeContainerInfo*) {
  Y_ExchangeItemClass* node = YItemClass(item);
  if (!node) return false;
  // The sequence is added even for an empty list, because the reader takes a missing "kidliste" as
  // a failure but an empty one as an empty list.
  auto& kids = node->AddNew<Y_ExchangeItemSequence>(L"kidliste");
  for (const Y_ID kid : list) kids.AddItem(L"kid", X_Id(kid));
  return true;
}
template <Y_KidListe List>
bool YListFromItem(const Y_ExchangeItem* item, List& list, Y_ExchangeContainerInfo*) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* node = YItemClass(item);
    const Y_ExchangeItemSequence* sequence = node ? node->GetItemSequence(L"kidliste") : nullptr;
    if (!sequence) return false;
    Y_Kid_Array kids;
    for (int i = 0; i < sequence->GetCount(); ++i) {
      const Y_ExchangeValue* value = sequence->GetItemValueByIdx(i);
      const X_Id kid = value ? value->Get<X_Id>() : X_Id();
      // One missing value or null id rejects the whole list, not just that entry.
      if (kid.IsNull()) return false;
      kids.AddTail(kid.GetValue());
    }
    list = List(std::move(kids));
    return true;
  });
}

template <Y_ExchangeRecord T>
bool YListToItem(Y_ExchangeItem* item, const Y_ObjArray<T>& list, Y_ExchangeContainerInfo* info) {
  Y_ExchangeItemSequence* node = YItemSequence(item);
  // Stops at the first element that fails; the items added up to then stay in the node. An empty
  // list succeeds.
  return node && std::all_of(list.begin(), list.end(), [&](const T& element) {
           return element.ToExchangeItem(&node->AddNew<Y_ExchangeItemClass>(T::StaticLowerClassName()), info);
         });
}
// Children of other names (a version, say) are no elements.
template <Y_ExchangeRecord T>
bool YListFromItem(const Y_ExchangeItem* item, Y_ObjArray<T>& list, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemSequence* node = YItemSequence(item);
    if (!node) return false;
    Y_ObjArray<T> elements;
    for (const auto& child : *node)
      if (child->Equals(T::StaticLowerClassName()) && !elements.emplace_back().FromExchangeItem(child.get(), info))
        return false;
    list = std::move(elements);
    return true;
  });
}
