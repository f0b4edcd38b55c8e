#pragma once
#include "platform/core/YObjSet.h"
#include "platform/fwd.h"
#include "platform/screen/IRTFStream.h"

namespace Y_RTFTextGeneration {
class Y_RTFTextForm {  // a stored rich text whose text marks wait for their values
 public:
  bool LoadFromArchive(Y_Archive& form, Y_Error& error) { return m_text.LoadFromArchive(form, error); }
  void EnumUsedFields(Y_String_Set& keys) const { m_text.EnumFields(keys); }
  const IRTFStream& GetText() const { return m_text; }

 private:
  IRTFStream m_text;
};
}  // namespace Y_RTFTextGeneration
