#pragma once
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/core/YObjSet.h"
#include "platform/fwd.h"

// The marks of a text. User marks are those that the definition does not have.
struct Y_RTFTextHelper {
  static Y_LStringW GetSeparatorForName() { return Y_FieldContainer::GetSeparatorForKeyPath(); }
  static void EnumContainedFieldsByKey(const IRTFStream& text, Y_String_Set& keys);
  static bool EnumContainedUserFieldsByKey(const IRTFStream& text, const Y_FieldContainerDef& def,
                                           Y_FieldContainer& container, Y_Error& error);
  static bool InsertFieldsByKey(IRTFStream& text, const Y_FieldContainer& container, const IFormatContext* context,
                                Y_Error& error);
  static void AddMissingLanguages(Y_MultiLanguageRTFText& text, const Y_MultiLanguageRTFText& other);
  // What replaces an own text. One in a single language leaves the own words for who reads another; an empty one none.
  static Y_MultiLanguageRTFText GetReplacement(Y_MultiLanguageRTFText text, const Y_MultiLanguageRTFText& own);
};

// The text in that language. A missing one is no fault: true, and the target stays.
bool YReadText(const Y_MultiLanguageRTFText& texts, const Y_LStringW& isoCode, auto& text, Y_Error& error) {
  return !texts.IsLanguageAvailable(isoCode) || texts.GetText(isoCode, text, error);
}
