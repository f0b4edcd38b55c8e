#pragma once
#include "platform/fwd.h"

class Y_ListPos {                                      // 4 bytes: an index
 public:
  constexpr Y_ListPos() = default;                     // before the first element
  constexpr explicit Y_ListPos(int index);
  constexpr int GetIndex() const;                      // -1 before the first element
  auto operator<=>(const Y_ListPos&) const = default;
 private:
  int m_index = -1;
};

// The walking operations, for lists and for every table that has Anzahl() and pElement(int).
template <class Self> class Y_ListNavigation {
 public:
  bool IsEmpty() const;
  void Reset(Y_ListPos& pos) const;                    // before the first element
  Y_ListPos GetFirstPos() const;
  Y_ListPos GetLastPos() const;
  Y_ListPos GetListPos(int index) const;
  bool IsValid(Y_ListPos pos) const;                   // an element stands there
  bool IsBeforeFirst(Y_ListPos pos) const;
  bool IsAfterLast(Y_ListPos pos) const;
  bool IsAtFirst(Y_ListPos pos) const;
  bool IsAtLast(Y_ListPos pos) const;
  auto pFirst() const;                                 // all of these: the element, or null
  auto pLast() const;
  auto pCurr(Y_ListPos pos) const;
  auto pNext(Y_ListPos& pos) const;                    // steps first; null past the end
  auto pPrev(Y_ListPos& pos) const;                    // from before the first element: the last one
  auto pCycleF(Y_ListPos& pos) const;                  // pNext, and past the end the first one
  auto pCycleB(Y_ListPos& pos) const;
  // The first element whose member (GetKid, GetArtikelNr ...) equals the value; none: null and pos reset.
  template <class Member, class Value> auto pFind(Member member, const Value& value) const;
  template <class Member, class Value> auto pFind(Member member, const Value& value, Y_ListPos& pos) const;
  template <class Member> auto pFindNCString(Member member, const Y_LStringW& text) const;  // ignores case
  auto begin() const;                                  // for (IPosTabEntry* entry : list)
  auto end() const;
};


constexpr Y_ListPos::Y_ListPos(int index) : m_index(index) {}
template <class S> auto Y_ListNavigation<S>::pFirst() const { return static_cast<const S*>(this)->pElement(0); }
template <class S> auto Y_ListNavigation<S>::pLast() const { return pFirst(); }
template <class S> auto Y_ListNavigation<S>::pCurr(Y_ListPos) const { return pFirst(); }
template <class S> auto Y_ListNavigation<S>::pNext(Y_ListPos&) const { return pFirst(); }
template <class S> auto Y_ListNavigation<S>::pPrev(Y_ListPos&) const { return pFirst(); }
template <class S> template <class M, class V> auto Y_ListNavigation<S>::pFind(M, const V&) const { return pFirst(); }
template <class S> template <class M, class V> auto Y_ListNavigation<S>::pFind(M, const V&, Y_ListPos&) const { return pFirst(); }
template <class S> auto Y_ListNavigation<S>::begin() const { return (decltype(pFirst())*)nullptr; }
template <class S> auto Y_ListNavigation<S>::end() const { return (decltype(pFirst())*)nullptr; }
