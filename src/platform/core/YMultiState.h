#pragma once
#include "platform/core/YID.h"
#include "platform/fwd.h"

class Y_MultiState {                                   // 4 bytes: 32 states
 public:
  constexpr Y_MultiState(std::uint32_t states = 0);
  constexpr bool IsStateSet(std::uint32_t states) const;  // all the given bits are set
  constexpr void SetState(std::uint32_t states);
  constexpr void ResetState(std::uint32_t states);
  constexpr std::uint32_t GetStates() const;
  auto operator<=>(const Y_MultiState&) const = default;
 private:
  std::uint32_t m_states = 0;
};
