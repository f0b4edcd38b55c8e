#pragma once
#include "platform/core/YObject.h"
#include "platform/rich/YRTFTextForm.h"
#include "platform/fwd.h"

namespace Y_RTFTextGeneration {
class Y_RTFFormProcessor : public IObject {  // fills a form of library rich
  Y_CLASS(Y_RTFFormProcessor)
  bool Process(Y_Archive& form, const IFormatContext* context, IRTFStream& target);
 protected:
  const Y_RTFTextForm*  GetForm() const;               // null outside Process
  const IFormatContext* GetFormatContext() const;      // null outside Process, or when the caller had none
  virtual bool ProcessInitFieldData();                 // true
  virtual bool ProcessCleanupFieldData();              // true
  virtual bool FillFormField(Y_FieldContainerItem& item, Y_FieldContainerInfo* info) = 0;
};
}
