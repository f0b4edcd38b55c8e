// A host that catches std::bad_alloc goes on with what is stored.
#include <cstdlib>
#include <new>

#include "Note.h"
#include "platform/core/YError.h"
#include "platform/store/IWorkSpace.h"
#include "platform/store/YDatabase.h"
#include "support/RecordingErrorHandler.h"

static thread_local int s_left = 0;  // allocations until one fails; 0: none does

// Refuses exactly one allocation: with s_left at 3, two succeed, the third throws, and the counter
// then rests at 0, so the clean-up that follows can allocate again.
void* operator new(std::size_t size) {
  void* const memory = s_left > 0 && --s_left == 0 ? nullptr : std::malloc(size);
  return memory ? memory : throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {
TEST(OutOfMemory, ASaveIsWholeOrNotAtAllWhicheverAllocationFails) {
  const RecordingErrorHandler handler;
  const auto database = Y_Database::OpenInMemory();
  IWorkSpace workSpace(database);
  auto old = NewNote(workSpace, L"old", 1);
  ASSERT_TRUE(workSpace.Insert(old));
  bool failed = true;
  // Each round lets a later allocation fail. A throw skips the assignment below, so failed stays
  // true until a save goes through from end to end.
  for (int n = 1; failed; ++n) {
    auto first = NewNote(workSpace, L"new", 2), second = NewNote(workSpace, L"new", 3);
    try {
      s_left = n;
      // Declared inside the try block, so that a throw destroys the open transaction before the
      // checks below look at the notes.
      Y_Transaction all(*database);
      failed = !workSpace.Insert(first) || !workSpace.Insert(second) || !all.Commit(NoError());
    } catch (const std::bad_alloc&) {
    }
    // The last round leaves a remainder, which would otherwise hit the checks.
    s_left = 0;
    for (const int kid : {2, 3}) EXPECT_EQ(workSpace.Get(Note(Y_ID(kid))) == nullptr, failed) << n;
    bool stored = false;  // as it is when no other transaction has stayed open
    Y_Transaction next(*database);
    next.OnCommit([&] { stored = true; });
    ASSERT_TRUE(next.Commit(NoError()) && stored) << n;
  }
}
}  // namespace
