/*
 * Turns RTF source into paragraphs of runs in one pass over its characters. Each opening brace
 * pushes a copy of the current group and each closing brace drops it, so formatting and target end
 * where their group ends. Control words are looked up in a table of member functions that change
 * the current group or the reader's shared state, while characters go through Put to whatever the
 * group's target collects. Text gathers in m_text and has to be flushed before its font changes or
 * anything is placed behind it. Fields and pictures are added when their group closes; numbers and
 * symbol fonts are settled at the final brace, just before the result is handed over.
 */
#include <iconv.h>

#include "platform/core/YCharacters.h"
#include "platform/core/YError.h"
#include "platform/screen/YRTFContent.h"
#include "platform/screen/YRTFPicture.h"

namespace {
// The stack has one entry before the first brace, so 100 groups may be open within each other and
// the next brace fails.
constexpr std::size_t s_deepestGroup = 100;
constexpr int s_mostTabStops = 64;

constexpr int s_macintosh = 10000;
using CodePage = std::array<wchar_t, 256>;  // the character of each byte

// Bytes below 128 keep their number. The others are converted one at a time, and U+FFFD stands for
// what has no character. If iconv does not know the page at all, every byte keeps its number, so
// the text stays readable at least in part.
CodePage NewCodePage(int number) {
  CodePage page;
  page.fill(L'\xFFFD');
  const std::string name = number == s_macintosh ? "MACINTOSH" : "CP" + std::to_string(number);
  const iconv_t converter = iconv_open("WCHAR_T", name.c_str());
  for (int i = 0; i < 256; ++i) {
    // iconv moves the pointers and lowers the counts, so all four are set up anew for each byte.
    char byte = char(i);
    char* from = &byte;
    char* to = reinterpret_cast<char*>(&page[i]);
    std::size_t fromLeft = 1, toLeft = sizeof(wchar_t);
    if (i < 128 || converter == iconv_t(-1)) page[i] = wchar_t(i);
    else if (iconv(converter, &from, &fromLeft, &to, &toLeft) || toLeft) page[i] = L'\xFFFD';
  }
  if (converter != iconv_t(-1)) iconv_close(converter);
  return page;
}
const CodePage& GetCodePage(int number) {
  // Each thread builds its own tables, so no lock is needed. A std::map leaves its entries in
  // place when it grows, so a reference handed out earlier stays valid.
  thread_local std::map<int, CodePage> pages;
  const auto [page, isNew] = pages.try_emplace(number);
  if (isNew) page->second = NewCodePage(number);
  return page->second;
}
// SetCodePage takes 1252 for any other number. So a text cannot ask iconv for a page of several
// bytes per character, such as 65001 (UTF-8), which a table of 256 entries could not hold.
bool IsCodePage(int number) {  // that a text may name as its own, with one byte for each character
  return (number >= 1250 && number <= 1258) || number == 437 || number == 850 || number == 852 || number == 874 ||
         number == s_macintosh;
}
int CodePageOfCharset(int charset) {  // 0: the text's own
  constexpr int symbols = 819;        // each has the number of its byte, for YWriteRTF to write
  static const std::map<int, int> s_pages = {{0, 1252},   {2, symbols}, {77, s_macintosh}, {161, 1253}, {162, 1254},
                                             {163, 1258}, {177, 1255},  {178, 1256},       {186, 1257}, {204, 1251},
                                             {222, 874},  {238, 1250},  {255, 850}};
  const auto page = s_pages.find(charset);
  return page == s_pages.end() ? 0 : page->second;
}

// The capitals stand at places 16 to 21, so "A" gives 16 - 6 = 10, the same as "a". What is no
// digit gives -1.
int HexDigit(wchar_t c) {
  const std::size_t digit = std::wstring_view(L"0123456789abcdefABCDEF").find(c);
  return digit == std::wstring_view::npos ? -1 : int(digit < 16 ? digit : digit - 6);
}

// The next word of what a field does, also one in quotes; empty: a switch, as \* or \f, or the end.
std::wstring_view NextWord(std::wstring_view& instruction) {
  while (!instruction.empty() && instruction[0] <= L' ') instruction.remove_prefix(1);
  const bool quoted = instruction.starts_with(L'"');
  if (quoted) instruction.remove_prefix(1);
  std::size_t end = 0;
  while (end < instruction.size() && (quoted ? instruction[end] != L'"' : instruction[end] > L' ')) ++end;
  const std::wstring_view word = instruction.substr(0, end);
  // Takes the closing quote or the blank away together with the word. The limit is for a word that
  // runs to the end of the instruction.
  instruction.remove_prefix(std::min(instruction.size(), end + 1));
  // Only a bare word can be a switch; one in quotes may begin with a backslash.
  return quoted || !word.starts_with(L'\\') ? word : std::wstring_view();
}

// Older word processors have "≤" and check marks as letters in a font of symbols: "£" and "ü".
struct SymbolFont {
  std::wstring_view name, letters, characters;
};
constexpr SymbolFont s_symbolFonts[] = {
    {L"Symbol", L"£³±´°¹»®·ÆabDlmSW0123456789,.%", L"≤≥±×°≠≈→•∅αβΔλμΣΩ0123456789,.%"},
    {L"Wingdings", L"Jlnoqv§¨Øàèûüýþ", L"☺●■□❑❖▪◻➢→➔✗✓☒☑"}};
// TranslateSymbols uses a place in the letters as an index into the characters, so both must have
// the same length.
static_assert(std::ranges::all_of(s_symbolFonts, [](const SymbolFont& font) {
  return font.letters.size() == font.characters.size();
}));

// What is not found gives the end of the array, not null. Names are compared exactly, so
// "wingdings" is not found.
const SymbolFont* FindSymbolFont(const Y_FontInfo& font) {
  return std::ranges::find(s_symbolFonts, std::wstring_view(font.name), &SymbolFont::name);
}

// As characters of their own they are also read where a text has no fonts, as in an e-invoice. Unless all are known,
// the font stays.
void TranslateSymbols(Y_RTFRun& run) {
  // Works on a copy of the text, so that the return in the middle of the loop leaves the run just
  // as it was.
  const SymbolFont* const font = FindSymbolFont(run.font);
  if (font == std::end(s_symbolFonts) || !run.IsText()) return;
  std::wstring text(run.text);
  for (wchar_t& c : text) {
    if (c <= L' ') continue;
    // Letters of symbol fonts also come as 0xF000 plus their byte. In Wingdings 0xF0FC becomes
    // 0xFC, "ü", and that gives "✓".
    const std::size_t place = font->letters.find(c >> 8 == 0xF0 ? wchar_t(c & 0xFF) : c);
    if (place == font->letters.npos) return;
    c = font->characters[place];
  }
  run.text = Y_LStringW(text);
  // The text now consists of real characters, which the symbol font would show as something else.
  run.font.name = Y_FontInfo().name;
}

// Reads RTF group by group. What it does not know it skips, as the format wants it.
class Reader {
 public:
  explicit Reader(std::wstring_view source) : m_source(source) {}

