/*
 * Keeps a set as a sorted vector without duplicates, so that lookups can use binary search and
 * walking it goes in ascending order. The constructor sets up that order, and Add and Remove
 * preserve it by finding the place with lower_bound. Elements are handed out as const, since
 * changing one in place could break the order. The < and == of T must agree on which values are
 * equal.
 */
#pragma once
#include "platform/core/YID.h"
#include "platform/fwd.h"

// Each value once, ascending. Adding moves those behind it: cheap for new ids; a large unsorted lot goes through the
// constructor.
template <class T>
class Y_ObjSet {  // 24 bytes and one sorted block
 public:
  Y_ObjSet() = default;
  explicit Y_ObjSet(std::span<const T> values);  // sorts once
  bool Add(T value);                             // false: already there
  bool Contains(const T& value) const { return std::binary_search(begin(), end(), value); }
  bool Remove(const T& value);
  void RemoveAll() { m_values.clear(); }
  int Anzahl() const { return int(m_values.size()); }
  bool IsEmpty() const { return m_values.empty(); }
  // The index is not checked; it must lie between 0 and Anzahl() - 1.
  const T& operator[](int index) const { return m_values[std::size_t(index)]; }
  const T* begin() const { return m_values.data(); }
  const T* end() const { return m_values.data() + m_values.size(); }
  // The span points into the set's own block, so it must not be used after the set is changed.
  operator std::span<const T>() const { return m_values; }
  bool operator==(const Y_ObjSet&) const = default;
  Y_LIST_ARCHIVE_OPS  // as the array's

  // Ids only, as the array's.
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const {
    return YListToItem(item, *this, info);
  }
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) {
    return YListFromItem(item, *this, info);
  }

 private:
  std::vector<T> m_values;
};
using Y_Kid_Set = Y_ObjSet<Y_ID>;
using Y_String_Set = Y_ObjSet<Y_LStringW>;

template <class T>
Y_ObjSet<T>::Y_ObjSet(std::span<const T> values) : m_values(values.begin(), values.end()) {
  std::sort(m_values.begin(), m_values.end());
  // unique drops only equal neighbours, so the sort has to come first: 3, 1, 3 becomes 1, 3, 3 and
  // then 1, 3.
  m_values.erase(std::unique(m_values.begin(), m_values.end()), m_values.end());
}
template <class T>
bool Y_ObjSet<T>::Add(T value) {
  const auto place = std::lower_bound(m_values.begin(), m_values.end(), value);
  // The place is the first element not less than the value, or the end, which must be ruled out
  // before it is read. Adding 4 to 1, 3, 7 finds the 7 and inserts before it.
  if (place != m_values.end() && *place == value) return false;
  m_values.insert(place, std::move(value));
  return true;
}
template <class T>
bool Y_ObjSet<T>::Remove(const T& value) {
  const auto place = std::lower_bound(m_values.begin(), m_values.end(), value);
  if (place == m_values.end() || !(*place == value)) return false;
  m_values.erase(place);
  return true;
}
