/*
 * Turns paragraphs of text, merge fields and pictures into one RTF string. Two passes run over the
 * content: the first collects fonts and colours, because their tables stand in the head and the
 * text refers to them by number; the second writes the paragraphs. All output is appended to one
 * string, while the font in effect and the paragraph count are carried from run to run and
 * paragraph to paragraph. A writer serves one document, as its tables and output are not reset.
 */
#include "platform/core/YError.h"
#include "platform/screen/YRTFContent.h"
#include "platform/screen/YRTFPicture.h"

namespace {
// The values of a table in the order of their first use: fonts, colours.
template <class T>
class Numbered {
 public:
  explicit Numbered(const T& first) { Add(first); }
  void Add(const T& value) {
    // The size is taken before the value is appended, so each number equals the value's index in
    // m_values. A value already known keeps its first number.
    if (m_numbers.emplace(value, int(m_values.size())).second) m_values.push_back(value);
  }
  // Throws for a value that was never added, so the first pass in Write must cover whatever the
  // second asks for.
  std::string NumberOf(const T& value) const { return std::to_string(m_numbers.at(value)); }
  const std::vector<T>& Values() const { return m_values; }

 private:
  std::map<T, int> m_numbers;
  std::vector<T> m_values;
};

// Fonts of check marks and arrows. Without their own character set a word processor shows the letter "ü" for a mark.
bool HasSymbols(std::wstring_view font) {
  return font == L"Symbol" || font == L"Webdings" || font.starts_with(L"Wingdings");
}

// Packs red 255, green 128, blue 0 as 0xFF8000; WriteHead takes the key apart again with the same
// shifts.
int ColorKey(Y_ColorValue color) { return color.red << 16 | color.green << 8 | color.blue; }

class Writer {
 public:
  bool Write(const Y_RTFContent& content, std::string& source) {
    for (const Y_RTFParagraph& paragraph : content) {
      for (const Y_RTFRun& run : paragraph.runs) {
        m_fonts.Add(run.font.name);
        m_colors.Add(ColorKey(run.font.color));
      }
    }
    WriteHead();
    for (const Y_RTFParagraph& paragraph : content) {
      WriteParagraph(paragraph);
      // Tested after each paragraph, so that oversized content stops early; source is still
      // untouched then.
      if (m_out.size() > y_longestRTF) return false;
    }
    m_out += '}';
    source = std::move(m_out);
    return source.size() <= y_longestRTF;
  }

 private:
  void Word(const char* word, std::int64_t value) { m_out += word + std::to_string(value); }

  void WriteHead() {
    m_out = "{\\rtf1\\ansi\\ansicpg1252\\deff0{\\fonttbl";
    for (std::size_t i = 0; i < m_fonts.Values().size(); ++i) {
      Word("{\\f", std::int64_t(i));
      Y_LStringW name = m_fonts.Values()[i];
      m_out += HasSymbols(name) ? "\\fnil\\fcharset2 " : "\\fnil ";
      // A semicolon ends an entry of the font table, so a name must not contain one.
      name.Replace(L";", L"");
      WriteText(name);
      m_out += ";}";
    }
    m_out += "}{\\colortbl ;";  // number 0 is the reader's own: black on white
    // Starts at 1 because black, key 0, took number 0 in the constructor and is the empty entry
    // above.
    for (std::size_t i = 1; i < m_colors.Values().size(); ++i) {
      const int color = m_colors.Values()[i];
      Word("\\red", color >> 16);
      Word("\\green", color >> 8 & 255);
      Word("\\blue", color & 255);
      m_out += ';';
    }
    m_out += "}\n";
  }