  // The key of the error; empty: all is read.
  Y_LStringW Read(Y_RTFContent& content) {
    if (m_source.size() > y_longestRTF) return L"YSCREEN_ERR_RTF_LENGTH";
    if (!m_source.starts_with(L"{\\rtf")) return L"YSCREEN_ERR_RTF_NONE";
    while (m_pos < m_source.size()) {
      const wchar_t c = m_source[m_pos++];
      if (c == L'{') {
        if (m_groups.size() > s_deepestGroup) return L"YSCREEN_ERR_RTF_DEPTH";
        m_replaced = 0;
        // The text so far needs no flush here: the copy has the same font, and the words that
        // change it flush first.
        m_groups.push_back(m_groups.back());
      } else if (c == L'}') {
        CloseGroup();
        // Read has made sure that the source begins with a brace, and it returns as soon as one
        // entry is left. So CloseGroup always finds a group to take off and another one below it.
        // What stands behind the last brace is not read.
        if (m_groups.size() > 1) continue;
        // Has to come before the symbols are translated, as it may put numbers into the runs as
        // text.
        KeepNumbers();
        if (m_content.size() > 1 && m_content.back().runs.empty()) m_content.pop_back();  // the last \par ends the last
        for (Y_RTFParagraph& paragraph : m_content) std::ranges::for_each(paragraph.runs, TranslateSymbols);
        // The caller's content is touched only here, so an error further up leaves it alone.
        content = std::move(m_content);
        return {};
      } else if (c == L'\\') {
        // Leaves the loop, and so ends in the error for a text that is cut off.
        if (!ReadControl()) break;
      } else if (c != L'\r' && c != L'\n') {
        // Bare line breaks only wrap the source and are dropped; behind a backslash they end a
        // paragraph, see ReadControl.
        PutByte(c);
      }
    }
    return L"YSCREEN_ERR_RTF_CUT";
  }

 private:
  // Says where the characters of a group go. Skip drops them, and ReadWord then passes over the
  // control words too. Numbering, Lists and ListOverrides also drop characters, but their control
  // words still count.
  enum Target { Text, Skip, Fonts, Colors, Instruction, Numbering, Number, Picture, Lists, ListOverrides };
  struct Group {  // what a closing brace puts back
    Target target = Text;
    int font = -1;  // none said: the text's default
    int pointSize = Y_FontInfo().pointSize;
    int color = 0;
    int effects = 0;
    bool isHidden = false;
    bool hasField = false;  // that says what stands there, whatever its result is
    int replacements = 1;   // characters behind \u for those who do not know it
    Y_ParagraphInfo paragraph;
  };
  struct Font {
    Y_LStringW name;
    int codePage = 0;
  };
  struct Word {
    void (Reader::*act)(int value, int param);  // without a parameter: 1
    int value = 0;
    bool isDestination = false;  // known, though marked as one to skip
  };
  static const std::unordered_map<std::wstring_view, Word> s_words;

  Group& Now() { return m_groups.back(); }

