#pragma once
#include "platform/core/YID.h"

// Makes the ids of new objects: unique among all users of a database, and ascending within a session.
class Y_KidFactory {
 public:
  static Y_ID GetNewKid();                                          // from any thread; no lock, no allocation
  static constexpr Y_ID GetKidKeinenEintrag() { return Y_ID(-1); }  // no entry
  static constexpr Y_ID GetKidAlleEintraege() { return Y_ID(-2); }  // all entries
  static constexpr Y_ID GetKidIgnoreEintrag() { return Y_ID(-3); }  // ignore
  static constexpr bool IsKidOfEntry(const Y_ID& kid) {             // of a record, and none of these three
    return kid.IsValid() && kid != GetKidKeinenEintrag() && kid != GetKidAlleEintraege() &&
           kid != GetKidIgnoreEintrag();
  }
  static Y_ID GetKidOf(const auto* record) { return record ? record->GetKid() : GetKidKeinenEintrag(); }
  static void SetSession(std::uint32_t number);  // called by the workspace when it opens
};