  void WriteParagraph(const Y_RTFParagraph& paragraph) {
    static constexpr const char* s_alignments[] = {"", "\\qr", "\\qc", "\\qj"};
    static constexpr const char* s_tabs[] = {"", "\\tqr", "\\tqc", "\\tqdec"};
    using Spacing = Y_ParagraphSpacing;
    static constexpr std::pair<const char*, int Spacing::*> s_spacing[] = {
        {"\\fi", &Spacing::firstLine},     {"\\li", &Spacing::left},   {"\\ri", &Spacing::right},
        {"\\sb", &Spacing::before},        {"\\sa", &Spacing::behind}, {"\\sl", &Spacing::lineHeight},
        {"\\slmult", &Spacing::isMultiple}};
    const Y_ParagraphInfo& format = paragraph.format;
    m_out += "\\pard";
    if (format.IsAlignmentValid()) m_out += s_alignments[format.GetAlignment()];
    for (const Y_ParagraphTabStopInfo& stop : format.GetTabStops()) {
      // The mask keeps the index within the four words. The kind of a stop must precede its \tx.
      m_out += s_tabs[stop.alignment & 3];
      Word("\\tx", stop.position);
    }
    WriteEnumeration(format.GetEnumerationStyle());
    Spacing spacing = format.GetSpacing();
    if (format.GetEnumerationStyle() && !spacing.left && !spacing.firstLine) {  // the bullet stands beside the text
      spacing.left = 360;
      spacing.firstLine = -360;
    }
    // Zeros can be left out, since \pard has reset these values.
    for (const auto& [word, side] : s_spacing)
      if (spacing.*side) Word(word, spacing.*side);
    // Makes the first text run state its font in full, even if the last paragraph ended in the
    // same one.
    m_font = nullptr;
    // Ends the last control word and is not shown. An enumeration group never comes last, because
    // a nonzero indent always follows it.
    m_out += ' ';
    for (const Y_RTFRun& run : paragraph.runs) WriteRun(run);
    m_out += "\\par\n";
  }

  // In the older form, which every reader knows: the text for those who cannot count, then how to count.
  void WriteEnumeration(int style) {
    constexpr int bullets = 1, numbers = 2;
    // Any paragraph without a number restarts the count: two numbered ones, a plain one and
    // another numbered one give 1, 2, 1.
    m_number = style == numbers ? m_number + 1 : 0;
    if (style == bullets) m_out += "{\\pntext\\'b7\\tab}{\\*\\pn\\pnlvlblt{\\pntxtb\\'b7}}";
    if (style != numbers) return;
    Word("{\\pntext ", m_number);
    m_out += ".\\tab}{\\*\\pn\\pnlvlbody\\pnstart1\\pndec{\\pntxta.}}";
  }

  void WriteRun(const Y_RTFRun& run) {
    if (run.picture) return WritePicture(*run.picture);
    // Compares by value, so neighbouring runs with equal fonts share one switch. The pointer
    // refers into the content, which must outlive the writing.
    if (!m_font || *m_font != run.font) WriteFont(run.font);
    m_font = &run.font;
    if (!run.isMark) return WriteText(run.text);
    const std::wstring_view key = run.text;
    const bool hasBlank = std::any_of(key.begin(), key.end(), [](wchar_t c) { return c <= L' '; });
    const bool quoted = hasBlank || key.starts_with(L'\\');  // else it would end there, or be a switch
    m_out += quoted ? "{\\field{\\*\\fldinst MERGEFIELD \"" : "{\\field{\\*\\fldinst MERGEFIELD ";
    WriteText(key);
    m_out += quoted ? "\"}{\\fldrslt}}" : "}{\\fldrslt}}";
  }

  // \plain clears all effects first, so only those that are set need a word. Also sets
  // m_hasSymbols, which WriteText depends on for the characters that follow.
  void WriteFont(const Y_FontInfo& font) {
    static constexpr std::pair<int, const char*> s_effects[] = {
        {Y_FontInfo::Bold, "\\b"},        {Y_FontInfo::Italic, "\\i"},
        {Y_FontInfo::Underline, "\\ul"},  {Y_FontInfo::StrikeThrough, "\\strike"},
        {Y_FontInfo::Subscript, "\\sub"}, {Y_FontInfo::Superscript, "\\super"}};
    m_hasSymbols = HasSymbols(font.name);
    m_out += "\\plain\\f" + m_fonts.NumberOf(font.name);
    // RTF counts in half points: 10 points become \fs20.
    Word("\\fs", 2 * std::int64_t(font.pointSize));
    m_out += "\\cf" + m_colors.NumberOf(ColorKey(font.color));
    for (const auto& [effect, word] : s_effects)
      if (font.effects & effect) m_out += word;
    m_out += ' ';
  }

