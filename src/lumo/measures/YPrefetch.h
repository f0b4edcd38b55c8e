#pragma once
#include "platform/core/YPtrArray.h"

// Asks for the first bytes of all elements at once. They lie apart in memory, and whoever then works on one after the
// other waits for the first alone: with many entries that is most of the time.
template <class T>
void YPrefetch(const Y_PtrArray<T>& list, int bytes) {
  constexpr int cacheLine = 64;
  for (const T* element : list)
    for (int at = 0; at < bytes; at += cacheLine) __builtin_prefetch(reinterpret_cast<const char*>(element) + at);
}
