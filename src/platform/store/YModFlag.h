#pragma once
#include "platform/fwd.h"

class Y_ModFlag {                                      // starts unchanged
 public:
  bool IsChanged() const;
  bool IsInserted() const;
  bool IsUpdated() const;
  bool IsDeleted() const;
  void ModFlagToInsert();                              // was deleted: updated; else inserted
  void ModFlagToUpdate();                              // was inserted: stays; else updated
  void ModFlagToDelete();
  void ResetModFlag();
};
