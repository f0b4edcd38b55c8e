#pragma once
#include "support/TestServices.h"

// How many records the technique module has copied in the calls noted, less those that it has deleted
inline auto NeueTechnikSaetze(const TestServices& services) {
  return std::ranges::count(services.calls, L"copy_technik_pos", &TestServices::Call::service) -
         std::ranges::count(services.calls, L"del_technik_pos", &TestServices::Call::service);
}