  bool ReadControl() {  // behind the backslash; false: the text ends within
    if (m_pos >= m_source.size()) return false;
    const wchar_t c = m_source[m_pos];
    if (YIsLetter(c)) return ReadWord();
    ++m_pos;
    // A byte in hex needs a code page and so goes through PutByte. The signs below are characters
    // already and go straight to Put.
    if (c == L'\'') {
      if (m_pos + 2 > m_source.size()) return false;
      // A wrong digit is -1, and it keeps the whole value negative, shifted or not. Both places
      // are then passed over and nothing is put.
      const int byte = HexDigit(m_source[m_pos]) << 4 | HexDigit(m_source[m_pos + 1]);
      m_pos += 2;
      if (byte >= 0) PutByte(wchar_t(byte));
    } else if (c == L'*') m_isOptional = true;
    else if (c == L'~') Put(L'\x00A0');
    else if (c == L'_') Put(L'\x2011');
    else if (c == L'-') Put(L'\x00AD');
    else if (c == L'\r' || c == L'\n') EndParagraph(0, 0);
    else if (c == L'\\' || c == L'{' || c == L'}') Put(c);
    return true;
  }

  bool ReadWord() {
    const std::size_t start = m_pos;
    while (m_pos < m_source.size() && YIsLetter(m_source[m_pos])) ++m_pos;
    const std::wstring_view name = m_source.substr(start, m_pos - start);
    const int param = ReadParam();
    // Cleared before any return, so that \* counts for the next word alone.
    const bool isOptional = std::exchange(m_isOptional, false);
    if (name == L"bin") return ReadBinary(param);  // also where all is skipped: its bytes may be braces
    if (Now().target == Skip) return true;
    const auto word = s_words.find(name);
    // Behind \* an unknown word makes the rest of its group be skipped, as in "{\*\generator
    // ...}". Without \* only the word itself is ignored, and the text behind it is read.
    if (word != s_words.end() && (word->second.isDestination || !isOptional)) {
      (this->*word->second.act)(word->second.value, param);
    } else if (isOptional) {
      Now().target = Skip;
    }
    return true;
  }

  // Without a number the result is 1, so \b turns bold on as \b1 does, and \b0 turns it off. A
  // minus counts only in front of a digit. One blank behind the word belongs to it and is taken
  // away; a second one is text.
  int ReadParam() {
    const bool negative = m_pos + 1 < m_source.size() && m_source[m_pos] == L'-' && YIsDigit(m_source[m_pos + 1]);
    m_pos += negative;
    int param = m_pos < m_source.size() && YIsDigit(m_source[m_pos]) ? 0 : 1;
    for (; m_pos < m_source.size() && YIsDigit(m_source[m_pos]); ++m_pos) {
      // The limit keeps the value within an int: at most 100,000,000 * 10 + 9 = 1,000,000,009.
      param = std::min(param, 100'000'000) * 10 + (m_source[m_pos] - L'0');  // enough for every real one
    }
    if (m_pos < m_source.size() && m_source[m_pos] == L' ') ++m_pos;
    return negative ? -param : param;
  }

  bool ReadBinary(int count) {
    // ReadParam has taken the blank behind the number, so m_pos is at the first byte. A count
    // beyond the end makes Read report a text that is cut off.
    if (count < 0 || std::size_t(count) > m_source.size() - m_pos) return false;
    if (Now().target == Picture) {
      for (const wchar_t c : m_source.substr(m_pos, count)) m_picture += char(c);
    }
    m_pos += count;
    return true;
  }

  void CloseGroup() {
    // Must come before the pop, as the text gathered so far takes its font from the group that is
    // closing.
    FlushText();
    const Group closed = std::move(m_groups.back());
    m_groups.pop_back();
    m_replaced = 0;
    m_isOptional = false;
    // Only the outermost group of a destination ends it, and only one that stands in the text adds to it.
    if (closed.target == Now().target || Now().target != Text) return;
    // From here on Now() is the group around the closed one, so that is where the field, the
    // picture or the numbering goes.
    if (closed.target == Instruction) AddField();
    if (closed.target == Picture && !closed.isHidden) AddPicture();
    // The style was set in the copy that has just gone, so it is carried over to the paragraph
    // around it.
    if (closed.target == Numbering) Now().paragraph.SetEnumerationStyle(closed.paragraph.GetEnumerationStyle());
  }

  // Characters

  void PutByte(wchar_t c) {  // of the font's code page; a wide text may also hold characters
    if (c < 128 || c > 255) return Put(c);
    // In the font table the font being described decides, as its name is written in its own code
    // page.
    const auto font = m_fonts.find(Now().target == Fonts ? m_fontNumber : GetFontNumber());
    const int codePage = font == m_fonts.end() ? 0 : font->second.codePage;
    // The byte 0xE4 is "д" in a font of charset 204 (page 1251), but "ä" where page 1252 holds.
    Put(GetCodePage(codePage ? codePage : m_codePage)[c]);
  }

