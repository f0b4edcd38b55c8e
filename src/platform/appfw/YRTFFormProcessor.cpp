/*
 * Fills the marks of a form loaded from an archive with values from a derived class. Process sets
 * form and context, calls the init hook, fills the marks and lets Run call the cleanup hook. A
 * form without marks is delivered as it stands, without calling the hooks.
 */
#include "platform/appfw/YRTFFormProcessor.h"

#include "platform/appfw/YFieldContainer.h"
#include "platform/core/YErrorHandler.h"

namespace Y_RTFTextGeneration {

struct Y_RTFFormProcessor::Run {  // ends also when a mark throws
  Run(Y_RTFFormProcessor& owner, const Y_RTFTextForm& form, const IFormatContext* context) : processor(owner) {
    processor.m_form = &form;
    processor.m_context = context;
  }
  ~Run() {
    // Comes before the reset, so the hook can still use GetForm, which points to a local of
    // Process.
    processor.ProcessCleanupFieldData();
    processor.m_form = nullptr;
    processor.m_context = nullptr;
  }
  Y_RTFFormProcessor& processor;
};

bool Y_RTFFormProcessor::Process(Y_Archive& archive, const IFormatContext* context, IRTFStream& target) {
  target.Clear();
  Y_RTFTextForm form;
  if (Y_Error error; !form.LoadFromArchive(archive, error)) return YReportError(error);
  IRTFStream text = form.GetText();
  Y_String_Set marks;
  form.EnumUsedFields(marks);
  if (!marks.IsEmpty()) {
    const Run run(*this, form, context);
    // Run calls the cleanup here too, so that hook must cope with an incomplete init.
    if (!ProcessInitFieldData()) return false;
    FillMarks(text);
  }
  target = std::move(text);
  return true;
}

void Y_RTFFormProcessor::FillMarks(IRTFStream& text) {
  Y_FieldContainerInfo info(m_context);
  text.FillFields([&](const Y_LStringW& key, IRTFStream& value) {
    Y_FieldContainerItem item(key);
    if (FillFormField(item, &info)) value = item.GetValue().ToRichText(m_context);
    return true;
  });
}

}  // namespace Y_RTFTextGeneration
