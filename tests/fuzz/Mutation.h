#pragma once
#include <algorithm>
#include <cstring>
#include <limits>
#include <random>
#include <span>

extern "C" std::size_t LLVMFuzzerMutate(std::uint8_t* data, std::size_t size, std::size_t maxSize);

// Changes that leave a file readable, so that what stands behind the reader gets to see them.
class Mutation {
 public:
  explicit Mutation(unsigned seed) : m_random(seed) {}
  std::size_t Below(std::size_t limit) { return limit ? m_random() % limit : 0; }
  const auto& OneOf(const auto& choices) { return choices[Below(std::size(choices))]; }

  // A byte inserted in an archive moves every value behind it. This overwrites one value.
  void ChangeInPlace(std::span<std::uint8_t> archive) {
    using Double = std::numeric_limits<double>;
    static constexpr std::int32_t counts[] = {0, 1, 2, -1, 1000, 100'000, INT32_MAX, INT32_MIN};
    static constexpr std::int64_t amounts[] = {0, -1, 10'000, 1'000'000'000'000'000, INT64_MAX, INT64_MIN};
    static constexpr double numbers[] = {-1, 100, -100, 1e-300, 3e9, 1e300, Double::infinity(), Double::quiet_NaN()};
    if (archive.size() < 16) return;
    std::uint8_t* const at = &archive[Below(archive.size() - 8)];
    switch (Below(7)) {
      case 0: *at ^= 1; break;
      case 1: *at += Below(2) ? 1 : -1; break;
      case 2: Overwrite(archive, OneOf(counts), [](auto old) { return old > 0 && old < 4; }); break;
      case 3:
        Overwrite(archive, OneOf(amounts), [](auto old) { return old > 0 && old < 100'000'000 && old % 100 == 0; });
        break;
      case 4: Overwrite(archive, OneOf(numbers), [](auto old) { return old > 0.01 && old < 10'000; }); break;
      case 5: std::memmove(at, &archive[Below(archive.size() - 8)], 8); break;  // the id of another, with luck
      case 6: LLVMFuzzerMutate(at, 8, 8); break;
    }
  }

 private:
  // Where such a value seems to stand, if one is found soon; else anywhere.
  template <class T>
  void Overwrite(std::span<std::uint8_t> archive, T value, auto isUsual) {
    std::uint8_t* at = nullptr;
    T old{};
    for (std::size_t tries = Below(2000) + 1; tries > 0 && !isUsual(old); --tries) {
      at = &archive[Below(archive.size() - sizeof old)];
      std::memcpy(&old, at, sizeof old);
    }
    std::memcpy(at, &value, sizeof value);
  }

  std::mt19937 m_random;
};