  void Put(wchar_t c) {
    if (m_replaced > 0) {
      --m_replaced;
      return;
    }
    if (c < L' ' && c != L'\t' && c != L'\v') return;
    switch (Now().target) {
      case Text:
        if (!Now().isHidden) m_text += c;
        break;
      case Fonts: PutToFonts(c); break;
      case Colors:
        // A semicolon ends a colour, even one without any parts. With "{\colortbl;\red255;}"
        // number 0 is the default colour and number 1 is red, which \cf1 then finds.
        if (c == L';') m_colors.push_back(std::exchange(m_color, {}));
        break;
      case Instruction: PutToInstruction(c); break;
      case Number: PutToNumber(c); break;
      case Picture: PutToPicture(c); break;
      default: break;
    }
  }
  void PutToFonts(wchar_t c) {
    // A font's name counts only once its semicolon is read.
    if (c != L';') m_fontName += c;
    else m_fonts[m_fontNumber].name = Y_LStringW(std::exchange(m_fontName, {}));
  }
  void PutToNumber(wchar_t c) {  // "v" and "q" are bullets in a font of symbols
    const bool isBullet = YIsLetter(c) && FindSymbolFont(GetFont()) != std::end(s_symbolFonts);
    // BeginNumber has called Paragraph, so there is at least one paragraph and the index cannot
    // fall below 0.
    m_numbers[m_content.size() - 1] += isBullet ? L'\x2022' : c;
  }
  void PutToInstruction(wchar_t c) {
    if (m_instruction.empty() && c != L' ') {  // it looks as it begins
      // Noted now, because the group of the instruction is already gone when AddField runs.
      m_fieldFont = GetFont();
      m_isFieldHidden = Now().isHidden;
    }
    if (!m_instruction.empty() || c != L' ') m_instruction += c;
  }
  void PutToPicture(wchar_t c) {
    const int digit = HexDigit(c);
    if (digit < 0) return;
    // Two digits make a byte: "4a" gives 4 << 4 | 10 = 74. A half byte waits in m_halfByte, also
    // across line breaks, which are no digits.
    if (m_halfByte < 0) {
      m_halfByte = digit;
      return;
    }
    m_picture += char(m_halfByte << 4 | digit);
    m_halfByte = -1;
  }

  void Character(int c, int) { Put(wchar_t(c)); }
  void Unicode(int, int unit) {
    m_replaced = 0;
    const std::uint32_t code = std::uint16_t(unit);
    const bool isLow = (code & 0xFC00) == 0xDC00;
    // The upper half only waits for the lower one. 0xD83D and then 0xDE00 give (0x3D << 10 |
    // 0x200) + 0x10000 = 0x1F600. A lower half alone becomes U+FFFD.
    if ((code & 0xFC00) == 0xD800) m_highHalf = code;
    else if (!isLow) Put(wchar_t(code));
    else Put(m_highHalf ? wchar_t(((m_highHalf & 0x3FF) << 10 | (code & 0x3FF)) + 0x10000) : L'\xFFFD');
    if (isLow) m_highHalf = 0;
    // Set last, as Put would otherwise count the character itself as its own replacement.
    m_replaced = Now().replacements;
  }
  void Replacements(int, int count) { Now().replacements = std::clamp(count, 0, 100); }

  // What the text is made of

  Y_RTFParagraph& Paragraph() {
    if (m_content.empty()) m_content.emplace_back();
    // The format is renewed at each call, so the one that holds at the end of the paragraph counts
    // for all of it.
    m_content.back().format = Now().paragraph;
    return m_content.back();
  }

  int GetFontNumber() { return Now().font < 0 ? m_defaultFont : Now().font; }
  Y_FontInfo GetFont() {
    const Group& now = Now();
    Y_FontInfo font{.pointSize = now.pointSize, .color = {}, .effects = now.effects};
    const auto known = m_fonts.find(GetFontNumber());
    // A font or colour that the tables do not have leaves the default in place.
    if (known != m_fonts.end() && !known->second.name.IsEmpty()) font.name = known->second.name;
    if (now.color >= 0 && std::size_t(now.color) < m_colors.size()) font.color = m_colors[now.color];
    return font;
  }

  void FlushText() {  // the text so far gets its font
    if (m_text.empty()) return;
    const Y_FontInfo font = GetFont();
    std::vector<Y_RTFRun>& runs = Paragraph().runs;
    // Groups and words that change nothing visible would otherwise cut the text into many runs of
    // the same font.
    const bool goesOn = !runs.empty() && runs.back().IsText() && runs.back().font == font;
    if (goesOn) runs.back().text += m_text;
    else runs.push_back({.font = font, .text = Y_LStringW(m_text)});
    m_text.clear();
  }

