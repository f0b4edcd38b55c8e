/*
 * Holds the text and the supplements that the readers build on, and the steps for joining one
 * stream to another. Most steps return true so that they can stand in a chain of conditions or end
 * a handler.
 */
#include "lumo/gaeb/YGaebX83TextReaderBase.h"

#include "platform/appfw/YYappfwModulHelper.h"

using Reader = Y_GaebX83TextReaderBase;

IRTFStream& Reader::GetStream() {
  // Only part readers finish here. A reader without this mode has to call FinishText itself.
  if (m_mode & Finishing) FinishText();
  return m_text;
}

bool Reader::ConvertToString(Y_LStringW& text, Text separator, const X_Int32& maxLength) {
  return Y_YappfwModulHelper::ConvertRTFToString(GetStream(), separator, maxLength, text, GetError());
}

bool Reader::ResetText() {
  m_text.Clear();
  return true;
}

bool Reader::AppendNewLine() {
  m_text.InsertText(IRTFStream::GetNewLineText());
  return true;
}

bool Reader::AppendPlainText(IRTFStream& target, Text text, bool newLine) {
  if (!text.IsEmpty()) target.InsertText(newLine ? text + IRTFStream::GetNewLineText() : text);
  return true;
}

bool Reader::AppendWithFont(IRTFStream& target, IRTFStream& piece, const Y_FontInfo& font, bool ownLines) {
  // A default font means none is wanted. Otherwise the piece itself is changed, not a copy.
  if (font != Y_FontInfo()) piece.SetFont(font);
  return AppendRTFStream(target, piece, ownLines);
}

bool Reader::AppendWithFormat(IRTFStream& target, IRTFStream& piece, const Y_GaebTextFormat& format, bool ownLines) {
  // Without a valid alignment the whole paragraph format is left out, not just the alignment.
  if (format.Paragraph.IsAlignmentValid()) piece.SetParagraphFormat(format.Paragraph);
  return AppendWithFont(target, piece, format.Font, ownLines);
}

bool Reader::FinishText() {
  m_text.RemoveLastParagraph();
  return true;
}

Y_FontInfo Reader::GetShortTextFont() {
  Y_FontInfo font;
  font.SetEffect(Y_FontInfo::Bold, true);
  return font;
}

void Reader::TakeSupplements(Reader& inner) {
  std::ranges::move(inner.m_supplements, std::back_inserter(m_supplements));
  // The moved entries are only emptied, so without this a second call would append them again as
  // blanks.
  inner.m_supplements.clear();
}
