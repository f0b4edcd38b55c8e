#pragma once
#include "platform/core/YCompressedArchive.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YObjSet.h"
#include "platform/core/YRecord.h"
#include "platform/core/YRefBasisSC.h"
#include "platform/fwd.h"

// A rich text as one compressed archive that never changes: copies share it.
class Y_SingleLanguageRTFText : public Y_Record {
  Y_RECORD(Y_SingleLanguageRTFText)
  Y_SingleLanguageRTFText() = default;
  explicit Y_SingleLanguageRTFText(const Y_LStringW& isoCode) : m_language(isoCode) {}
  const Y_LStringW& GetLanguage() const { return m_language; }
  bool HasLanguage(const Y_LStringW& isoCode) const { return m_language == isoCode; }
  // While nothing is stored, an empty text. The archive is the caller's own, at its start.
  bool GetText(Y_ArchiveRef& text, Y_Error& error) const;
  bool GetText(IRTFStream& text, Y_Error& error) const;
  bool GetText(Y_LStringW& plainText, Y_Error& error) const;
  bool SetText(const Y_ArchiveRef& text, Y_Error& error);  // null: an empty text; false: no rich text, unchanged
  bool SetText(const IRTFStream& text, Y_Error& error);
  bool SetText(const Y_LStringW& plainText, Y_Error& error);
  bool IsEmpty() const;  // no visible text
  bool IsNull() const;   // nothing stored at all
 private:
  Y_LStringW m_language;
  Y_CompressedArchive m_text;
};

// One text per language, in the order in which the languages were first set. Language codes are compared exactly.
class Y_MultiLanguageRTFText {
 public:
  // Text: Y_ArchiveRef, IRTFStream or Y_LStringW, as above. A missing language: false, the target stays.
  template <class Text>
  bool GetText(const Y_LStringW& isoCode, Text& text, Y_Error& error) const {
    const Y_SingleLanguageRTFText* stored = Find(isoCode, error);
    return stored && stored->GetText(text, error);
  }
  template <class Text>
  bool SetText(const Y_LStringW& isoCode, const Text& text, Y_Error& error) {
    Y_SingleLanguageRTFText single(isoCode);
    if (!single.SetText(text, error)) return false;
    AddText(single);
    return true;
  }
  void AddText(const Y_SingleLanguageRTFText& text);  // replaces the text of the same language
  std::span<const Y_SingleLanguageRTFText> GetTexts() const { return m_texts; }
  std::span<Y_SingleLanguageRTFText> GetTexts() { return m_texts; }
  bool IsLanguageAvailable(const Y_LStringW& isoCode) const;
  bool RemainLanguages(const Y_String_Set& isoCodes);  // drops all others; true
  void SetEmpty() { m_texts.clear(); }
  bool IsEmpty() const;
  bool IsNull() const;
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS  // a sequence; writes only the languages that the info requires
 private:
  const Y_SingleLanguageRTFText* Find(const Y_LStringW& isoCode, Y_Error& error) const;

  Y_ObjArray<Y_SingleLanguageRTFText> m_texts;
};
