#include "platform/core/YObject.h"

#include <new>

static_assert(__STDCPP_DEFAULT_NEW_ALIGNMENT__ >= 16);  // asking for an alignment would take a slower way

void* GetMemory(std::size_t size) { return ::operator new(size); }
void ReleaseMemory(void* memory) noexcept { ::operator delete(memory); }
