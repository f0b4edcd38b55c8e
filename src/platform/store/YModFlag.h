#pragma once
#include "platform/fwd.h"

class Y_ModFlag {  // what happened since the last save; starts unchanged
 public:
  bool IsChanged() const { return m_state != Unchanged; }
  bool IsInserted() const { return m_state == Inserted; }
  bool IsUpdated() const { return m_state == Updated; }
  bool IsDeleted() const { return m_state == Deleted; }
  void ModFlagToInsert() { m_state = IsDeleted() ? Updated : Inserted; }  // the deleted record still exists
  void ModFlagToUpdate() {
    if (!IsInserted()) m_state = Updated;
  }
  void ModFlagToDelete() { m_state = Deleted; }
  void ResetModFlag() { m_state = Unchanged; }

 private:
  enum : std::uint8_t { Unchanged, Inserted, Updated, Deleted } m_state = Unchanged;
};
