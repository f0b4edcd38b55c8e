#pragma once
#include "platform/core/YObjSet.h"
#include "platform/fwd.h"

namespace Y_RTFTextGeneration {
class Y_RTFTextForm {
 public:
  bool LoadFromArchive(Y_Archive& form, Y_Error& error);
  void EnumUsedFields(Y_String_Set& keys) const;
  const IRTFStream& GetText() const;
};
}