  void EndParagraph(int, int) {
    if (Now().target != Text) return;
    FlushText();
    // Gives its format also to a paragraph without text, and makes sure that there is one to end.
    Paragraph();
    m_content.emplace_back();
  }
  // Numbers count on from line to line. Where one does not, as "b)", "1.2" or "2." behind a line without, all are text.
  void KeepNumbers() {
    constexpr int bullets = 1, numbers = 2;
    // Without any number as shown there is nothing to compare, and the styles stay as the lists
    // set them.
    if (m_numbers.empty()) return;
    bool countOn = true;
    for (std::size_t i = 0, count = 0; i < m_content.size(); ++i) {
      // A paragraph without an entry gets an empty one, which counts as a match below.
      const Y_LStringW number = YTrim(m_numbers[i]);
      const std::wstring_view shown = number;
      const bool isBullet =
          !shown.empty() && std::ranges::none_of(shown, [](wchar_t c) { return YIsDigit(c) || YIsLetter(c); });
      Y_ParagraphInfo& format = m_content[i].format;
      // A list may be declared as numbers and still show a sign such as "•"; what is shown
      // decides.
      if (isBullet && format.GetEnumerationStyle() == numbers) format.SetEnumerationStyle(bullets);
      // Any line that is not numbered starts the count again. So for "1.", a plain line and "2."
      // the count at the third line is 1, "1." is not "2.", and countOn becomes false for the
      // whole text.
      count = format.GetEnumerationStyle() == numbers ? count + 1 : 0;
      countOn &= !count || shown.empty() || shown == std::to_wstring(count) + L".";
    }
    for (std::size_t i = 0; !countOn && i < m_content.size(); ++i) {
      auto& [format, runs] = m_content[i];
      const Y_LStringW shown = YTrim(m_numbers[i]);
      if (format.GetEnumerationStyle() != numbers || shown.IsEmpty()) continue;
      format.SetEnumerationStyle(0);
      // The number takes the font of the line's first run, with a tab between it and the text.
      if (!runs.empty()) runs.insert(runs.begin(), {.font = runs.front().font, .text = shown + L"\t"});
    }
  }
  void BeginLine(int, int) {  // a text box has lines of its own, and so has a new page
    if (Now().target != Text) return;
    FlushText();
    // Breaks only behind a line that holds something, so that no empty line appears.
    if (!m_content.empty() && !m_content.back().runs.empty()) EndParagraph(0, 0);
  }
  void EndRow(int, int) {  // cells stand behind each other, with tabs between them
    if (Now().target != Text) return;
    FlushText();
    std::vector<Y_RTFRun>& runs = Paragraph().runs;
    // Each \cell leaves a tab behind it, so a row arrives as "a\tb\t" and the last tab has to go.
    // If it is a run of its own, the run goes too, as an empty one would be left.
    const std::wstring_view last = runs.empty() || !runs.back().IsText() ? L"" : std::wstring_view(runs.back().text);
    if (last == L"\t") runs.pop_back();
    else if (last.ends_with(L'\t')) runs.back().text = Y_LStringW(last.substr(0, last.size() - 1));
    EndParagraph(0, 0);
  }

  void AddField() {  // MERGEFIELD key, or SYMBOL 252 \f "Wingdings"; of other fields the result is read
    const std::wstring all = std::exchange(m_instruction, {});
    std::wstring_view instruction = all;
    // Evaluated from left to right, and each call takes its word off the instruction. For SYMBOL
    // the rest then begins with the switch that is checked below.
    const Y_LStringW kind(NextWord(instruction)), value(NextWord(instruction));
    Y_RTFRun run{.font = m_fieldFont, .text = value, .isMark = kind.CompareNoCase(L"MERGEFIELD") == 0};
    if (kind.CompareNoCase(L"SYMBOL") == 0) {
      std::int64_t number = 0;
      const bool isOfFont = value.ToInt64(number) && instruction.starts_with(L"\\f ");
      // 0xF0FC % 0xF000 = 0xFC = 252, and a plain 252 stays as it is.
      number %= 0xF000;  // some say 0xF0FC for 252
      run.text = isOfFont && number > L' ' && number <= 0xFF ? Y_LStringW(std::wstring(1, wchar_t(number))) : L"";
      NextWord(instruction);  // "\f"
      run.font.name = Y_LStringW(NextWord(instruction));
      run.font.name.Replace(L";", L"");  // no name has one
    } else if (!run.isMark) return;
    // Returning before hasField is set lets the field's result be read instead.
    if (run.text.IsEmpty() || run.font.name.IsEmpty()) return;
    if (!m_isFieldHidden) Paragraph().runs.push_back(std::move(run));
    // This is the group of the field itself. The result's group copies it when it opens, and
    // BeginResult then skips the result, so that the field does not appear twice. A hidden field
    // sets it as well, and neither form is shown.
    Now().hasField = true;
  }

