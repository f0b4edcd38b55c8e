#pragma once
#include "platform/fwd.h"

class Y_ListPos {  // 4 bytes: an index
 public:
  constexpr Y_ListPos() = default;  // before the first element
  constexpr explicit Y_ListPos(int index) : m_index(index) {}
  constexpr int GetIndex() const { return m_index; }  // -1 before the first element
  auto operator<=>(const Y_ListPos&) const = default;

 private:
  int m_index = -1;
};

// The walking operations, for lists and for every table that has Anzahl() and pElement(int).
template <class Self>
class Y_ListNavigation {
 public:
  bool IsEmpty() const { return Count() == 0; }
  void Reset(Y_ListPos& pos) const { pos = {}; }  // before the first element
  Y_ListPos GetFirstPos() const { return Y_ListPos(0); }
  Y_ListPos GetLastPos() const { return Y_ListPos(Count() - 1); }
  Y_ListPos GetListPos(int index) const { return Y_ListPos(index); }
  bool IsValid(Y_ListPos pos) const { return !IsBeforeFirst(pos) && !IsAfterLast(pos); }  // an element stands there
  bool IsBeforeFirst(Y_ListPos pos) const { return pos.GetIndex() < 0; }
  bool IsAfterLast(Y_ListPos pos) const { return pos.GetIndex() >= Count(); }
  bool IsAtFirst(Y_ListPos pos) const { return pos.GetIndex() == 0 && IsValid(pos); }
  bool IsAtLast(Y_ListPos pos) const { return pos == GetLastPos() && IsValid(pos); }

  // All of these answer the element, or null.
  auto pFirst() const { return pCurr(GetFirstPos()); }
  auto pLast() const { return pCurr(GetLastPos()); }
  auto pCurr(Y_ListPos pos) const { return IsValid(pos) ? List().pElement(pos.GetIndex()) : nullptr; }
  auto pNext(Y_ListPos& pos) const {  // steps first; null past the end
    pos = Y_ListPos(std::clamp(pos.GetIndex() + 1, 0, Count()));
    return pCurr(pos);
  }
  auto pPrev(Y_ListPos& pos) const {  // from before the first element: the last one
    pos = Y_ListPos((IsBeforeFirst(pos) ? Count() : std::min(pos.GetIndex(), Count())) - 1);
    return pCurr(pos);
  }
  auto pCycleF(Y_ListPos& pos) const {  // pNext, and past the end the first one
    if (auto* next = pNext(pos)) return next;
    pos = GetFirstPos();
    return pCurr(pos);
  }
  auto pCycleB(Y_ListPos& pos) const {  // pPrev, and before the first element the last one
    if (auto* previous = pPrev(pos)) return previous;
    pos = GetLastPos();
    return pCurr(pos);
  }

  // The first element whose member (GetKid, GetArtikelNr ...) equals the value; none: null and pos reset.
  template <class Member, class Value>
  auto pFind(Member member, const Value& value, Y_ListPos& pos) const {
    Reset(pos);
    while (auto* element = pNext(pos))
      if (std::invoke(member, *element) == value) return element;
    Reset(pos);
    return pCurr(pos);
  }
  template <class Member, class Value>
  auto pFind(Member member, const Value& value) const {
    Y_ListPos pos;
    return pFind(member, value, pos);
  }
  template <class Member>
  auto pFindNCString(Member member, const Y_LStringW& text) const {  // ignores case
    const auto isText = [&](const auto& element) { return std::invoke(member, element).CompareNoCase(text) == 0; };
    return pFind(isText, true);
  }

  class Iterator {
   public:
    using value_type = decltype(std::declval<const Self&>().pElement(0));
    using difference_type = std::ptrdiff_t;
    Iterator() = default;
    Iterator(const Self& list, int index) : m_list(&list), m_index(index) {}
    value_type operator*() const { return m_list->pElement(m_index); }
    Iterator& operator++() {
      ++m_index;
      return *this;
    }
    Iterator operator++(int) { return {*m_list, m_index++}; }
    bool operator==(const Iterator&) const = default;

   private:
    const Self* m_list = nullptr;
    int m_index = 0;
  };
  auto begin() const { return Iterator(List(), 0); }  // for (IPosTabEntry* entry : list)
  auto end() const { return Iterator(List(), Count()); }

 private:
  const Self& List() const { return static_cast<const Self&>(*this); }
  int Count() const { return List().Anzahl(); }
};
