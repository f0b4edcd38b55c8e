// What is done everywhere and all the time must not ask for memory. The address sanitizer counts with operators of its
// own.
#ifndef __has_feature  // clang's; g++ has the macro
#define __has_feature(feature) 0
#endif
#if !defined(__SANITIZE_ADDRESS__) && !__has_feature(address_sanitizer)
#include <cstdlib>
#include <new>

#include "platform/core/XDataType.h"
#include "platform/core/YObject.h"
#include "platform/core/YPercent.h"

// Counted per thread, so requests made by other threads of the test program do not disturb the
// difference taken below.
static thread_local int s_allocations = 0;

// aligned_alloc wants a size that is a multiple of the alignment, hence the rounding up: 20 bytes
// at alignment 16 become (20 + 15) / 16 * 16 = 32.
void* operator new(std::size_t size, std::align_val_t alignment) {
  ++s_allocations;
  const auto step = std::size_t(alignment);
  if (void* memory = std::aligned_alloc(step, (size + step - 1) / step * step)) return memory;
  throw std::bad_alloc();
}
void* operator new(std::size_t size) { return operator new(size, std::align_val_t(16)); }
// Both forms of new get their memory from aligned_alloc, which free releases, so all four forms of
// delete can be the same.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
void operator delete(void* memory, std::align_val_t) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t, std::align_val_t) noexcept { std::free(memory); }

namespace {
class Y_Tuer : public IObject {
  Y_CLASS(Y_Tuer)
};

TEST(Allocation, CopiesAndComparisonsNeedNone) {
  const Y_LStringW text = Y_LStringW::FromUtf8("Haustür mit Seitenteil");
  const std::unique_ptr<IObject> object = std::make_unique<Y_Tuer>();
  const Y_Currency price(1099, 5000);
  const X_String stored = text;

  const int before = s_allocations;
  EXPECT_GT(before, 0);  // else nothing is counted
  const Y_LStringW copy = text, literal = L"Haustür";
  const X_String storedCopy = stored;
  // The conditions are gathered in one bool and the counter is read right after it, so that
  // nothing the checks below request can enter the difference.
  const bool sound = copy == text && copy.CompareNoCase(literal) > 0 && storedCopy == stored && price < price + price &&
                     price * 3 / 3 == price && object->ClassName() == L"Y_Tuer" &&
                     object->LowerClassName() == L"y_tuer" && IsKindOf<Y_Tuer>(object.get()) &&
                     Y_Percent(10.0) < Y_Percent(Y_Percent::Infinite);
  const int made = s_allocations - before;
  EXPECT_TRUE(sound);
  EXPECT_EQ(made, 0);
}
}  // namespace
#endif
