/*
 * Builds rich text from small HTML by recursion: for each nested level AppendPiece lets a fresh
 * reader of this class fill its own text, then appends that to the text of the reader that started
 * it. Words and spans are written straight into m_text, in the format handed down to them. Breaks
 * are mostly set in front of what needs its own line, by EndLine or ReadParagraph, and GetStream
 * drops those left at the end of a piece. The gaps for the bidder travel upward together with the
 * pieces.
 */
#include "lumo/gaeb/YGaebX83TextPartReader.h"

#include "platform/core/YBase64.h"
#include "platform/core/YCharacters.h"
#include "platform/screen/YPicture.h"
#include "platform/trade/YEinheitenUmrechner.h"

using Reader = Y_GaebX83TextPartReader;

namespace {
// Some programs write more than the format has.
constexpr std::wstring_view s_spans = L"span a b i u s em strong sub sup font big small del ins";
// These all go to ReadDiv, which chooses between a line and a block by what the element holds, not
// by its name.
constexpr std::wstring_view s_blocks = L"div h1 h2 h3 h4 h5 h6 pre blockquote center";
}  // namespace

// The format comes by reference and is applied only after fill has run, so fill may still change
// it, as ReadTable does with its tab stops. When fill fails, what it has read so far is appended
// all the same, but the result is false.
bool Reader::AppendPiece(const Y_GaebTextFormat& format, bool ownLines, const std::function<bool(Piece&)>& fill) {
  Piece piece(m_mode, GetWorkerThread());
  const bool read = Delegate(piece, [&] { return fill(piece); });
  // The piece ends with this call, so its gaps must be taken over here or they are lost.
  TakeSupplements(piece);
  return AppendWithFormat(m_text, piece.GetStream(), format, ownLines) && read;
}

// Without WithStyles the format stays as the caller gave it, and that counts as success.
bool Reader::ReadFormat(Node element, Y_GaebTextFormat& format) {
  if (!(m_mode & WithStyles) || ReadStyleAttribute(element, format)) return true;
  return YFail(GetError(), L"ERR_XMLREAD_ATTRIB_STYLE", {element.GetNodeName()});
}

// ---- Paragraphs

bool Reader::ReadBlock(Node element) {
  Y_GaebTextFormat format;
  return ReadFormat(element, format) &&
         AppendPiece(format, true, [&](Piece& piece) { return piece.ReadContent(element, format, true); });
}

bool Reader::ReadInline(Node element, Y_GaebTsbInfo* supplement) {
  Y_GaebTextFormat format;
  // The supplement's text is taken from the piece before that joins m_text, so it holds the words
  // of this element alone.
  return ReadFormat(element, format) && AppendPiece(format, true, [&](Piece& piece) {
           return piece.ReadContent(element, format, false) &&
                  (!supplement || piece.ConvertToString(supplement->Text, L" "));
         });
}

// Some programs leave out the paragraph or the span around a text.
bool Reader::HoldsOnlyText(Node element) { return element.HasChilds() && FindChild(element, L"*").IsNULL(); }

// Continues the current line, so callers that need a new one must break it first.
bool Reader::AppendWords(Text words, const Y_GaebTextFormat& format) {
  IRTFStream text;
  text.InsertText(words);
  return AppendWithFormat(m_text, text, format, false);
}

// Without the file's indentation. What parts it from a span beside it, or from what follows its own, is a blank.
bool Reader::ReadTextBesideSpans(Node text, const Y_GaebTextFormat& format, bool inSpan) {
  const Y_LStringW content = text.GetText();
  const std::wstring_view all = content;
  Y_LStringW words = YTrim(content);
  Y_XMLDOMNode next;
  text.GetNextSibling(next);
  // Say " und " stands between two spans. It is trimmed to "und", gets a blank behind it because a
  // span follows, and one in front because the line already holds the first span.
  if (!all.empty() && std::iswspace(all.back()) && (IsNamed(next, s_spans) || (inSpan && next.IsNULL()))) words += L" ";
  // At the start of a line white space in front is only indentation, so it stays away.
  if (!all.empty() && std::iswspace(all.front()) && !m_text.IsEmpty() && !m_text.EndsWithParagraph())
    words = L" " + words;
  return AppendWords(words, format);
}

