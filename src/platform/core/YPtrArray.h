#pragma once
#include "platform/core/YID.h"
#include "platform/core/YListPos.h"
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

struct Y_ListGrundTyp {};   // elements of classes derived from T; copied by pCreateElementCopy(const T&)
struct Y_ListSingleTyp {};  // elements of exactly T; copied by its copy constructor
struct Y_ListMultiTyp {};   // a stack of references

template <class T>
struct Y_ListDrop {            // deletes what a list owns; T may be incomplete meanwhile
  void (*drop)(T*) = nullptr;  // null: the list only refers to the element
  void operator()(T* element) const {
    if (drop) drop(element);
  }
};
template <class T>
class Y_ListElement {  // only as an argument
 public:
  Y_ListElement(T* element) : m_element(element, {}) {}  // refers to it
  template <class U>
  Y_ListElement(std::unique_ptr<U> element)  // takes it over
      : m_element(element.release(), {[](T* owned) { delete owned; }}) {}

 private:
  template <class, class>
  friend class Y_PtrArray;
  std::unique_ptr<T, Y_ListDrop<T>> m_element;
};

// Elements by position. One that came as std::unique_ptr is deleted when the list drops it; one that came as a
// pointer never is.
template <class T, class Typ = Y_ListGrundTyp>
class Y_PtrArray : public Y_ListNavigation<Y_PtrArray<T, Typ>> {  // 24 bytes, 16 for each element
 public:
  Y_PtrArray() = default;
  Y_PtrArray(const Y_PtrArray& other);  // copies owned elements, keeps references
  Y_PtrArray(Y_PtrArray&&) noexcept = default;
  Y_PtrArray& operator=(const Y_PtrArray& other) { return *this = Y_PtrArray(other); }
  Y_PtrArray& operator=(Y_PtrArray&&) noexcept = default;
  int Anzahl() const { return int(m_elements.size()); }
  T* pElement(int index) const {  // null outside the list
    return std::size_t(index) < m_elements.size() ? m_elements[std::size_t(index)].get() : nullptr;
  }

  // These answer the element; a null element is not added.
  T* AddTail(Y_ListElement<T> element) { return InsertAt(Anzahl(), std::move(element)); }
  T* AddTail(T value)
    requires std::same_as<Typ, Y_ListSingleTyp>
  {  // stores a copy
    return AddTail(std::make_unique<T>(std::move(value)));
  }
  T* AddHead(Y_ListElement<T> element) { return InsertAt(0, std::move(element)); }
  T* InsertBefore(Y_ListPos pos, Y_ListElement<T> element) { return InsertAt(pos.GetIndex(), std::move(element)); }
  T* InsertAfter(Y_ListPos pos, Y_ListElement<T> element) { return InsertAt(pos.GetIndex() + 1, std::move(element)); }
  template <class Member, class Less = std::less<>>
  T* AddSorted(Y_ListElement<T> element, Member member, Less less = {});  // behind its equals
  void AddTailList(Y_PtrArray&& other);                                   // empties the other list
  T* UpdateAt(Y_ListPos pos, Y_ListElement<T> element);            // replaces; null, nothing changed: no such position
  bool RemoveAt(Y_ListPos pos) { return TakeAt(pos) != nullptr; }  // pos then names the element that followed
  std::unique_ptr<T> ExtractAliveAt(Y_ListPos pos);                // null when the list only referred to it
  void RemoveLast() { RemoveAt(this->GetLastPos()); }
  void RemoveAll() { Elements().swap(m_elements); }

  template <class Member, class Less = std::less<>>
  void Sort(Member member, Less less = {});     // stable
  bool SwapElements(Y_ListPos a, Y_ListPos b);  // the two change places
  // The elements at the ascending positions go, in their order, before the one at target; moved onto itself, an
  // element goes up one place. False: no such target.
  bool MoveElementsTo(const Y_ObjArray<Y_ListPos>& positions, Y_ListPos target);
  void MoveElementsToEnd(const Y_ObjArray<Y_ListPos>& positions);
  // The elements with these ids go to the end, in the order of the ids. False, nothing moved: one is missing or twice.
  template <class Member>
  bool OrderElements(const Y_Kid_Array& ids, Member member);
  void SetMemoryTo(int count) { m_elements.reserve(std::size_t(std::max(count, 0))); }

  void PushV(T* item)
    requires std::same_as<Typ, Y_ListMultiTyp>
  {
    AddTail(item);
  }
  T* PopAliveV()
    requires std::same_as<Typ, Y_ListMultiTyp>
  {
    return TakeAt(this->GetLastPos()).release();
  }
  T* pLastV() const
    requires std::same_as<Typ, Y_ListMultiTyp>
  {
    return this->pLast();
  }
  Y_LIST_ARCHIVE_OPS  // Y_ListSingleTyp only

 private:
  using Element = std::unique_ptr<T, Y_ListDrop<T>>;
  using Elements = std::vector<Element>;
  T* InsertAt(int index, Y_ListElement<T> element);
  Element TakeAt(Y_ListPos pos);
  Elements LiftOut(const Y_ObjArray<Y_ListPos>& positions);  // leaves nulls in their places
  void Insert(int index, Elements elements);

  Elements m_elements;
};
struct Y_LessNoCase {
  bool operator()(const Y_LStringW& left, const Y_LStringW& right) const { return left.CompareNoCase(right) < 0; }
};

