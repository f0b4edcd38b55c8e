/*
 * Keeps one rich text per language as a compressed archive and converts it to and from archives,
 * streams and plain text. Reading runs in a chain: plain text is taken from a stream, and the
 * stream is loaded from the unpacked archive. Writing runs the other way and ends in
 * SetDataUncompressed. The multi-language class finds an entry by its language code and leaves
 * storage and exchange to its array.
 */
#include "platform/appfw/YMultiLanguageRTFText.h"

#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/screen/IRTFStream.h"

void Y_SingleLanguageRTFText::Fields(Y_Fields& f) {
  f.Version(L"Y_SingleLanguageRTFText", 1);
  f(L"sprache", m_language);
  f(L"text", m_text);
}

// The target is assigned only on success. With nothing stored, the result is a freshly written
// empty rich text, so callers get a loadable archive instead of null. Stored data that cannot be
// unpacked is an error, not an empty text.
bool Y_SingleLanguageRTFText::GetText(Y_ArchiveRef& text, Y_Error& error) const {
  if (!IsNull()) {
    const Y_ArchiveRef stored = m_text.GetDataUncompressed();
    if (stored) text = stored;
    else error.AddTailErrKey(L"YAPPFW_ERR_TEXT_DAMAGED");
    return bool(stored);
  }
  auto empty = std::make_unique<Y_Archive>();
  if (!IRTFStream().StoreToArchive(*empty, error)) return false;
  // Writing has moved the position, and the caller is promised an archive at its start.
  empty->Reset();
  text = Y_ArchiveRef(std::move(empty));
  return true;
}
bool Y_SingleLanguageRTFText::GetText(IRTFStream& text, Y_Error& error) const {
  Y_ArchiveRef archive;
  // Loading goes into a local stream, so a failure leaves the caller's text as it was. With
  // nothing stored, the load is skipped and the still empty stream replaces the target.
  IRTFStream stream;
  if (!IsNull() && !(GetText(archive, error) && stream.LoadFromArchive(*archive, error))) return false;
  text = std::move(stream);
  return true;
}
bool Y_SingleLanguageRTFText::GetText(Y_LStringW& plainText, Y_Error& error) const {
  IRTFStream stream;
  if (!GetText(stream, error)) return false;
  plainText = stream.GetText(IRTFStream::GetNewLineText());
  return true;
}

bool Y_SingleLanguageRTFText::SetText(const Y_ArchiveRef& text, Y_Error& error) {
  // Null and zero-length input are stored as a written empty text, so afterwards IsEmpty is true
  // but IsNull is not.
  if (!text || !text->Bufsize()) return SetText(IRTFStream(), error);
  const std::string_view start(reinterpret_cast<const char*>(text->pBuffer()), std::size_t(text->Bufsize()));
  // Only the first five characters are checked, exactly and in lower case, so even a leading blank
  // is refused. Damage further on shows up only when the text is loaded.
  if (!start.starts_with("{\\rtf")) return YFail(error, L"YAPPFW_ERR_NO_RICH_TEXT");
  m_text.SetDataUncompressed(text);
  return true;
}
bool Y_SingleLanguageRTFText::SetText(const IRTFStream& text, Y_Error& error) {
  auto archive = std::make_unique<Y_Archive>();
  if (!text.StoreToArchive(*archive, error)) return false;
  m_text.SetDataUncompressed(Y_ArchiveRef(std::move(archive)));
  return true;
}
bool Y_SingleLanguageRTFText::SetText(const Y_LStringW& plainText, Y_Error& error) {
  IRTFStream stream;
  stream.SetText(plainText);
  return SetText(stream, error);
}

bool Y_SingleLanguageRTFText::IsNull() const { return !m_text.GetDataCompressed(); }
bool Y_SingleLanguageRTFText::IsEmpty() const {  // one that cannot be read is not empty
  IRTFStream stream;
  return IsNull() || (GetText(stream, NoError()) && stream.IsEmpty());
}

const Y_SingleLanguageRTFText* Y_MultiLanguageRTFText::Find(const Y_LStringW& isoCode, Y_Error& error) const {
  const Y_SingleLanguageRTFText* text = m_texts.pFind(&Y_SingleLanguageRTFText::GetLanguage, isoCode);
  if (!text) error.AddTailErrKey(L"YAPPFW_ERR_LANGUAGE_MISSING", {isoCode});
  return text;
}
// Overwriting in place keeps the position of the language in the list and avoids a second entry,
// which Find would not reach.
void Y_MultiLanguageRTFText::AddText(const Y_SingleLanguageRTFText& text) {
  Y_SingleLanguageRTFText* old = m_texts.pFind(&Y_SingleLanguageRTFText::GetLanguage, text.GetLanguage());
  if (old) *old = text;
  else m_texts.push_back(text);
}
bool Y_MultiLanguageRTFText::IsLanguageAvailable(const Y_LStringW& isoCode) const { return Find(isoCode, NoError()); }
// An empty set removes every text.
bool Y_MultiLanguageRTFText::RemainLanguages(const Y_String_Set& isoCodes) {
  std::erase_if(m_texts, [&](const Y_SingleLanguageRTFText& text) { return !isoCodes.Contains(text.GetLanguage()); });
  return true;
}
// Also true without any entry, as all_of holds for an empty list; the same goes for IsNull.
bool Y_MultiLanguageRTFText::IsEmpty() const { return std::ranges::all_of(m_texts, &Y_SingleLanguageRTFText::IsEmpty); }
bool Y_MultiLanguageRTFText::IsNull() const { return std::ranges::all_of(m_texts, &Y_SingleLanguageRTFText::IsNull); }

void Y_MultiLanguageRTFText::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  m_texts.StoreToArchive(archive, info);
}
void Y_MultiLanguageRTFText::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  m_texts.LoadFromArchive(archive, info);
}
bool Y_MultiLanguageRTFText::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  // An empty set of required languages means no restriction. Without this exit, RemainLanguages
  // would drop everything.
  if (!info || info->GetRequiredLanguages().IsEmpty()) return m_texts.ToExchangeItem(item, info);
  // The filter works on a copy because writing must not remove languages from this object.
  // Required languages without a text are simply left out.
  Y_MultiLanguageRTFText required(*this);
  required.RemainLanguages(info->GetRequiredLanguages());
  return required.m_texts.ToExchangeItem(item, info);
}
bool Y_MultiLanguageRTFText::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return m_texts.FromExchangeItem(item, info);
}