bool Reader::ReadContent(Node element, const Y_GaebTextFormat& format, bool isBlock) {
  // Must come first: in ReadChildren the bare text would be treated as stray. An empty element is
  // not caught here and simply adds nothing below.
  if (HoldsOnlyText(element)) return AppendWords(YTrim(element.GetText()), format);
  bool afterParagraph = false;
  // The exchange gives ReadParagraph false for the first p and true for each later one, even if a
  // list stands between them. In an inline element the handlers for lists, tables and images
  // return true without reading, so these are left out and do not fail the text.
  return ReadChildren(element,
                      {{L"p", [&](Node p) { return ReadParagraph(p, std::exchange(afterParagraph, true)); }},
                       {s_blocks, [&](Node div) { return ReadDiv(div); }},
                       {s_spans, [&](Node span) { return ReadSpan(span, format); }},
                       {L"br", [&](Node) { return AppendNewLine(); }},
                       {L"#text", [&](Node text) { return Treat(text, Stray) && ReadTextBesideSpans(text, format); }},
                       {L"page", Skipped},
                       {L"TextComplement", [&](Node gap) { return ReadTextComplement(gap); }},
                       {L"ul", [&](Node ul) { return !isBlock || ReadBulletList(ul); }},
                       {L"ol", [&](Node ol) { return !isBlock || ReadNumberedList(ol); }},
                       {L"table", [&](Node table) { return !isBlock || ReadTable(table); }},
                       {L"image", [&](Node image) { return !isBlock || ReadImage(image, true); }}},
                      isBlock ? Stray : Skipped);
}

// Before what begins a line of its own, also when that is empty
void Reader::EndLine() {
  if (!m_text.IsEmpty() && !m_text.EndsWithParagraph()) AppendNewLine();
}

bool Reader::ReadParagraph(Node p, bool afterParagraph) {
  // A later paragraph gets its break unconditionally, so an empty p between two others still
  // leaves its line. The first one only ends a line that has been begun.
  if (afterParagraph) AppendNewLine();
  else EndLine();
  return ReadLine(p, true);
}

// In the format it is a line without pictures; some programs write whole paragraphs into it.
bool Reader::ReadDiv(Node div) {
  EndLine();
  // A div of mere spans becomes one line and loses its images. With a p or a table among its
  // children it goes through ReadBlock, which keeps them.
  return FindChild(div, L"p div ul ol table").IsNULL() ? ReadLine(div, false) : ReadBlock(div);
}

bool Reader::ReadLine(Node element, bool withImages) {
  Y_GaebTextFormat format;  // reaches the text through the spans
  // The piece gets an empty format here because the element's own is handed to the words and
  // spans, where an inner span can still change it.
  return ReadFormat(element, format) && AppendPiece({}, true, [&](Piece& line) {
           if (HoldsOnlyText(element)) return line.AppendWords(YTrim(element.GetText()), format);
           return line.ReadChildren(element,
                                    {{s_spans, [&](Node span) { return line.ReadSpan(span, format); }},
                                     {L"image", [&](Node image) { return !withImages || line.ReadImage(image, true); }},
                                     {L"br", [&](Node) { return line.AppendNewLine(); }},
                                     {L"#text", [&](Node text) { return line.ReadTextBesideSpans(text, format); }},
                                     {L"TextComplement", [&](Node gap) { return line.ReadTextComplement(gap); }}},
                                    Skipped);
         });
}

// In the format it holds only text; some programs also write line breaks and other spans into it.
bool Reader::ReadSpan(Node span, const Y_GaebTextFormat& outerFormat) {
  // A copy, so that what this span sets reaches the spans inside it, but not the text that follows
  // it.
  Y_GaebTextFormat format = outerFormat;
  IRTFStream text;
  if (!ReadFormat(span, format)) return false;
  if (FindChild(span, L"*").IsNULL())
    return AppendNodeText(span, text, false) && AppendWithFormat(m_text, text, format, false);
  // Other elements are read as spans too, whatever their name, so each level adds its style to
  // that of the one around it.
  return ReadChildren(span, {{L"br", [&](Node) { return AppendNewLine(); }},
                             {L"#text", [&](Node words) { return ReadTextBesideSpans(words, format, true); }},
                             {L"*", [&](Node inner) { return ReadSpan(inner, format); }}});
}

// ---- Lists, tables and pictures

bool Reader::ReadList(Node list, int enumerationStyle) {
  EndLine();
  Y_GaebTextFormat format;
  format.Paragraph.SetEnumerationStyle(enumerationStyle);
  // Takes the format by reference: the list's own style is read into it below, before the first li
  // comes.
  const auto item = [&](Node li) {
    return AppendPiece(format, true, [&](Piece& piece) { return piece.ReadBlock(li); });
  };
  // A list that stands directly in a list, not in an li, is read as a list of its own with its own
  // enumeration style.
  return ReadFormat(list, format) && ReadChildren(list,
                                                  {{L"li", item},
                                                   {L"ul", [&](Node inner) { return ReadBulletList(inner); }},
                                                   {L"ol", [&](Node inner) { return ReadNumberedList(inner); }}},
                                                  Skipped);
}