  // Escapes what RTF would read as syntax and writes the rest in plain ASCII. Control characters
  // other than tab and vertical tab are dropped, line feeds included.
  void WriteText(std::wstring_view text) {
    for (const wchar_t c : text) {
      const auto code = std::uint32_t(c);
      if (c == L'\\' || c == L'{' || c == L'}') (m_out += '\\') += char(c);
      else if (c == L'\t') m_out += "\\tab ";
      else if (c == L'\v') m_out += "\\line ";
      else if (code >= 0x10000) {  // two halves, as RTF counts in 16 bits
        WriteUnit(0xD800 + ((code - 0x10000) >> 10));
        WriteUnit(0xDC00 + (code & 0x3FF));
      } else if (m_hasSymbols && code >= 0x80 && code <= 0xFF) {
        // In a symbol font the code is the place of the glyph, so it goes out as a raw byte: 0xFC
        // becomes \'fc.
        m_out += "\\'";
        WriteByte(code);
      } else if (code >= 0x7F) WriteUnit(code);
      else if (code >= 0x20) m_out += char(c);
    }
  }
  void WriteUnit(std::uint32_t unit) {
    // The number is signed, so units from 0x8000 on turn negative. The question mark is what
    // readers without Unicode show instead.
    Word("\\u", std::int16_t(unit));
    m_out += '?';
  }

  // Takes values up to 255 only; a larger one would index past the digits.
  void WriteByte(std::uint32_t byte) {
    m_out += "0123456789abcdef"[byte >> 4];
    m_out += "0123456789abcdef"[byte & 15];
  }

  void WritePicture(const Y_RTFPicture& picture) {
    Y_Archive file;
    // A view into the drawing or into file, which therefore has to live until the bytes are
    // written. A drawing takes precedence over the pixmap.
    std::string_view bytes = picture.drawing;
    if (!bytes.empty()) m_out += "{\\pict" + picture.drawingWords;
    else if (!picture.pixmap.StoreToArchiveRaw(file, NoError())) return;  // an empty one
    else {
      bytes = {reinterpret_cast<const char*>(file.pBuffer()), std::size_t(file.Bufsize())};
      m_out += picture.pixmap.GetExtension() == L".jpg" ? "{\\pict\\jpegblip" : "{\\pict\\pngblip";
    }
    if (picture.size.width && picture.size.height) {
      Word("\\picwgoal", picture.size.width);
      Word("\\pichgoal", picture.size.height);
    }
    // Separates the last control word from the data, whose first hex digits would otherwise be
    // read as part of it.
    m_out += '\n';
    // Without the cast a byte such as 0x89 could be negative and widen to a huge index.
    for (const char byte : bytes) WriteByte(std::uint8_t(byte));
    m_out += '}';
  }

  std::string m_out;
  // The default font comes first and so gets number 0, the one \deff0 names.
  Numbered<Y_LStringW> m_fonts{Y_FontInfo().name};
  Numbered<int> m_colors{0};
  const Y_FontInfo* m_font = nullptr;  // in effect
  bool m_hasSymbols = false;           // its characters are pictures
  int m_number = 0;                    // of the last numbered paragraph
};
}  // namespace

bool YWriteRTF(const Y_RTFContent& content, std::string& source, Y_Error& error) {
  if (Writer().Write(content, source)) return true;
  return YFail(error, L"YSCREEN_ERR_RTF_LENGTH");
}
