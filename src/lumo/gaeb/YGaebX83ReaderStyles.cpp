// The attributes of the formatted texts of a tender
#include "lumo/gaeb/YGaebX83Reader.h"

#include "platform/core/YCharacters.h"

using Reader = Y_GaebX83Reader;

namespace {
// Callers cannot tell a malformed number from a real 0, so this suits only values for which 0 is
// acceptable.
int ToInt(std::wstring_view text) {  // 0: it is none
  X_Int32 number;
  number.FromString(YTrim(text));
  return number.GetValue();
}

// The result is the index in words, so their order must not change: left is 0 and justify is 3.
// Because 0 is a valid alignment, an unknown word needs the empty optional.
std::optional<int> ToAlignment(const Y_LStringW& text) {
  constexpr Y_LStringW words[] = {L"left", L"right", L"center", L"justify"};  // as Y_ParagraphInfo counts
  const auto found = std::ranges::find(words, text.ToLower());
  return found == std::end(words) ? std::nullopt : std::optional<int>(found - words);
}

// Types that are not listed are given .jpg, so a picture always has an extension.
Y_LStringW ToExtension(const Y_LStringW& mimeType) {
  const Y_LStringW type = mimeType.ToLower();
  if (type == L"image/jpeg") return L".jpeg";
  if (type == L"image/gif") return L".gif";
  return type == L"image/png" ? L".png" : L".jpg";
}

// Compared in lower case but returned as spelled; other words, and an empty text, become "void".
Y_LStringW ToFrame(const Y_LStringW& text) {
  const Y_LStringW word = text.ToLower();
  return word == L"box" || word == L"hsides" || word == L"vsides" ? text : Y_LStringW(L"void");
}
}  // namespace

bool Reader::ReadStyleAttribute(Node node, Y_GaebTextFormat& format) {
  Y_LStringW style;
  if (!ReadAttribute(node, L"style", style, false)) return false;
  // Cut at the first colon only, so a value may contain more of them. A piece without a colon,
  // such as the one behind a last semicolon, is passed over. A missing style attribute leaves the
  // text empty and the format unchanged.
  for (const std::wstring_view property : StringToTokenList(style, L';'))
    if (const std::size_t colon = property.find(L':'); colon != property.npos)
      ApplyStyleProperty(Y_LStringW(property.substr(0, colon)), Y_LStringW(property.substr(colon + 1)), format);
  return true;
}

bool Reader::ApplyStyleProperty(Text name, Text value, Y_GaebTextFormat& format) {
  // Names and words are compared trimmed and in lower case, but the font name keeps its spelling.
  // Weight and style can also switch an inherited effect off ("normal" ends bold), while
  // text-decoration and vertical-align only switch effects on.
  const Y_LStringW property = YTrim(name).ToLower(), word = YTrim(value).ToLower();
  Y_FontInfo& font = format.Font;
  if (property == L"font-family") font.name = YTrim(value);
  else if (property == L"font-weight") font.SetEffect(Y_FontInfo::Bold, word == L"bold");
  else if (property == L"font-style") font.SetEffect(Y_FontInfo::Italic, word == L"italic");
  else if (property == L"text-decoration" && word == L"line-through") font.SetEffect(Y_FontInfo::StrikeThrough, true);
  else if (property == L"text-decoration" && word == L"underline") font.SetEffect(Y_FontInfo::Underline, true);
  else if (property == L"vertical-align" && word == L"sub") font.SetEffect(Y_FontInfo::Subscript, true);
  else if (property == L"vertical-align" && word == L"super") font.SetEffect(Y_FontInfo::Superscript, true);
  else if (property == L"font-size") ParsePointSize(word, font.pointSize);
  else if (property == L"text-align" && ToAlignment(word)) format.Paragraph.SetAlignment(*ToAlignment(word));
  else if (Y_ColorValue color; property == L"color" && ParseRgbColor(word, color) && color != Y_ColorValue())
    font.color = color;  // black says nothing: the text keeps the colour of its paragraph
  return true;
}

bool Reader::ParsePointSize(Text text, int& size) {
  constexpr int largest = 1638;  // that rich text knows
  const std::wstring_view all = text;
  X_Double number;  // "12.0pt", too
  // Without "pt" the find gives npos and the whole text is taken as the number.
  number.FromString(YTrim(all.substr(0, all.find(L"pt"))));
  const double rounded = std::round(number.GetValue());
  // The test is negated as a whole so that "not a number" fails too. 10.5 is rounded to 11; a
  // refused size leaves the old one in place.
  if (!(rounded >= 1 && rounded <= largest)) return false;
  size = int(rounded);
  return true;
}

bool Reader::ParseRgbColor(Text text, Y_ColorValue& color) {
  // Set to black first, so each early return leaves a defined colour.
  color = {};
  const std::wstring_view all = text;
  if (all.find(L"rgb") == all.npos) return false;
  // "rgb(255, 128, 0)" loses its first three letters and the brackets, and "255, 128, 0" gives
  // three parts, whose blanks ToInt trims. The test for "rgb" above ensures that there are three
  // letters to cut.
  const Y_String_Array parts = StringToTokenList(YTrim(all.substr(3), L"() "), L',');
  if (parts.size() != 3) return false;
  const auto component = [&](int index) {
    // Values outside 0 to 255 become 0; the cast alone would wrap 300 to 44.
    const int value = ToInt(parts[index]);
    return std::uint8_t(value >= 0 && value <= 255 ? value : 0);
  };
  color = {component(0), component(1), component(2)};
  return true;
}

bool Reader::ReadPictureAttributes(Node node, Y_GaebPictInfo& info) {
  Y_StringKeyValueMap attributes;
  if (!ReadAllAttributes(node, attributes)) return false;
  // Attribute names are compared exactly, case included, and others are ignored. What the picture
  // does not state keeps the value info came with, but an alignment that is stated and unknown
  // becomes 0, which is left.
  for (const auto& [name, value] : attributes) {
    if (name == L"Type") info.Extension = ToExtension(value);
    else if (name == L"width") info.Width = ToInt(value);
    else if (name == L"align") info.Alignment = ToAlignment(value).value_or(0);
    else if (name == L"border") info.Border = ToInt(value);
    else if (name == L"hspace") info.HSpace = ToInt(value);
    else if (name == L"vspace") info.VSpace = ToInt(value);
  }
  return true;
}

bool Reader::ReadTableAttributes(Node node, Y_GaebTableInfo& info) {
  Y_StringKeyValueMap attributes;
  if (!ReadAllAttributes(node, attributes)) return false;
  // Follows the same pattern as the pictures: only attributes that are present change the info,
  // and a malformed number is stored as 0.
  for (const auto& [name, value] : attributes) {
    if (name == L"class") info.Class = value;
    else if (name == L"align") info.Alignment = ToAlignment(value).value_or(0);
    else if (name == L"border") info.Border = ToInt(value);
    else if (name == L"Frame") info.Frame = ToFrame(value);
    else if (name == L"width") info.Width = ToInt(value);
    else if (name == L"heigth") info.Height = ToInt(value);  // as the format spells it
    else if (name == L"Cellpadding") info.CellPadding = ToInt(value);
  }
  return true;
}
