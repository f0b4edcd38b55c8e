#pragma once
#include "platform/core/YErrorHandler.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YPtrArray.h"

// What the exchange forms of the entry-module settings share.
struct Y_EinstellungsItem {
  // Null: it is missing, which is reported.
  static const Y_ExchangeItem* Require(const Y_ExchangeItemClass& item, const Y_LStringW& key) {
    const Y_ExchangeItem* const child = item.GetItem(key);
    if (!child) YReportError(L"YAPPFW_ERR_MISSING_XITEM", {key});
    return child;
  }
  template <class X>
  static X Value(const Y_ExchangeItemClass& item, const Y_LStringW& key) {  // null when it is missing
    const Y_ExchangeValue* const value = item.GetItemValue(key);
    return value ? value->Get<X>() : X();
  }
  static Y_LStringW Text(const Y_ExchangeItemClass& item, const Y_LStringW& key) {
    return Value<X_String>(item, key).GetValue();
  }
  static bool Flag(const Y_ExchangeItemClass& item, const Y_LStringW& key) {
    return Value<X_Bool>(item, key).GetValue();
  }
  template <class X>
  static bool Take(const Y_ExchangeItemClass& item, const Y_LStringW& key, X& field) {  // false: missing or null
    const X value = Value<X>(item, key);
    if (!value.IsNull()) field = value;
    return !value.IsNull();
  }
  template <class T>
  static bool Write(Y_ExchangeItemClass& item, const Y_LStringW& key, const T& object, Y_ExchangeContainerInfo* info) {
    return object.ToExchangeItem(&item.AddNew<Y_ExchangeItemClass>(key), info);
  }

  template <class T>
  static bool WriteList(Y_ExchangeItem* item, const Y_PtrArray<T, Y_ListSingleTyp>& list,
                        Y_ExchangeContainerInfo* info) {
    Y_ExchangeItemSequence* const sequence = item ? item->GetExchangeItemSequence() : nullptr;
    if (!sequence) return false;
    bool ok = true;
    for (const T* element : list)
      ok &= element->ToExchangeItem(&sequence->AddNew<Y_ExchangeItemClass>(T::StaticLowerClassName()), info);
    return ok;
  }
  // An element that could be read only in part is in the list too.
  template <class T>
  static bool ReadList(const Y_ExchangeItem* item, Y_PtrArray<T, Y_ListSingleTyp>& list,
                       Y_ExchangeContainerInfo* info) {
    return YReadItem(item, [&] {
      const Y_ExchangeItemSequence* const sequence = item ? item->GetExchangeItemSequence() : nullptr;
      if (!sequence) return false;
      list.RemoveAll();
      bool ok = true;
      for (const auto& child : *sequence)
        ok &= list.AddTail(std::make_unique<T>())->FromExchangeItem(child.get(), info);
      return ok;
    });
  }
};
