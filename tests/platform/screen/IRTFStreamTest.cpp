/*
 * Tests how IRTFStream joins pieces, reads and writes RTF, fills its text marks and refuses
 * damaged or oversized input. Join builds a text the way callers do, and Describe turns a stream
 * into a short line by writing it as RTF and reading that again, so most expectations cover writer
 * and reader at once. The table s_read is used twice, for exact results and as samples that get
 * damaged. In expected texts | stands between paragraphs.
 */
#include "platform/screen/IRTFStream.h"

#include "platform/screen/YRTFPicture.h"
#include "support/Mutations.h"

// The fuzz target has a fixed entry name. Renamed, it becomes an ordinary function of this program
// that SurvivesDamage can call.
#define LLVMFuzzerTestOneInput FuzzRtf
#include "fuzz/Rtf.cpp"
#undef LLVMFuzzerTestOneInput

namespace {
// A text put together as the readers of tenders do it: every piece is finished before it joins.
struct Part {
  // 1 goes on in the current line and 2 makes paragraphs of its own, as InLine and Own set it.
  int kind;  // of the insertion; 0: typed in
  IRTFStream text;
};
// Adds the pieces in order and at the end takes away the paragraph end that an Own piece leaves
// behind it.
IRTFStream Join(const std::vector<Part>& parts) {
  IRTFStream whole;
  for (const Part& part : parts) {
    // A typed piece hands over its characters only, so a format it had would be lost; the other
    // kinds bring theirs along.
    if (part.kind) EXPECT_TRUE(whole.InsertRTFStream(Error(), part.text, part.kind));
    else whole.InsertText(part.text.GetText(L"\n"));
  }
  whole.RemoveLastParagraph();
  return whole;
}
IRTFStream Plain(const Y_LStringW& text) {
  IRTFStream stream;
  stream.SetText(text);
  return stream;
}
Part Typed(const Y_LStringW& text) { return {0, Plain(text)}; }
Part InLine(const IRTFStream& text) { return {1, text}; }
Part InLine(const Y_LStringW& text) { return InLine(Plain(text)); }
Part Own(const IRTFStream& text) { return {2, text}; }
Part Own(const Y_LStringW& text) { return Own(Plain(text)); }
const Part s_break = Typed(L"\n");

TEST(IRTFStream, JoinsPieces) {
  // The cells of a row are separated by typed tabs, so the whole row is one paragraph.
  const IRTFStream row = Join({Typed(L"\t"), InLine(L"a"), Typed(L"\t"), InLine(L"b")});
  // A piece of its own closes its paragraph, so one break behind it adds no empty line: Own,
  // break, Own gives "a|b", and only a second break gives "a||b". Behind an InLine piece the first
  // break already starts the new line.
  const struct {
    const char* what;
    IRTFStream text;
    Y_LStringW lines;
  } s_cases[] = {
      {"spans of a paragraph", Join({InLine(L"a"), InLine(L"b")}), L"ab"},
      {"line break in a paragraph", Join({InLine(L"a"), s_break, InLine(L"b")}), L"a|b"},
      {"paragraphs", Join({Own(L"a"), s_break, Own(L"b")}), L"a|b"},
      {"empty line between paragraphs", Join({Own(L"a"), s_break, s_break, Own(L"b")}), L"a||b"},
      {"paragraph, list, paragraph", Join({Own(L"a"), Own(L"1"), Own(L"2"), s_break, Own(L"b")}), L"a|1|2|b"},
      {"list item of two paragraphs", Join({Own(Join({Own(L"1"), s_break, Own(L"2")})), Own(L"3")}), L"1|2|3"},
      {"table", Join({Own(L"a"), Own(row), Own(row)}), L"a|\ta\tb|\ta\tb"},
      {"lead and trailing lines", Join({Typed(L"***\n"), Own(L"short"), Own(L"long"), Typed(L"end\n")}),
       L"***|short|long|end"},
      {"label and two descriptions", Join({Own(L"label\n"), s_break, Own(L"1"), s_break, Own(L"2")}), L"label|1|2"},
      {"main text, sub-descriptions", Join({Own(L"main"), s_break, s_break, Own(L"1"), s_break, Own(L"2")}),
       L"main||1|2"},
      {"text typed behind a piece", Join({Own(L"a"), Typed(L"b"), InLine(L"c")}), L"a|bc"},
      {"a piece that is empty", Join({Own(L"a"), Own(L""), InLine(L""), Own(L"b")}), L"a|b"},
  };
  for (const auto& [what, text, lines] : s_cases) EXPECT_EQ(text.GetText(L"|"), lines) << what;

  // CR LF counts as one paragraph end, and CR, form feed and LF alone as one each. That makes four
  // ends, hence four bars.
  IRTFStream text = Plain(L"a\r\nb\rc\f\n");
  EXPECT_EQ(text.GetText(L"|"), L"a|b|c||");
  EXPECT_TRUE(text.EndsWithParagraph());
  // One call takes both ends behind c, which the insertion below shows: c is followed by a with a
  // single bar.
  text.RemoveLastParagraph();
  EXPECT_FALSE(text.EndsWithParagraph());
  // Source and target are the same object, so the insertion must not read from paragraphs that it
  // is just changing.
  EXPECT_TRUE(text.InsertRTFStream(Error(), text, 2));  // itself
  // The inserted text leaves its last paragraph closed, though GetText shows no empty line for it.
  EXPECT_TRUE(text.EndsWithParagraph());
  EXPECT_EQ(text.GetText(L"|"), L"a|b|c|a|b|c");
}

// One line a paragraph: alignment < > = #, • or 1. for lists, tab stops, then the pieces; <...> is a font that is not
// the default one.
std::string Describe(const IRTFStream& text) {
  // Does not look into the stream itself but writes it as RTF and parses that. What the writer
  // drops is therefore missing in the description, even if the stream held it.
  Y_LStringW source;
  Y_RTFContent content;
  EXPECT_TRUE(text.GetRTFString(Error(), source) && YReadRTF(source, content, Error())) << source.ToUtf8();
  std::string all;
  for (const Y_RTFParagraph& paragraph : content) {
    // Alignment and list style are used as indexes, so the parser has to deliver 0 to 3 and 0 to
    // 2.
    static constexpr const char *s_alignments[] = {"", ">", "=", "#"}, *s_styles[] = {"", "• ", "1. "};
    if (&paragraph != &content.front()) all += '|';
    all += s_alignments[paragraph.format.GetAlignment()];
    all += s_styles[paragraph.format.GetEnumerationStyle()];
    for (const auto& stop : paragraph.format.GetTabStops()) all += std::to_string(stop.position) + "_";
    // Starts anew in each paragraph with the default font. A paragraph in another font therefore
    // names it again, and one in the default font begins without <>.
    Y_FontInfo font;
    for (const Y_RTFRun& run : paragraph.runs) {
      // The exchange stores the new font and returns the former one, so a font is described only
      // where it changes. Going back to the default gives an empty <>.
      if (run.font != std::exchange(font, run.font)) {
        all += '<';
        if (font.name != L"Arial") all += font.name.ToUtf8();
        if (font.pointSize != 10) all += std::to_string(font.pointSize);
        // The effects are bits and can be combined: 1 and 4 together give "ib".
        for (const auto& [effect, letter] : {std::pair(1, 'i'), {2, 's'}, {4, 'b'}, {16, 'v'}, {32, '^'}, {256, 'u'}}) {
          if (font.effects & effect) all += letter;
        }
        // Only the red part is told, which is enough for the colours used in these cases.
        if (font.color != Y_ColorValue()) all += "#" + std::to_string(font.color.red);
        all += '>';
      }
      if (run.picture) {
        // The size is in twentieths of a point. The picture of 3 x 2 pixels without a stated size
        // gives 45x30, at 15 for a pixel, and a goal of 600x400 scaled to 50 percent gives
        // 300x200. Metafiles have an empty extension, so just their size shows.
        all += "[" + run.picture->pixmap.GetExtension().ToUtf8() + std::to_string(run.picture->size.width) + "x" +
               std::to_string(run.picture->size.height) + "]";
      }
      all += run.isMark ? "{" + run.text.ToUtf8() + "}" : run.text.ToUtf8();
    }
  }
  return all;
}

TEST(IRTFStream, KeepsInnerFormats) {
  // Takes the stream by value and returns the changed copy, so calls can be nested and the text
  // that was passed in stays as it is.
  const auto font = [](IRTFStream text, int effects) {
    text.SetFont({.color = {}, .effects = effects});
    return text;
  };
  // Alignment 0, style 0 and an empty list of stops leave room for what an outer format sets
  // later.
  const auto format = [](IRTFStream text, int alignment, int enumeration, Y_ParagraphTabStopInfoArray stops = {}) {
    Y_ParagraphInfo info;
    info.SetAlignment(alignment);
    info.SetEnumerationStyle(enumeration);
    info.SetTabStops(stops);
    text.SetParagraphFormat(info);
    return text;
  };
  // The paragraph gets its alignment from its first piece; b brings none.
  const IRTFStream paragraph = Join({InLine(format(font(Plain(L"a"), Y_FontInfo::Italic), 2, 0)), InLine(L"b")});
  const IRTFStream list = Join({Own(format(paragraph, 0, 1)), Own(format(Plain(L"c"), 0, 1))});
  const IRTFStream row = format(Plain(L"\td"), 0, 0, {{1417}});
  const IRTFStream all = font(format(Join({Own(list), Own(row), Own(L"e")}), 1, 2, {{99}}), Y_FontInfo::Bold);
  // Outer formats fill only what the inner ones left open. The first paragraph keeps = and its
  // bullet and takes the stop 99; a stays italic, and b, which had no font, becomes bold. The row
  // had neither alignment nor list style, so it takes > and 1., but keeps its stop at 1417. The
  // last paragraph had nothing and takes it all.
  EXPECT_EQ(Describe(all), "=• 99_<i>a<b>b|>• 99_<b>c|>1. 1417_<b>\td|>1. 99_<b>e");
  // An alignment below 0 ends up as the default one.
  EXPECT_EQ(Describe(format(Plain(L"a"), -1, 1)), "• a");
}

const std::string s_png =  // 3 x 2 pixels, by hand: no colours, one bit each
    "89504e470d0a1a0a0000000d4948445200000003000000020100000000c5fa87f1";
const struct {
  std::string source, text;
} s_read[] = {
    {R"({\rtf1})", ""},
    {R"({\rtf1\ansi Gr\'fc\'dfe \u8364? \u-10179?\u-8704? \\\{\}\~x\emdash\tab y\par})", "Grüße € 😀 \\{}\u00A0x—\ty"},
    {R"({\rtf1 a\par\par b\line c\par\par})", "a||b\vc|"},
    {R"({\rtf1 a\page b\par\page c})", "a|b|c"},
    {R"({\rtf1\uc2\u8364 EUR {\uc0\u8364 }x})", "€R €x"},
    {R"({\rtf1{\fonttbl{\f0 Arial;}{\f1\fcharset204 Times{\*\falt Roman};}}\f1\'c4\f0\'c4})", "<Times>Д<>Ä"},
    {R"({\rtf1\ansicpg1252\deff1{\fonttbl{\f0 Arial;}{\f1\fcharset238 Times;}}\'e8\f0\'e8\plain\'e8})",
     "<Times>č<>è<Times>č"},
    {R"({\rtf1\mac\ansicpg10000 T\'9fr})", "Tür"},
    {R"({\rtf1\ansi\ansicpg437 T\'81r})", "Tür"},
    {R"({\rtf1{\colortbl ;\red255\green0\blue0;}a{\b\i b\b0 c}\cf1\fs30 d\plain\ul e\ulnone\super f\nosupersub g})",
     "a<ib>b<i>c<15#255>d<u>e<^>f<>g"},
    {R"({\rtf1\pard\qc\tx1417\tx2835\tab a\par\qj b\par\pard c})", "=1417_2835_\ta|#1417_2835_b|c"},
    // Lists, older and newer
    {R"({\rtf1\pard{\pntext\'b7\tab}{\*\pn\pnlvlblt{\pntxtb\'b7}}a\par{\pntext\'b7\tab}b\par\pard c})", "• a|• b|c"},
    {R"({\rtf1{\*\pn\pnlvlbody}{\pntext 1.\tab}a\par{\pntext 2.\tab}b\par{\pntext a)\tab}c\par{\pntext\'b7}d\par\pard e\par)"
     R"({\*\pn\pnlvlbody}{\pntext 3.\tab}f\par{\pntext 1. }{\b g}})",
     "1.\ta|2.\tb|a)\tc|• d|e|3.\tf|<b>1.\tg"},
    {R"({\rtf1{\fonttbl{\f1 Arial;}{\f2\fcharset2 Wingdings;}}{\*\pn\pnlvlbody}{\pntext 1.\tab}{\listtext 1.\tab}a\par)"
     R"({\pntext b)\tab}{\listtext b)\tab}b\par{\listtext\f2 v\tab}c})",
     "1.\ta|b)\tb|• c"},
    {R"({\rtf1{\*\pn\pnlvlbody}{\pntext 1.\tab}a\par{\pntext 2.\tab}b\par\pard c})", "1. a|1. b|c"},
    {R"({\rtf1{\*\listtable{\list{\listlevel\levelnfc0{\leveltext\'02\'00.;}}{\listlevel\levelnfc23}\listid7}})"
     R"({\*\listoverridetable{\listoverride\listid7\ls1}}{\listtext 1.\tab}\ls1 a\par\pard b})",
     "1. a|b"},
    // What is not shown, or not known
    {R"({\rtf1{\info{\title x}}{\*\generator y;}{\stylesheet z;}{\header h}a{\v b}{\deleted b}\unknown7 c{\*\bkmkstart d}})",
     "ac"},
    {R"({\rtf1\trowd a\cell b\cell\row c\cell\row d})", "a\tb|c|d"},
    {R"({\rtf1\trowd{a\cell}{\b b\cell}\pard{\trowd\row}{\cell}{\trowd\row}c})", "a\t<b>b||c"},
    {"{\\rtf1 a\\bin3 }}}b}", "ab"},
    {R"({\rtf1 a{\shp{\*\shpinst\shpleft1{\sp{\sn x}{\sv 2}}{\shptxt b\par}}{\shprslt{\*\do{\dptxbxtext b}}}}c})",
     "a|b|c"},
    // Fields
    {R"({\rtf1 a{\field{\*\fldinst MERGEFIELD NP_GP\\KUNDEN_UMST_ID}{\fldrslt}}b})", "a{NP_GP\\KUNDEN_UMST_ID}b"},
    {R"({\rtf1{\field{\*\fldinst {\b  MERGEFIELD "A B" \\* MERGEFORMAT }}{\fldrslt{\b <A B>}}}})", "<b>{A B}"},
    {R"({\rtf1 a{\v{\field{\*\fldinst MERGEFIELD EK}{\fldrslt 9}}{\pict\pngblip )" + s_png + "}}b}", "ab"},
    {R"({\rtf1{\field{\*\fldinst SYMBOL 252 \\f "Wingdings" \\s 10}{\fldrslt\f9}} Montage})", "✓ Montage"},
    {R"({\rtf1{\fonttbl{\f0 Arial;}{\f1\fcharset2 Symbol;}}Uw {\f1\'a3 1,3} {\f1 \u-3917 ?}32 {\f1 l?}})",
     "Uw ≤ 1,3 ≥32 <Symbol>l?"},
    {R"({\rtf1{\field{\*\fldinst SYMBOL}{\fldrslt a}}{\field{\*\fldinst SYMBOL 61692 \\s 9 \\f x}{\fldrslt b}}})",
     "ab"},
    {R"({\rtf1{\field{\*\fldinst HYPERLINK "http://x"}{\fldrslt x}}{\field{\*\fldinst PAGE}{\fldrslt 3}}})", "x3"},
    // Pictures
    {R"({\rtf1{\*\shppict{\pict{\*\picprop x}\pngblip\picwgoal600\pichgoal400\picscalex50\picscaley50 )" + s_png +
         R"(}}{\nonshppict{\pict\wmetafile8 00}}a})",
     "[.png300x200]a"},
    {R"({\rtf1{\pict\pngblip )" + s_png + "}{\\pict\\macpict 0102}}", "[.png45x30]"},
    {R"({\rtf1{\object\objemb{\*\objdata 01}{\result{\pict\wmetafile8\picw264\pich132\picwgoal150\pichgoal75 0100}}}})",
     "[150x75]"},
};

TEST(IRTFStream, ReadsAndWritesRTF) {
  for (const auto& [source, expected] : s_read) {
    IRTFStream text;
    Y_Error error;
    EXPECT_TRUE(text.SetRTFString(error, Y_LStringW::FromUtf8(source))) << source;
    // The text has gone through the reader twice by now, once from the source and once from what
    // was written, so the expected line must hold for both.
    EXPECT_EQ(Describe(text), expected) << source;
  }
}

TEST(IRTFStream, ACheckMarkStaysOne) {
  IRTFStream text;
  Y_LStringW source;
  // 252 is a check mark in Wingdings and ü in Arial, and the code page of the document would make
  // a third character of it. The font in force has to decide.
  ASSERT_TRUE(text.SetRTFString(
      Error(), LR"({\rtf1\ansicpg1251{\fonttbl{\f0 Arial;}{\f1\fcharset2 Wingdings;}}\f1\'fc\'8c\f0 \u252?})"));
  ASSERT_TRUE(text.GetRTFString(Error(), source));
  const std::string written = source.ToUtf8();
  EXPECT_NE(written.find(R"(\fcharset2 Wingdings;)"), written.npos) << written;
  // Characters of a symbol font go out as bytes under that font, while ü goes out as a Unicode
  // number. Mixed up, the mark would turn into a letter at the next reading.
  EXPECT_NE(written.find(R"(\cf0 \'fc\'8c)"), written.npos) << written;
  EXPECT_NE(written.find(R"(\cf0 \u252?)"), written.npos) << written;
}

TEST(IRTFStream, KeepsWhatOnlyAWordProcessorShows) {
  // Each piece must come back character by character, so the order of the control words and the
  // line break before the picture data are those of the writer. Another order would mean the same
  // in RTF but fail here.
  const Y_LStringW pieces[] = {L"{\\pict\\wmetafile8\\picw264\\pich132\\picwgoal150\\pichgoal75\n0100ff}",
                               L"{\\pict\\emfblip\\picw264\\pich132\n0100ff}",
                               L"\\pard\\tx567\\tqr\\tx5000\\fi-283\\li567\\ri100\\sb60\\sa120\\sl276\\slmult1 "};
  for (const Y_LStringW& piece : pieces) {
    IRTFStream text;
    Y_LStringW written;
    ASSERT_TRUE(text.SetRTFString(Error(), L"{\\rtf1 " + piece + L"a}") && text.GetRTFString(Error(), written));
    EXPECT_NE(written.ToUtf8().find(piece.ToUtf8()), std::string::npos) << written.ToUtf8();
  }
}

TEST(IRTFStream, RefusesWhatIsNoRTF) {
  // With the outer brace this opens 100 groups, the most that is accepted. The second case puts
  // one more inside and is refused.
  std::string deep = "{\\rtf1";
  for (int i = 0; i < 99; ++i) deep += '{';
  const std::string end(99, '}');
  // An empty key marks a source that has to be read. Cut are an open group, half a hexadecimal
  // character and a \bin that announces more bytes than follow.
  const struct {
    std::string source;
    Y_LStringW key;
  } s_cases[] = {
      {deep + "a" + end + "}", L""},
      {deep + "{a}" + end + "}", L"YSCREEN_ERR_RTF_DEPTH"},
      {"", L"YSCREEN_ERR_RTF_NONE"},
      {"Text", L"YSCREEN_ERR_RTF_NONE"},
      {"{\\rtf1 a{\\b b}", L"YSCREEN_ERR_RTF_CUT"},
      {"{\\rtf1 a\\'f", L"YSCREEN_ERR_RTF_CUT"},
      {"{\\rtf1 a\\bin2000000000 b}", L"YSCREEN_ERR_RTF_CUT"},
  };
  for (const auto& [source, key] : s_cases) {
    IRTFStream text = Plain(L"old");
    Y_Error error;
    EXPECT_EQ(text.SetRTFString(error, Y_LStringW::FromUtf8(source)), key.IsEmpty()) << source;
    // A refused source leaves the stream empty; the old text does not survive it.
    EXPECT_EQ(text.GetText(L"|"), key.IsEmpty() ? L"a" : L"") << source;
    EXPECT_EQ(error.IsEmpty() ? Y_LStringW() : error.ErrorItemListe()[0].GetKey(), key) << source;
  }
}

// There is no expectation on the result: the test passes if the reader comes through each damaged
// sample without crashing.
TEST(IRTFStream, SurvivesDamage) {
  std::vector<std::string> samples;
  for (const auto& [source, text] : s_read) samples.push_back(source);
  ForEachMutation(samples, 300, [](const std::string& source) {
    FuzzRtf(reinterpret_cast<const std::uint8_t*>(source.data()), source.size());
  });
}

TEST(IRTFStream, StopsAtItsLargestSize) {
  IRTFStream text = Plain(Y_LStringW(std::wstring(1'000'000, L'x')));
  // Each round doubles the text by inserting it into itself: 1, 2, 4, up to 32 million characters.
  // The next insertion reaches the limit exactly, and a single x more is refused.
  for (int i = 0; i < 5; ++i) ASSERT_TRUE(text.InsertRTFStream(Error(), text, 2));
  Y_Error error;
  EXPECT_TRUE(text.InsertRTFStream(error, text, 2));  // 64 million characters
  EXPECT_FALSE(text.InsertRTFStream(error, Plain(L"x"), 2));
  EXPECT_EQ(error.ErrorItemListe().at(0).GetKey(), L"YSCREEN_ERR_RTF_LENGTH");
}

TEST(IRTFStream, FillsTextMarks) {
  // Builds a merge field with an empty result, as a form holds it before it is filled.
  const auto mark = [](const std::string& key) { return "{\\field{\\*\\fldinst MERGEFIELD " + key + "}{\\fldrslt}}"; };
  const std::string source = "{\\rtf1\\qr " + mark("A") + " {\\b " + mark("B") + mark("C") + "}" + mark("D") + "}";
  IRTFStream text;
  ASSERT_TRUE(text.SetRTFString(Error(), Y_LStringW::FromUtf8(source)));
  // From here on the text has A twice, in front and at the end, outside the bold part.
  text.RenameField(L"D", L"A");
  Y_String_Set keys;
  text.EnumFields(keys);
  // Each key is listed once, however many marks carry it.
  EXPECT_EQ(keys, Y_String_Set(std::vector<Y_LStringW>{L"A", L"B", L"C"}));

  Y_LStringW asked;
  // The answer decides: true puts the value in place of the mark, even an empty one as for C, and
  // false leaves the mark for a later filling.
  text.FillFields([&](const Y_LStringW& key, IRTFStream& value) {
    asked += key;
    if (key == L"B") value.SetText(L"1\n2");
    return key == L"B" || key == L"C";  // C becomes empty, A stays
  });
  // The function is asked once for each mark in the order of the text, so A comes twice.
  EXPECT_EQ(asked, L"ABCA");
  // The value has no format of its own and takes the bold font of its mark. Its second line
  // becomes a new paragraph, which keeps the alignment to the right.
  EXPECT_EQ(Describe(text), ">{A} <b>1|><b>2<>{A}");

  Y_Archive archive;
  Y_Error error;
  IRTFStream loaded;
  EXPECT_TRUE(text.StoreToArchive(archive, error) && loaded.LoadFromArchive(archive, error));
  EXPECT_EQ(Describe(loaded), Describe(text));

  // Changes text itself, so marks that are filled are gone and the next use needs a fresh source.
  // RTF that cannot be read makes the function answer false, and the mark stays.
  const auto fillWith = [&](const Y_LStringW& rtf) {
    text.FillFields([&](const Y_LStringW&, IRTFStream& value) { return value.SetRTFString(Error(), rtf); });
    return Describe(text);
  };
  // The second list began within a line.
  EXPECT_EQ(fillWith(L"{\\rtf1{\\*\\pn\\pnlvlblt}x\\par y}"), ">• x|>• y <b>1|><b>2<>x|>• y");
  ASSERT_TRUE(text.SetRTFString(Error(), Y_LStringW::FromUtf8("{\\rtf1 " + mark("A") + "}")));
  EXPECT_EQ(fillWith(L"{\\rtf1{\\*\\pn\\pnlvlblt}\\par}"), "");  // no bullet for a text that was deleted
  // The first mark shares its line with a tab and a price, the second stands alone. The value
  // wants to be centred with a stop at 99: the first line keeps its own stop at 500, the second
  // takes the format of the value.
  const std::string row = "{\\rtf1\\tx500 " + mark("A") + "\\tab 9\\par\\pard " + mark("A") + "}";
  ASSERT_TRUE(text.SetRTFString(Error(), Y_LStringW::FromUtf8(row)));
  EXPECT_EQ(fillWith(L"{\\rtf1\\qc\\tx99 x}"), "500_x\t9|=99_x");  // its price stays in its column
  // The space of a form stands around a description, not between its lines.
  ASSERT_TRUE(text.SetRTFString(Error(), Y_LStringW::FromUtf8("{\\rtf1\\sb60\\sa200 a" + mark("A") + "}")));
  // Three lines replace one mark: the first keeps the 60 before it, the last the 200 behind it,
  // and the middle one has neither.
  fillWith(L"{\\rtf1 1\\par 2\\par 3}");
  Y_LStringW written;
  ASSERT_TRUE(text.GetRTFString(Error(), written));
  const std::string lines = written.ToUtf8(), font = " \\plain\\f0\\fs20\\cf0 ";
  // Compares from the first \pard on, which leaves out the header with its font table. The a in
  // front of the mark stays in the same paragraph as the first line, hence "a1".
  EXPECT_EQ(lines.substr(lines.find("\\pard")),
            "\\pard\\sb60" + font + "a1\\par\n\\pard" + font + "2\\par\n\\pard\\sa200" + font + "3\\par\n}");
}
}  // namespace
