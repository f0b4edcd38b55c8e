#pragma once
#include "platform/core/YID.h"
#include "platform/core/YObjSet.h"
#include "platform/fwd.h"

class IRTFStream {                                     // a rich text; a value, new ones are empty
 public:
  static Y_LStringW GetNewLineText();                  // "\n"
  bool IsEmpty() const;                                // no text, picture or field
  void Clear();
  void SetText(const Y_LStringW& text);                // plain text in place of the content
  Y_LStringW GetText(const Y_LStringW& separator) const;  // plain text, separator between paragraphs

  void MoveToEnd();                                    // the very end
  void InsertText(const Y_LStringW& text);
  bool InsertRTFStream(Y_Error& error, const IRTFStream& source, int kind);  // 1: goes on in the line, 2: own lines
  bool InsertPicture(const Y_Picture& picture, Y_Error& error);  // keeps a copy
  bool EndsWithParagraph() const;
  void RemoveLastParagraph();                          // every paragraph break at the end
  void GetDefaultFont(Y_FontInfo& font) const;
  void GetDefaultParagraphFormat(Y_ParagraphInfo& format) const;
  void SetFont(const Y_FontInfo& font);
  void SetParagraphFormat(const Y_ParagraphInfo& format);

  bool GetRTFString(Y_Error& error, Y_LStringW& text) const;  // the RTF source, begins with "{\rtf1"
  bool SetRTFString(Y_Error& error, const Y_LStringW& text);  // false: no RTF; the stream is then empty
  bool StoreToArchive(Y_Archive& archive, Y_Error& error) const;
  bool LoadFromArchive(Y_Archive& archive, Y_Error& error);
  void ToReport(Y_Report& report) const;               // at the report's current place

  void EnumFields(Y_String_Set& keys) const;           // text marks contained
  void FillFields(const std::function<bool(const Y_LStringW& key, IRTFStream& value)>& fill);
  void RenameField(const Y_LStringW& key, const Y_LStringW& newKey);
};
using Y_RTFStream = IRTFStream;

class Y_AutoRTFStream {                                // only because the Parts name it
 public:
  IRTFStream& Ref() { return m_stream; }
 private:
  IRTFStream m_stream;
};

struct Y_MultilineEdit {
  static Y_LStringW GetNewLineText();                  // "\n"
};
