#pragma once
#include "platform/core/YObject.h"
#include "platform/core/YPtrArray.h"
#include "platform/fwd.h"

class IExportable : public IObject {
  Y_CLASS(IExportable)
  virtual Y_LStringW GetStringKey() const;  // empty text
  virtual bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                  Y_FieldContainerInfo* info) const;  // false: mark not answered
};
using IExportableListe = Y_PtrArray<IExportable>;  // filled with plain pointers: owns nothing
