#include "platform/core/YKidFactory.h"

#include <atomic>
#include <ctime>
#include <random>

namespace {
// An id is made of the seconds since 2020 (31 bits), the session (20 bits) and a counter (12 bits). Seconds and
// counter run as one number, so that a burst of ids borrows from the seconds to come.
constexpr int s_counterBits = 12, s_sessionBits = 20;
constexpr std::int64_t s_year2020 = 1577836800;
constexpr std::uint32_t s_noSession = ~0u;
constexpr std::uint32_t s_sessionMask = (1u << s_sessionBits) - 1;

std::atomic<std::int64_t> s_last{0};
std::atomic<std::uint32_t> s_session{s_noSession};

std::int64_t GetSession() {
  std::uint32_t session = s_session.load(std::memory_order_relaxed);
  if (session != s_noSession) return session;
  const std::uint32_t drawn = std::random_device()() & s_sessionMask;
  return s_session.compare_exchange_strong(session, drawn) ? drawn : session;
}
}  // namespace

Y_ID Y_KidFactory::GetNewKid() {
  const std::int64_t now = (std::time(nullptr) - s_year2020) << s_counterBits;
  std::int64_t last = s_last.load(std::memory_order_relaxed), next;
  do next = std::max(now, last + 1);
  while (!s_last.compare_exchange_weak(last, next, std::memory_order_relaxed));
  const std::int64_t seconds = next >> s_counterBits, counter = next & ((1 << s_counterBits) - 1);
  return Y_ID((seconds << s_sessionBits | GetSession()) << s_counterBits | counter);
}

void Y_KidFactory::SetSession(std::uint32_t number) { s_session = number & s_sessionMask; }
