#pragma once
#include "platform/core/YLStringW.h"

void* GetMemory(std::size_t size);  // aligned to 16 bytes; throws std::bad_alloc
void ReleaseMemory(void* memory) noexcept;

// The base of every class with virtual operations: it knows its name, and its memory comes from the platform.
class IObject {
 public:
  virtual ~IObject() = default;
  virtual Y_LStringW ClassName() const = 0;
  virtual Y_LStringW LowerClassName() const = 0;
  static void* operator new(std::size_t size) { return GetMemory(size); }  // one heap for library and host
  static void* operator new(std::size_t, void* place) noexcept { return place; }
  static void operator delete(void* memory) noexcept { ReleaseMemory(memory); }
};
template <class T, class O>
bool IsKindOf(const O* object) {  // a T, or derived from T; false for null
  return dynamic_cast<const T*>(object) != nullptr;
}
