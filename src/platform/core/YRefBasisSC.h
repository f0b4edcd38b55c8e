#pragma once
#include "platform/core/YID.h"
#include "platform/fwd.h"

template <class T> class Y_RefBasis_SC {               // 8 bytes; copies share the object
 public:
  Y_RefBasis_SC() = default;                           // empty
  Y_RefBasis_SC(std::unique_ptr<T> object);            // takes over
  T* operator->() const;                               // Y_NullPtrException when empty
  T& operator*() const;                                // the same
  T* get() const;
  explicit operator bool() const;
};
using Y_ArchiveRef = Y_RefBasis_SC<Y_Archive>;
