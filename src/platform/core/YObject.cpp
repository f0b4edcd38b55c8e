#include "platform/core/YObject.h"

#include <new>

void* GetMemory(std::size_t size) { return ::operator new(size, std::align_val_t(16)); }
void  ReleaseMemory(void* memory) noexcept { ::operator delete(memory, std::align_val_t(16)); }