  void AddPicture() {
    if (m_picture.empty()) return;
    Y_RTFPicture picture;
    if (m_isDrawing) {
      picture.drawing = std::move(m_picture);
      picture.drawingWords = m_drawingWords;
    } else {
      Y_Archive file;
      file.StoreBytes(m_picture.data(), int(m_picture.size()));
      // A picture that cannot be read is left out without an error, so that the rest of the text
      // still arrives.
      if (!picture.pixmap.LoadFromArchiveRaw(file, {}, NoError())) return;
      if (picture.pixmap.GetExtension() != L".jpg" && picture.pixmap.GetExtension() != L".png") return;
    }
    const auto shown = [this](int Y_Size::* side) {
      // Reckoned in 64 bits, as both factors may be near 1,000,000,000. 2880 twips at 50 percent
      // give 1440, which is one inch.
      const std::int64_t twips = std::int64_t(m_pictureSize.*side) * (m_pictureScale.*side) / 100;
      return int(std::clamp<std::int64_t>(twips, 0, 1'000'000'000));
    };
    picture.size = {shown(&Y_Size::width), shown(&Y_Size::height)};
    if (!picture.size.width || !picture.size.height) picture.size = picture.pixmap.GetSize();
    Paragraph().runs.emplace_back().picture = std::make_shared<Y_RTFPicture>(std::move(picture));
  }

  // Control words

  void Destination(int target, int) { Now().target = Target(target); }
  // Does nothing, but being a known destination keeps ReadWord from skipping the group behind \*,
  // so that its contents are read.
  void Enter(int, int) {}
  // These members are shared by all pictures, so what the last one left must go. A scale of 100
  // holds where the text names none.
  void BeginPicture(int, int) {
    Now().target = Picture;
    m_picture.clear();
    m_halfByte = -1;
    m_pictureSize = {};
    m_pictureScale = {100, 100};
    m_isDrawing = false;
    m_drawingWords.clear();
  }
  void Drawing(int word, int param) {
    static constexpr const char* s_kept[] = {"\\emfblip", "\\wmetafile", "\\dibitmap", "\\picw", "\\pich"};
    // The value is a place in s_kept. The first three name a format that is kept as it is; \picw
    // and \pich only give measures and may stand at a JPEG too.
    m_isDrawing |= word <= 2;
    m_drawingWords += s_kept[word] + (word > 0 ? std::to_string(param) : std::string());
  }
  void PictureWidth(int, int twips) { m_pictureSize.width = twips; }
  void PictureHeight(int, int twips) { m_pictureSize.height = twips; }
  void PictureScaleX(int, int percent) { m_pictureScale.width = percent; }
  void PictureScaleY(int, int percent) { m_pictureScale.height = percent; }
  // A field in the result of another has copied the outer group's flag and must start with its
  // own.
  void BeginField(int, int) { Now().hasField = false; }
  void BeginInstruction(int, int) {
    Now().target = Now().target == Instruction ? Skip : Instruction;  // a field within a field is no mark
    if (Now().target == Instruction) m_instruction.clear();
  }
  void BeginResult(int, int) {
    if (Now().hasField || Now().target != Text) Now().target = Skip;
  }

  void SetCodePage(int page, int param) { m_codePage = page ? page : IsCodePage(param) ? param : 1252; }
  void SetDefaultFont(int, int number) { m_defaultFont = number; }
  void SetCharset(int, int charset) {
    if (Now().target == Fonts) m_fonts[m_fontNumber].codePage = CodePageOfCharset(charset);
  }
  void SetFont(int, int number) {
    // In the font table \f says which font the next words and characters describe; elsewhere it
    // chooses the font of the text.
    if (Now().target == Fonts) {
      m_fontNumber = number;
      return;
    }
    FlushText();
    Now().font = number;
  }
  void SetPointSize(int, int halfPoints) {
    FlushText();
    // Half points are rounded up: \fs24 gives 12 points and \fs21 gives 22 / 2 = 11.
    Now().pointSize = std::clamp((halfPoints + 1) / 2, 1, 1638);  // the most that word processors offer
  }
  void SetColor(int, int number) {
    FlushText();
    Now().color = number;
  }
  void SetEffect(int effect, int on) {
    FlushText();
    Now().effects = on ? Now().effects | effect : Now().effects & ~effect;
  }
  // The word's own parameter is 1 when none is written, so it is ignored and 0 is passed on.
  void ClearEffect(int effect, int) { SetEffect(effect, 0); }
  void SetHidden(int, int on) {
    FlushText();
    Now().isHidden = on;
  }
  void Plain(int, int) {
    FlushText();
    // Only what belongs to the characters goes back to its default. Without the target, \plain
    // within a font table or a picture would turn the rest of it into text.
    Group plain;
    plain.target = Now().target;
    plain.hasField = Now().hasField;
    plain.replacements = Now().replacements;
    plain.paragraph = std::move(Now().paragraph);
    Now() = std::move(plain);
  }
  void Red(int, int value) { m_color.red = std::uint8_t(std::clamp(value, 0, 255)); }
  void Green(int, int value) { m_color.green = std::uint8_t(std::clamp(value, 0, 255)); }
  void Blue(int, int value) { m_color.blue = std::uint8_t(std::clamp(value, 0, 255)); }

  void NewFormat(int, int) { Now().paragraph = {}; }
  void SetAlignment(int alignment, int) { Now().paragraph.SetAlignment(alignment); }
  void AddTabStop(int, int twips) {
    Y_ParagraphTabStopInfoArray stops = Now().paragraph.GetTabStops();
    if (int(stops.size()) >= s_mostTabStops) return;
    // \tqr\tx5000 makes a stop aligned to the right; the alignment is used up here, so the next
    // \tx has 0 again.
    stops.push_back({twips, std::exchange(m_tabAlignment, 0)});
    Now().paragraph.SetTabStops(stops);
  }
  void AlignTabStop(int alignment, int) { m_tabAlignment = alignment; }  // the next one
  // The field is a template argument, so that each instance has the signature that the table of
  // words needs.
  template <int Y_ParagraphSpacing::* side>
  void SetSpacing(int, int twips) {
    Y_ParagraphSpacing spacing = Now().paragraph.GetSpacing();
    spacing.*side = twips;
    Now().paragraph.SetSpacing(spacing);
  }
  void BeginNumber(int, int) {  // as it is shown; a line that has begun has its own
    const bool isNext = Now().target == Text && m_text.empty() && (m_content.empty() || m_content.back().runs.empty());
    // A number that comes too late is skipped, as it would otherwise stand in the middle of the
    // text.
    Now().target = isNext ? Number : Skip;
    if (!isNext) return;
    Paragraph();
    m_numbers[m_content.size() - 1].clear();  // some say it twice, for older and for newer readers
  }
  void SetEnumeration(int style, int) {
    if (Now().target == Numbering) Now().paragraph.SetEnumerationStyle(style);
  }

  // Newer lists: a table of lists by id, a second one that numbers them, and the number at each paragraph.
  void ListLevel(int, int kind) {
    // The first level counts for all.
    if (Now().target == Lists && m_listStyle < 0)
      m_listStyle = kind == 255 ? 0 : kind == 23 ? 1 : 2;  // none, bullets, numbers
  }
  void ListId(int, int id) {
    // The id follows the levels of its list, so the style is complete here; -1 makes ready for the
    // next list.
    if (Now().target == Lists) m_listStyles[id] = std::exchange(m_listStyle, -1);
    m_listId = id;
  }
  void ListNumber(int, int number) {
    // With \levelnfc23 and \listid7 in the first table, list 7 has style 1. \listid7\ls2 in the
    // second gives number 2 that style, and \ls2 at a paragraph then finds bullets.
    if (Now().target == ListOverrides) m_numberedLists[number] = m_listStyles[m_listId];
    if (Now().target != Text) return;
    const auto list = m_numberedLists.find(number);
    // An unknown number, or a list whose levels named no kind, gives 0, which is no enumeration.
    Now().paragraph.SetEnumerationStyle(list == m_numberedLists.end() ? 0 : std::max(0, list->second));
  }

  // Only a view, so the source must outlive the reader.
  const std::wstring_view m_source;
  std::size_t m_pos = 0;
  std::vector<Group> m_groups{Group()};  // the first one stands outside the text
  Y_RTFContent m_content;

  std::wstring m_text;           // not yet in the content
  int m_replaced = 0;            // characters still to be left out
  std::uint32_t m_highHalf = 0;  // of a character in two halves
  bool m_isOptional = false;     // behind \*

  std::map<int, Font> m_fonts;
  int m_defaultFont = -1;
  int m_codePage = 1252;
  int m_fontNumber = 0;  // the one being described
  std::wstring m_fontName;
  std::vector<Y_ColorValue> m_colors;
  Y_ColorValue m_color;

  std::wstring m_instruction;
  Y_FontInfo m_fieldFont;
  bool m_isFieldHidden = false;

  int m_tabAlignment = 0;
  std::map<std::size_t, std::wstring> m_numbers;  // as they are shown, by paragraph

  std::string m_picture;
  int m_halfByte = -1;
  Y_Size m_pictureSize, m_pictureScale;
  bool m_isDrawing = false;  // neither JPEG nor PNG
  std::string m_drawingWords;

  int m_listStyle = -1;  // of the list being described; -1: not said yet
  int m_listId = 0;
  std::map<int, int> m_listStyles, m_numberedLists;
};

// Names stand without the backslash, and case counts. Behind the function come its fixed value, 0
// if left out, and whether the word is obeyed behind \*. Destinations such as \info have to be
// listed with Skip: an unknown word without \* is merely ignored, and the group's text would land
// in the content.
const std::unordered_map<std::wstring_view, Reader::Word> Reader::s_words = {
    {L"par", {&Reader::EndParagraph}},
    {L"sect", {&Reader::EndParagraph}},
    {L"page", {&Reader::BeginLine}},
    {L"column", {&Reader::BeginLine}},
    {L"row", {&Reader::EndRow}},
    {L"nestrow", {&Reader::EndRow}},
    {L"cell", {&Reader::Character, L'\t'}},
    {L"nestcell", {&Reader::Character, L'\t'}},
    {L"tab", {&Reader::Character, L'\t'}},
    {L"line", {&Reader::Character, L'\v'}},
    {L"bullet", {&Reader::Character, 0x2022}},
    {L"endash", {&Reader::Character, 0x2013}},
    {L"emdash", {&Reader::Character, 0x2014}},
    {L"enspace", {&Reader::Character, 0x2002}},
    {L"emspace", {&Reader::Character, 0x2003}},
    {L"lquote", {&Reader::Character, 0x2018}},
    {L"rquote", {&Reader::Character, 0x2019}},
    {L"ldblquote", {&Reader::Character, 0x201C}},
    {L"rdblquote", {&Reader::Character, 0x201D}},
    {L"u", {&Reader::Unicode}},
    {L"uc", {&Reader::Replacements}},
    {L"ansicpg", {&Reader::SetCodePage}},
    {L"mac", {&Reader::SetCodePage, s_macintosh}},
    {L"pc", {&Reader::SetCodePage, 437}},
    {L"pca", {&Reader::SetCodePage, 850}},

    {L"deff", {&Reader::SetDefaultFont}},
    {L"fcharset", {&Reader::SetCharset}},
    {L"f", {&Reader::SetFont}},
    {L"fs", {&Reader::SetPointSize}},
    {L"cf", {&Reader::SetColor}},
    {L"b", {&Reader::SetEffect, Y_FontInfo::Bold}},
    {L"i", {&Reader::SetEffect, Y_FontInfo::Italic}},
    {L"strike", {&Reader::SetEffect, Y_FontInfo::StrikeThrough}},
    {L"sub", {&Reader::SetEffect, Y_FontInfo::Subscript}},
    {L"super", {&Reader::SetEffect, Y_FontInfo::Superscript}},
    {L"nosupersub", {&Reader::ClearEffect, Y_FontInfo::Subscript | Y_FontInfo::Superscript}},
    {L"ul", {&Reader::SetEffect, Y_FontInfo::Underline}},
    {L"uldb", {&Reader::SetEffect, Y_FontInfo::Underline}},
    {L"uld", {&Reader::SetEffect, Y_FontInfo::Underline}},
    {L"ulw", {&Reader::SetEffect, Y_FontInfo::Underline}},
    {L"ulnone", {&Reader::ClearEffect, Y_FontInfo::Underline}},
    {L"v", {&Reader::SetHidden}},
    {L"deleted", {&Reader::SetHidden}},  // while changes were tracked
    {L"plain", {&Reader::Plain}},
    {L"red", {&Reader::Red}},
    {L"green", {&Reader::Green}},
    {L"blue", {&Reader::Blue}},

    {L"pard", {&Reader::NewFormat}},
    {L"li", {&Reader::SetSpacing<&Y_ParagraphSpacing::left>}},
    {L"ri", {&Reader::SetSpacing<&Y_ParagraphSpacing::right>}},
    {L"fi", {&Reader::SetSpacing<&Y_ParagraphSpacing::firstLine>}},
    {L"sb", {&Reader::SetSpacing<&Y_ParagraphSpacing::before>}},
    {L"sa", {&Reader::SetSpacing<&Y_ParagraphSpacing::behind>}},
    {L"sl", {&Reader::SetSpacing<&Y_ParagraphSpacing::lineHeight>}},
    {L"slmult", {&Reader::SetSpacing<&Y_ParagraphSpacing::isMultiple>}},
    {L"tx", {&Reader::AddTabStop}},
    {L"tqr", {&Reader::AlignTabStop, 1}},
    {L"tqc", {&Reader::AlignTabStop, 2}},
    {L"tqdec", {&Reader::AlignTabStop, 3}},
    {L"ql", {&Reader::SetAlignment, 0}},
    {L"qr", {&Reader::SetAlignment, 1}},
    {L"qc", {&Reader::SetAlignment, 2}},
    {L"qj", {&Reader::SetAlignment, 3}},
    {L"pnlvlblt", {&Reader::SetEnumeration, 1}},
    {L"pnlvlbody", {&Reader::SetEnumeration, 2}},
    {L"levelnfc", {&Reader::ListLevel}},
    {L"listid", {&Reader::ListId}},
    {L"ls", {&Reader::ListNumber}},

    {L"fonttbl", {&Reader::Destination, Fonts}},
    {L"colortbl", {&Reader::Destination, Colors}},
    {L"pn", {&Reader::Destination, Numbering, true}},
    {L"listtable", {&Reader::Destination, Lists, true}},
    {L"listoverridetable", {&Reader::Destination, ListOverrides, true}},
    {L"field", {&Reader::BeginField}},
    {L"fldinst", {&Reader::BeginInstruction, 0, true}},
    {L"fldrslt", {&Reader::BeginResult}},
    {L"shppict", {&Reader::Enter, 0, true}},
    {L"shpinst", {&Reader::Enter, 0, true}},  // the text of a text box stands among its properties
    {L"sp", {&Reader::Destination, Skip}},
    {L"shptxt", {&Reader::BeginLine}},
    {L"pict", {&Reader::BeginPicture}},
    {L"emfblip", {&Reader::Drawing, 0}},
    {L"wmetafile", {&Reader::Drawing, 1}},
    {L"dibitmap", {&Reader::Drawing, 2}},
    {L"picw", {&Reader::Drawing, 3}},
    {L"pich", {&Reader::Drawing, 4}},
    {L"picwgoal", {&Reader::PictureWidth}},
    {L"pichgoal", {&Reader::PictureHeight}},
    {L"picscalex", {&Reader::PictureScaleX}},
    {L"picscaley", {&Reader::PictureScaleY}},
    {L"nonshppict", {&Reader::Destination, Skip}},
    {L"pntext", {&Reader::BeginNumber}},
    {L"listtext", {&Reader::BeginNumber}},
    {L"stylesheet", {&Reader::Destination, Skip}},
    {L"info", {&Reader::Destination, Skip}},
    {L"footnote", {&Reader::Destination, Skip}},
    {L"header", {&Reader::Destination, Skip}},
    {L"headerl", {&Reader::Destination, Skip}},
    {L"headerr", {&Reader::Destination, Skip}},
    {L"headerf", {&Reader::Destination, Skip}},
    {L"footer", {&Reader::Destination, Skip}},
    {L"footerl", {&Reader::Destination, Skip}},
    {L"footerr", {&Reader::Destination, Skip}},
    {L"footerf", {&Reader::Destination, Skip}},
};
}  // namespace

bool YReadRTF(std::wstring_view source, Y_RTFContent& content, Y_Error& error) {
  // A new reader for each text, as Read does not reset the members.
  const Y_LStringW failure = Reader(source).Read(content);
  if (!failure.IsEmpty()) error.AddTailErrKey(failure);
  return failure.IsEmpty();
}
