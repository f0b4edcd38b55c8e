#pragma once
#include "platform/core/YClass.h"
#include "platform/fwd.h"

template <class K, class V>
class Y_Map : public std::map<K, V> {  // one allocation for each pair
 public:
  using std::map<K, V>::map;
  V* pFindValueAt(const K& key) { return const_cast<V*>(std::as_const(*this).pFindValueAt(key)); }  // null: no such key
  const V* pFindValueAt(const K& key) const {
    const auto found = this->find(key);
    return found == this->end() ? nullptr : &found->second;
  }
  void SetValueAt(const K& key, V value) { this->insert_or_assign(key, std::move(value)); }  // replaces
  Y_LIST_ARCHIVE_OPS  // Int32 count, then key and value of each pair
};
template <class K, class V>
using Y_KeyValue_Map = Y_Map<K, V>;
using Y_StringKeyValueMap = Y_Map<Y_LStringW, Y_LStringW>;
