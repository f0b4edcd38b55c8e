#pragma once
#include "platform/core/YObject.h"
#include "platform/fwd.h"
#include "platform/rich/YRTFTextForm.h"

namespace Y_RTFTextGeneration {
class Y_RTFFormProcessor : public IObject {  // fills a form of library rich
  Y_CLASS(Y_RTFFormProcessor)
  bool Process(Y_Archive& form, const IFormatContext* context, IRTFStream& target);

 protected:
  const Y_RTFTextForm* GetForm() const { return m_form; }               // null outside Process
  const IFormatContext* GetFormatContext() const { return m_context; }  // the same, or when the caller had none
  virtual bool ProcessInitFieldData() { return true; }     // before the first mark; false: the target stays empty
  virtual bool ProcessCleanupFieldData() { return true; }  // after the last one, also after a failure
  virtual bool FillFormField(Y_FieldContainerItem& item, Y_FieldContainerInfo* info) = 0;  // false: becomes empty
 private:
  struct Run;
  void FillMarks(IRTFStream& text);

  const Y_RTFTextForm* m_form = nullptr;
  const IFormatContext* m_context = nullptr;
};
}  // namespace Y_RTFTextGeneration