bool Reader::ReadTable(Node table) {
  EndLine();
  Y_GaebTextFormat format;
  // All rows share the format of the table, but each replaces the tab stops with its own, since
  // the number of cells may differ.
  const auto row = [&](Node tr) {
    return AppendPiece(format, true, [&](Piece& line) {
      Y_ParagraphTabStopInfoArray tabStops;
      const bool read = line.ReadTableRow(tr, tabStops);
      format.Paragraph.SetTabStops(tabStops);  // the filled line gets them
      return read;
    });
  };
  // Head, body and foot only group rows, so their rows are read like those directly in the table,
  // in the order of the file.
  const auto part = [&](Node rows) { return ReadChildren(rows, {{L"tr", row}}, Skipped); };
  return ReadFormat(table, format) && ReadChildren(table, {{L"tr", row}, {L"thead tbody tfoot", part}}, Skipped);
}

bool Reader::ReadTableRow(Node tr, Y_ParagraphTabStopInfoArray& tabStops) {
  constexpr double columnWidth = 25;  // mm
  Y_GaebTextFormat format;
  const auto cell = [&](Node td) {
    // The count is taken before the stop is added: the first cell stands at 25 mm, the second at
    // 50 mm, the third at 75 mm.
    tabStops.AddTail({Y_GUIUnitConverter::MMToTwips((tabStops.Anzahl() + 1) * columnWidth)});
    m_text.InsertText(L"\t");
    // No lines of its own, or the cell would leave the line of its row and the tab in front of it.
    return AppendPiece(format, false, [&](Piece& piece) { return piece.ReadBlock(td); });
  };
  return ReadFormat(tr, format) && ReadChildren(tr, {{L"td th", cell}});
}

bool Reader::ReadImage(Node image, bool newLine) {
  Y_GaebPictInfo info;
  if (!ReadPictureAttributes(image, info)) return false;
  // An image without data is no error. It leaves neither a picture nor a line break.
  if (!image.HasChilds()) return true;
  const auto bytes = YFromBase64(image.GetText().ToUtf8());
  if (!bytes) return YFail(GetError(), L"ERR_XMLREAD_VALUE_FORMAT", {image.GetNodeName(), YExcerpt(image.GetText())});
  Y_Archive file;
  file.StoreBytes(bytes->data(), int(bytes->size()));
  Y_Error details;
  const auto picture = Y_Picture::CreateFromArchiveRaw(details, info.Extension, file);
  if (!picture || !m_text.InsertPicture(*picture, details)) return ReportRTFFailure(details);
  return !newLine || AppendNewLine();
}

// ---- Gaps in the text

bool Reader::ReadTextComplement(Node element) {
  Y_LStringW label, kind;
  if (!ReadAttributes(element, L"MarkLbl", label, L"Kind", kind)) return false;
  // Case does not matter. Gaps of another kind come into the text, but are not noted as
  // supplements.
  const bool isBidders = kind.CompareNoCase(L"Bidder") == 0;
  // The supplement is noted in this reader while the piece reads the body. Gaps nested in the body
  // collect in the piece and move here only after fill, so m_supplements does not grow meanwhile
  // and the pointer to its last entry stays valid.
  return AppendPiece({}, true, [&](Piece& piece) {
    const auto body = [&](Node text) {
      if (isBidders) m_supplements.push_back({label, {}});
      return piece.ReadInline(text, isBidders ? &m_supplements.back() : nullptr);
    };
    return piece.ReadChildren(
        element, {{L"ComplCaption ComplTail", [&](Node text) { return piece.ReadInline(text); }}, {L"ComplBody", body}},
        Skipped);
  });
}

bool Reader::ReadOutlTxt(Node element) {
  // Text without an element around it would be skipped below, so it is read here.
  if (HoldsOnlyText(element)) return ReadInline(element);
  return AppendPiece({}, true, [&](Piece& piece) {
    return piece.ReadChildren(element,
                              {{L"TextOutlTxt", [&](Node text) { return piece.ReadInline(text); }},
                               {L"TextComplement", [&](Node gap) { return piece.ReadTextComplement(gap); }},
                               {L"Style", Unsupported}},
                              Skipped);
  });
}
