/*
 * Lists and fills the marks of rich texts and completes texts that exist in several languages.
 * Marks and values meet by key: one method collects the unknown keys in a container, another fills
 * a text from a container.
 */
#include "platform/appfw/YRTFTextHelper.h"

#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YMultiLanguageRTFText.h"

void Y_RTFTextHelper::EnumContainedFieldsByKey(const IRTFStream& text, Y_String_Set& keys) { text.EnumFields(keys); }

bool Y_RTFTextHelper::EnumContainedUserFieldsByKey(const IRTFStream& text, const Y_FieldContainerDef& def,
                                                   Y_FieldContainer& container, Y_Error&) {
  // Collected in a set first, so a mark used three times adds one field.
  Y_String_Set keys;
  text.EnumFields(keys);
  for (const Y_LStringW& key : keys)
    if (!def.ContainsField(key)) container.AddField(key);
  return true;
}

bool Y_RTFTextHelper::InsertFieldsByKey(IRTFStream& text, const Y_FieldContainer& container,
                                        const IFormatContext* context, Y_Error&) {
  text.FillFields([&](const Y_LStringW& key, IRTFStream& value) {
    const Y_FieldContainerItem* item = container.GetField(key);
    if (item) value = item->GetValue().ToRichText(context);
    return item != nullptr;
  });
  return true;
}

// Only adds: if text has German and other has German and English, just the English one is copied.
void Y_RTFTextHelper::AddMissingLanguages(Y_MultiLanguageRTFText& text, const Y_MultiLanguageRTFText& other) {
  for (const Y_SingleLanguageRTFText& single : other.GetTexts())
    if (!text.IsLanguageAvailable(single.GetLanguage())) text.AddText(single);
}
Y_MultiLanguageRTFText Y_RTFTextHelper::GetReplacement(Y_MultiLanguageRTFText text, const Y_MultiLanguageRTFText& own) {
  // Without this check an empty replacement would be filled with the own texts.
  if (!text.GetTexts().empty()) AddMissingLanguages(text, own);
  return text;
}
