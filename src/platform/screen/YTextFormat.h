#pragma once
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

struct Y_ColorValue {
  std::uint8_t red = 0, green = 0, blue = 0;
  bool operator==(const Y_ColorValue&) const = default;
};

struct Y_FontInfo {
  enum Effect { Italic = 1, StrikeThrough = 2, Bold = 4, Subscript = 16, Superscript = 32, Underline = 256 };
  Y_LStringW name = L"Arial";
  int pointSize = 10;
  Y_ColorValue color;
  int effects = 0;
  void SetEffect(int effect, bool on) { effects = on ? effects | effect : effects & ~effect; }
  bool operator==(const Y_FontInfo&) const = default;
};

struct Y_ParagraphTabStopInfo {
  int position = 0;   // twips
  int alignment = 0;  // of what stands there: 0 left, 1 right, 2 centred, 3 by the decimal sign
};
using Y_ParagraphTabStopInfoArray = Y_ObjArray<Y_ParagraphTabStopInfo>;

struct Y_ParagraphSpacing {                // twips
  int firstLine = 0, left = 0, right = 0;  // indents
  int before = 0, behind = 0;
  int lineHeight = 0;  // 0: what the font needs
  int isMultiple = 0;  // 1: each 240 of the height are a line
  bool operator==(const Y_ParagraphSpacing&) const = default;
};

class Y_ParagraphInfo {
 public:
  Y_FIELD(int, Alignment)  // 0 left, 1 right, 2 centred, 3 justified; -1: not valid
  bool IsAlignmentValid() const { return m_Alignment >= 0 && m_Alignment <= 3; }
  Y_FIELD(int, EnumerationStyle)  // 0 none, 1 bullets, 2 numbers
  Y_FIELD(Y_ParagraphTabStopInfoArray, TabStops)
  Y_FIELD(Y_ParagraphSpacing, Spacing)
};
