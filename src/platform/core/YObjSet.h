#pragma once
#include "platform/core/YID.h"
#include "platform/fwd.h"

template <class T> class Y_ObjSet {                    // 24 bytes and one sorted block
 public:
  Y_ObjSet() = default;
  explicit Y_ObjSet(std::span<const T> values);        // sorts once
  bool Add(T value);                                   // false: already there
  bool Contains(const T& value) const;                 // binary search
  bool Remove(const T& value);
  void RemoveAll();
  int  Anzahl() const;
  bool IsEmpty() const;
  const T& operator[](int index) const;
  const T* begin() const;
  const T* end() const;
  operator std::span<const T>() const;
  bool operator==(const Y_ObjSet&) const;
  Y_ARCHIVE_OPS                                        // as the array's
  Y_EXCHANGE_OPS                                       // ids only
};
using Y_Kid_Set    = Y_ObjSet<Y_ID>;
using Y_String_Set = Y_ObjSet<Y_LStringW>;
