#pragma once
#include "platform/core/YID.h"
#include "platform/fwd.h"

template <class T> class Y_ObjArray : public std::vector<T> {  // 24 bytes and one block for the elements
 public:
  Y_ObjArray() = default;
  Y_ObjArray(std::initializer_list<T> values);
  int  Anzahl() const;
  bool IsEmpty() const;
  void AddTail(T value);
  bool AddIfNew(T value);                              // false: an equal one is there
  void AddSorted(T value);                             // ascending, behind its equals
  const T* pFind(const T& value) const;                // the first equal one, or null
  // The first element whose member (GetKid, Name ...) equals the value, or null.
  template <class Member, class Value> T* pFind(Member member, const Value& value);
  template <class Member, class Value> const T* pFind(Member member, const Value& value) const;
  const T* pFindText(const Y_LStringW& text) const requires std::same_as<T, Y_LStringW>;  // ignores case
  bool Remove(const T& value);                         // the first equal one
  void RemoveAll();
  void Sort();                                         // ascending
  template <class Member> void Sort(Member member);    // ascending by the member; stable
  void SetMemoryTo(int count);
  Y_ARCHIVE_OPS                                        // Int32 count, then the elements
  Y_EXCHANGE_OPS                                       // ids and records
};
template <class T> using Y_ScalarObjArray = Y_ObjArray<T>;
template <class T = double> using Y_Real_Array = Y_ObjArray<T>;
using Y_Int32_Array    = Y_ObjArray<std::int32_t>;
using Y_DelItemIdxList = Y_Int32_Array;
using Y_Kid_Array      = Y_ObjArray<Y_ID>;
using Y_String_Array   = Y_ObjArray<Y_LStringW>;
using Y_String_List    = Y_String_Array;
