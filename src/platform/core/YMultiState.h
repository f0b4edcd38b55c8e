/*
 * Keeps 32 on/off states in one integer; each call takes a mask that may name several states at
 * once.
 */
#pragma once
#include "platform/fwd.h"

class Y_MultiState {  // 4 bytes: 32 states, state n is 1u << n
 public:
  constexpr Y_MultiState(std::uint32_t states = 0) : m_states(states) {}
  // With states 6, asking for 2 is true and for 3 false; a mask of 0 is always true.
  constexpr bool IsStateSet(std::uint32_t states) const { return (m_states & states) == states; }  // all of them
  constexpr void SetState(std::uint32_t states) { m_states |= states; }
  constexpr void ResetState(std::uint32_t states) { m_states &= ~states; }
  constexpr std::uint32_t GetStates() const { return m_states; }
  auto operator<=>(const Y_MultiState&) const = default;

 private:
  std::uint32_t m_states = 0;
};
