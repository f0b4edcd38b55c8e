#pragma once
#include "platform/core/YID.h"
#include "platform/fwd.h"

// The list of values and records. Who calls its stored forms includes YRecord.h.
template <class T>
class Y_ObjArray : public std::vector<T> {  // 24 bytes and one block for the elements
 public:
  Y_ObjArray() = default;
  Y_ObjArray(std::initializer_list<T> values) : std::vector<T>(values) {}
  int Anzahl() const { return int(this->size()); }
  bool IsEmpty() const { return this->empty(); }
  void AddTail(T value) { this->push_back(std::move(value)); }
  bool AddIfNew(T value);                                                         // false: an equal one is there
  void AddSorted(T value);                                                        // ascending, behind its equals
  const T* pFind(const T& value) const { return pFind(std::identity(), value); }  // the first equal one, or null
  // The first element whose member (GetKid, Name ...) equals the value, or null.
  template <class Member, class Value>
  T* pFind(Member member, const Value& value);
  template <class Member, class Value>
  const T* pFind(Member member, const Value& value) const;
  const T* pFindText(const Y_LStringW& text) const
    requires std::same_as<T, Y_LStringW>;  // ignores case
  bool Remove(const T& value);             // the first equal one
  void RemoveAll() { this->clear(); }
  void Sort() { Sort(std::identity()); }  // ascending
  template <class Member>
  void Sort(Member member);  // ascending by the member; stable
  void SetMemoryTo(int count) { this->reserve(std::size_t(std::max(count, 0))); }
  Y_LIST_ARCHIVE_OPS  // Int32 count, then the elements

  // Ids: a sequence "kidliste" of values "kid" in the class item. Records: a class item each, named by their class.
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const {
    return YListToItem(item, *this, info);
  }
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) {
    return YListFromItem(item, *this, info);
  }
};
template <class T>
using Y_ScalarObjArray = Y_ObjArray<T>;
template <class T = double>
using Y_Real_Array = Y_ObjArray<T>;
using Y_Int32_Array = Y_ObjArray<std::int32_t>;
using Y_DelItemIdxList = Y_Int32_Array;
using Y_Kid_Array = Y_ObjArray<Y_ID>;
using Y_String_Array = Y_ObjArray<Y_LStringW>;
using Y_String_List = Y_String_Array;

template <class T>
bool Y_ObjArray<T>::AddIfNew(T value) {
  if (pFind(value)) return false;
  AddTail(std::move(value));
  return true;
}
template <class T>
void Y_ObjArray<T>::AddSorted(T value) {
  const auto place = std::upper_bound(this->begin(), this->end(), value);
  this->insert(place, std::move(value));
}
template <class T>
template <class Member, class Value>
const T* Y_ObjArray<T>::pFind(Member member, const Value& value) const {
  for (const T& element : *this)
    if (std::invoke(member, element) == value) return &element;
  return nullptr;
}
template <class T>
template <class Member, class Value>
T* Y_ObjArray<T>::pFind(Member member, const Value& value) {
  return const_cast<T*>(std::as_const(*this).pFind(member, value));
}
template <class T>
const T* Y_ObjArray<T>::pFindText(const Y_LStringW& text) const
  requires std::same_as<T, Y_LStringW>
{
  for (const T& element : *this)
    if (element.CompareNoCase(text) == 0) return &element;
  return nullptr;
}
template <class T>
bool Y_ObjArray<T>::Remove(const T& value) {
  const T* found = pFind(value);
  if (found) this->erase(this->begin() + (found - this->data()));
  return found != nullptr;
}
template <class T>
template <class Member>
void Y_ObjArray<T>::Sort(Member member) {
  std::stable_sort(this->begin(), this->end(), [&](const T& left, const T& right) {
    return std::invoke(member, left) < std::invoke(member, right);
  });
}