template <class T, class Typ>
Y_PtrArray<T, Typ>::Y_PtrArray(const Y_PtrArray& other) : Y_ListNavigation<Y_PtrArray>(other) {
  SetMemoryTo(other.Anzahl());
  for (const Element& element : other.m_elements) {
    if (!element.get_deleter().drop) AddTail(element.get());
    else if constexpr (std::same_as<Typ, Y_ListSingleTyp>) AddTail(std::make_unique<T>(*element));
    else AddTail(pCreateElementCopy(*element));
  }
}
template <class T, class Typ>
template <class Member, class Less>
T* Y_PtrArray<T, Typ>::AddSorted(Y_ListElement<T> element, Member member, Less less) {
  if (!element.m_element) return nullptr;
  const auto isBefore = [&](const Element& left, const Element& right) {
    return less(std::invoke(member, *left), std::invoke(member, *right));
  };
  const auto place = std::upper_bound(m_elements.begin(), m_elements.end(), element.m_element, isBefore);
  return InsertAt(int(place - m_elements.begin()), std::move(element));
}
template <class T, class Typ>
void Y_PtrArray<T, Typ>::AddTailList(Y_PtrArray&& other) {
  if (this != &other) Insert(Anzahl(), std::exchange(other.m_elements, {}));
}
template <class T, class Typ>
T* Y_PtrArray<T, Typ>::UpdateAt(Y_ListPos pos, Y_ListElement<T> element) {
  T* added = element.m_element.get();
  if (!added || !this->IsValid(pos)) return nullptr;
  Element& place = m_elements[std::size_t(pos.GetIndex())];
  const bool isOnlyReferred = !element.m_element.get_deleter().drop;
  if (place.get() != added || !isOnlyReferred) place.swap(element.m_element);  // the same one keeps its owner
  return added;
}
template <class T, class Typ>
std::unique_ptr<T> Y_PtrArray<T, Typ>::ExtractAliveAt(Y_ListPos pos) {
  Element element = TakeAt(pos);
  return std::unique_ptr<T>(element.get_deleter().drop ? element.release() : nullptr);
}
template <class T, class Typ>
template <class Member, class Less>
void Y_PtrArray<T, Typ>::Sort(Member member, Less less) {
  std::stable_sort(m_elements.begin(), m_elements.end(), [&](const Element& left, const Element& right) {
    return less(std::invoke(member, *left), std::invoke(member, *right));
  });
}
template <class T, class Typ>
bool Y_PtrArray<T, Typ>::SwapElements(Y_ListPos a, Y_ListPos b) {
  if (!this->IsValid(a) || !this->IsValid(b)) return false;
  m_elements[std::size_t(a.GetIndex())].swap(m_elements[std::size_t(b.GetIndex())]);
  return true;
}
template <class T, class Typ>
bool Y_PtrArray<T, Typ>::MoveElementsTo(const Y_ObjArray<Y_ListPos>& positions, Y_ListPos target) {
  if (!this->IsValid(target)) return false;
  Elements moved = LiftOut(positions);
  const auto upToTarget = m_elements.begin() + target.GetIndex() + 1;
  const auto gaps = int(std::count(m_elements.begin(), upToTarget, nullptr));
  std::erase(m_elements, nullptr);
  Insert(std::max(target.GetIndex() - gaps, 0), std::move(moved));
  return true;
}
template <class T, class Typ>
void Y_PtrArray<T, Typ>::MoveElementsToEnd(const Y_ObjArray<Y_ListPos>& positions) {
  Elements moved = LiftOut(positions);
  std::erase(m_elements, nullptr);
  Insert(Anzahl(), std::move(moved));
}
template <class T, class Typ>
template <class Member>
bool Y_PtrArray<T, Typ>::OrderElements(const Y_Kid_Array& ids, Member member) {
  std::map<Y_ID, Y_ListPos> places;
  for (int i = 0; i < Anzahl(); ++i) places.emplace(std::invoke(member, *pElement(i)), i);
  Y_ObjArray<Y_ListPos> positions;
  for (const Y_ID id : ids) {
    const auto place = places.extract(id);  // taken out, so that an id named twice is not found again
    if (!place) return false;
    positions.AddTail(place.mapped());
  }
  MoveElementsToEnd(positions);
  return true;
}

template <class T, class Typ>
T* Y_PtrArray<T, Typ>::InsertAt(int index, Y_ListElement<T> element) {
  T* added = element.m_element.get();
  if (added) m_elements.insert(m_elements.begin() + std::clamp(index, 0, Anzahl()), std::move(element.m_element));
  return added;
}
template <class T, class Typ>
auto Y_PtrArray<T, Typ>::TakeAt(Y_ListPos pos) -> Element {
  if (!this->IsValid(pos)) return {};
  const auto place = m_elements.begin() + pos.GetIndex();
  Element taken = std::move(*place);  // deleted only after the list is in order again
  m_elements.erase(place);
  return taken;
}
template <class T, class Typ>
auto Y_PtrArray<T, Typ>::LiftOut(const Y_ObjArray<Y_ListPos>& positions) -> Elements {
  Elements lifted;
  for (const Y_ListPos pos : positions)
    if (this->pCurr(pos)) lifted.push_back(std::move(m_elements[std::size_t(pos.GetIndex())]));
  return lifted;
}
template <class T, class Typ>
void Y_PtrArray<T, Typ>::Insert(int index, Elements elements) {
  m_elements.insert(m_elements.begin() + index, std::make_move_iterator(elements.begin()),
                    std::make_move_iterator(elements.end()));
}
