#pragma once
#include "platform/core/YID.h"
#include "platform/core/YListPos.h"
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

struct Y_ListGrundTyp {};  // elements of classes derived from T; copied by pCreateElementCopy(const T&)
struct Y_ListSingleTyp {};                             // elements of exactly T; copied by its copy constructor
struct Y_ListMultiTyp {};                              // a stack of references

template <class T> class Y_ListElement {               // only as an argument
 public:
  Y_ListElement(T* element);                           // refers to it
  template <class U> Y_ListElement(std::unique_ptr<U> element);  // takes it over
};

template <class T, class Typ = Y_ListGrundTyp>
class Y_PtrArray : public Y_ListNavigation<Y_PtrArray<T, Typ>> {  // 24 bytes, 16 for each element
 public:
  Y_PtrArray() = default;
  Y_PtrArray(const Y_PtrArray& other);                 // copies owned elements, keeps references
  Y_PtrArray(Y_PtrArray&&) noexcept = default;
  Y_PtrArray& operator=(const Y_PtrArray& other);
  Y_PtrArray& operator=(Y_PtrArray&&) noexcept = default;
  int Anzahl() const;
  T*  pElement(int index) const;                       // null outside the list

  T* AddTail(Y_ListElement<T> element);                // answers the element; a null element is not added
  T* AddTail(T value) requires std::same_as<Typ, Y_ListSingleTyp>;  // stores a copy
  T* AddHead(Y_ListElement<T> element);
  T* InsertBefore(Y_ListPos pos, Y_ListElement<T> element);
  T* InsertAfter(Y_ListPos pos, Y_ListElement<T> element);
  template <class Member, class Less = std::less<>>
  T* AddSorted(Y_ListElement<T> element, Member member, Less less = {});  // behind its equals
  void AddTailList(Y_PtrArray&& other);                // empties the other list
  T* UpdateAt(Y_ListPos pos, Y_ListElement<T> element);  // replaces
  bool RemoveAt(Y_ListPos pos);                        // pos then names the element that followed
  std::unique_ptr<T> ExtractAliveAt(Y_ListPos pos);    // null when the list only referred to it
  void RemoveLast();
  void RemoveAll();

  template <class Member, class Less = std::less<>> void Sort(Member member, Less less = {});  // stable
  bool SwapElements(Y_ListPos a, Y_ListPos b);         // the two change places
  bool MoveElementsTo(const Y_ObjArray<Y_ListPos>& positions, Y_ListPos target);
  void MoveElementsToEnd(const Y_ObjArray<Y_ListPos>& positions);
  template <class Member> bool OrderElements(const Y_Kid_Array& ids, Member member);
  void SetMemoryTo(int count);

  void PushV(T* item) requires std::same_as<Typ, Y_ListMultiTyp>;
  T* PopAliveV() requires std::same_as<Typ, Y_ListMultiTyp>;
  T* pLastV() const requires std::same_as<Typ, Y_ListMultiTyp>;
  Y_ARCHIVE_OPS                                        // Y_ListSingleTyp only
};
struct Y_LessNoCase { bool operator()(const Y_LStringW& left, const Y_LStringW& right) const; };
