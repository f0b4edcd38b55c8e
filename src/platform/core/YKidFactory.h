#pragma once
#include "platform/core/YID.h"
#include "platform/fwd.h"

class Y_KidFactory {
 public:
  static Y_ID GetNewKid();                             // from any thread; no lock, no allocation
  static constexpr Y_ID GetKidKeinenEintrag();         // -1: no entry
  static constexpr Y_ID GetKidAlleEintraege();         // -2: all entries
  static constexpr Y_ID GetKidIgnoreEintrag();         // -3: ignore
  static void SetSession(std::uint32_t number);        // called by the workspace when it opens
};
