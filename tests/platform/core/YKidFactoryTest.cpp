/*
 * Draws ids from many threads at once, looks at the session bits inside an id and checks the form
 * of a guid. Ids have to be unique across threads, positive and ascending. SetSession acts on the
 * factory as a whole, so ids drawn afterwards carry the session set last.
 */
#include "platform/core/YKidFactory.h"

#include <thread>

#include "platform/core/YGuid.h"

namespace {
TEST(YKidFactory, IdsOfAllThreadsAreUniqueAndAscend) {
  constexpr int threads = 8, count = 20'000;  // more than a second's share
  // Sized before the threads start, so that references to the single vectors stay valid; each
  // thread fills its own and needs no lock.
  std::vector<std::vector<Y_ID>> made(threads);
  std::vector<std::thread> workers;
  for (auto& ids : made) {
    workers.emplace_back([&ids] {
      for (int i = 0; i < count; ++i) ids.push_back(Y_KidFactory::GetNewKid());
    });
  }
  for (std::thread& worker : workers) worker.join();

  std::vector<Y_ID> all;
  for (const auto& ids : made) {
    EXPECT_TRUE(std::is_sorted(ids.begin(), ids.end()));
    all.insert(all.end(), ids.begin(), ids.end());
  }
  std::sort(all.begin(), all.end());
  EXPECT_EQ(std::adjacent_find(all.begin(), all.end()), all.end());
  EXPECT_GT(all.front(), Y_ID());  // negative ones are markers
  EXPECT_GT(Y_KidFactory::GetNewKid(), all.back());
}

TEST(YKidFactory, SessionsNeverMeet) {
  Y_KidFactory::SetSession(7);
  const std::int64_t seven = Y_KidFactory::GetNewKid().ToInt64();
  Y_KidFactory::SetSession(0xFFFFF);
  const std::int64_t last = Y_KidFactory::GetNewKid().ToInt64();
  // The session takes the 20 bits above the lowest 12, so 0xFFFFF is the highest that fits, and
  // ids of two sessions differ here whatever their other bits hold.
  EXPECT_EQ(seven >> 12 & 0xFFFFF, 7);
  EXPECT_EQ(last >> 12 & 0xFFFFF, 0xFFFFF);
}

TEST(YGuid, IsRandomAndWellFormed) {
  const Y_LStringW guid = Y_Guid().ToKString();
  const std::wstring_view text = guid;
  ASSERT_EQ(text.size(), 36u);
  EXPECT_EQ(text.find_first_not_of(L"0123456789abcdef-"), text.npos);
  // The 4 at place 14 is the version digit of a random guid.
  EXPECT_TRUE(text[8] == L'-' && text[13] == L'-' && text[14] == L'4' && text[18] == L'-' && text[23] == L'-');
  EXPECT_FALSE(guid == Y_Guid().ToKString());
}
}  // namespace
