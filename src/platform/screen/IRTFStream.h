#pragma once
#include "platform/core/YObjSet.h"
#include "platform/fwd.h"
#include "platform/screen/YRTFContent.h"

// A rich text: paragraphs of text, pictures and text marks. It grows at its end; a new one is empty.
//
// Longer texts are put together from pieces, often over several levels, and each level formats what it got. So a font
// or a paragraph format goes only to what has none yet: the inner levels, which were there first, keep theirs.
class IRTFStream {
 public:
  static Y_LStringW GetNewLineText() { return L"\n"; }
  bool IsEmpty() const;  // no text, picture or field
  void Clear() { *this = {}; }
  void SetText(const Y_LStringW& text);                   // plain text in place of the content
  Y_LStringW GetText(const Y_LStringW& separator) const;  // plain text, separator between paragraphs

  void MoveToEnd() {}                       // where every piece goes anyway
  void InsertText(const Y_LStringW& text);  // "\n", "\r\n" and "\r" end the paragraph, "\t" is a tab
  // Kind 1 goes on in the line. Kind 2 has lines of its own: it begins a new one unless the line is empty, and what
  // follows it begins a new one as well; a paragraph break right behind it is this line end, not an empty line.
  bool InsertRTFStream(Y_Error& error, const IRTFStream& source, int kind);
  bool InsertPicture(const Y_Picture& picture, Y_Error& error);  // keeps a copy
  bool EndsWithParagraph() const;
  void RemoveLastParagraph();  // every paragraph break at the end
  void GetDefaultFont(Y_FontInfo& font) const { font = {}; }
  void GetDefaultParagraphFormat(Y_ParagraphInfo& format) const { format = {}; }
  void SetFont(const Y_FontInfo& font);                    // of all text that has the default font
  void SetParagraphFormat(const Y_ParagraphInfo& format);  // each part of it where there is none

  bool GetRTFString(Y_Error& error, Y_LStringW& text) const;      // the RTF source, begins with "{\rtf1"
  bool SetRTFString(Y_Error& error, const Y_LStringW& text);      // false: no RTF; the stream is then empty
  bool StoreToArchive(Y_Archive& archive, Y_Error& error) const;  // the RTF source up to the archive's end
  bool LoadFromArchive(Y_Archive& archive, Y_Error& error);
  void ToReport(Y_Report& report) const;  // at the report's current place

  void EnumFields(Y_String_Set& keys) const;  // text marks contained
  // Asks for the value of each mark in text order; false leaves the mark, an empty value removes it.
  void FillFields(const std::function<bool(const Y_LStringW& key, IRTFStream& value)>& fill);
  void RenameField(const Y_LStringW& key, const Y_LStringW& newKey);

 private:
  Y_RTFParagraph& Line();  // the one that goes on
  void EndLine();
  bool Load(std::wstring_view source, Y_Error& error);

  Y_RTFContent m_paragraphs;
  std::size_t m_length = 0;  // characters of text
  bool m_lineEnded = false;  // the last line is complete, the next one has not begun
};
using Y_RTFStream = IRTFStream;

class Y_AutoRTFStream {  // a stream by its older name
 public:
  IRTFStream& Ref() { return m_stream; }

 private:
  IRTFStream m_stream;
};

struct Y_MultilineEdit {
  static Y_LStringW GetNewLineText() { return L"\n"; }
};
