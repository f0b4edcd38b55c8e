#pragma once
#include "platform/fwd.h"
#include "platform/screen/YTextFormat.h"

// What a rich text consists of, and its RTF form. Everybody else works with IRTFStream.

struct Y_RTFPicture;
struct Y_RTFRun {  // a piece of a line in one font
  Y_FontInfo font = {};
  Y_LStringW text = {};                              // "\v" breaks the line, but not the paragraph
  bool isMark = false;                               // a text mark: the text is its key
  std::shared_ptr<const Y_RTFPicture> picture = {};  // then there is no text
  bool IsText() const { return !isMark && !picture; }
};
struct Y_RTFParagraph {
  Y_ParagraphInfo format;
  std::vector<Y_RTFRun> runs;
};
using Y_RTFContent = std::vector<Y_RTFParagraph>;

inline constexpr std::size_t y_longestRTF = 64'000'000;  // characters; what is longer can be neither made nor read

bool YReadRTF(std::wstring_view source, Y_RTFContent& content, Y_Error& error);    // false: content is as it was
bool YWriteRTF(const Y_RTFContent& content, std::string& source, Y_Error& error);  // 7-bit text
