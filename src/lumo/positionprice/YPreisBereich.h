#pragma once
#include <cstdint>

// The scopes of a position: what the entries below it add to its price, those settled into its piece price first.
enum class Y_PreisBereich : std::uint8_t {
  VerrechnetesZubehoer,
  VerrechneteZuschlaege,
  VerrechneteAnbauten,
  AuszuweisendesZubehoer,
  AuszuweisendeZuschlaege,
  AuszuweisendeAnbauten
};
