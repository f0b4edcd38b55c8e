#pragma once
#include "platform/core/YID.h"
#include "platform/core/YObjSet.h"
#include "platform/core/YRecord.h"
#include "platform/core/YRefBasisSC.h"
#include "platform/fwd.h"

class Y_SingleLanguageRTFText : public Y_Record {
  Y_RECORD(Y_SingleLanguageRTFText)
  explicit Y_SingleLanguageRTFText(const Y_LStringW& isoCode = {});
  const Y_LStringW& GetLanguage() const;
  bool HasLanguage(const Y_LStringW& isoCode) const;
  bool GetText(Y_ArchiveRef& text, Y_Error& error) const;
  bool GetText(IRTFStream& text, Y_Error& error) const;
  bool GetText(Y_LStringW& plainText, Y_Error& error) const;
  bool SetText(const Y_ArchiveRef& text, Y_Error& error);
  bool SetText(const IRTFStream& text, Y_Error& error);
  bool SetText(const Y_LStringW& plainText, Y_Error& error);
  bool IsEmpty() const;                                // no visible text
  bool IsNull() const;                                 // nothing stored at all
};
class Y_MultiLanguageRTFText {
 public:
  // Text: Y_ArchiveRef, IRTFStream or Y_LStringW, as above.
  template <class Text> bool GetText(const Y_LStringW& isoCode, Text& text, Y_Error& error) const;
  template <class Text> bool SetText(const Y_LStringW& isoCode, const Text& text, Y_Error& error);
  void AddText(const Y_SingleLanguageRTFText& text);   // replaces the text of the same language
  std::span<const Y_SingleLanguageRTFText> GetTexts() const;
  std::span<Y_SingleLanguageRTFText> GetTexts();
  bool IsLanguageAvailable(const Y_LStringW& isoCode) const;
  bool RemainLanguages(const Y_String_Set& isoCodes);  // drops all others; true
  void SetEmpty();
  bool IsEmpty() const;
  bool IsNull() const;
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS                                       // a sequence
};
