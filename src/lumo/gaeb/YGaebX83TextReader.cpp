/*
 * Chooses which parts of an element count, and in which order they stand, and leaves the reading
 * of the HTML to a part reader whose text it then appends. The public operations clear m_text
 * first and drop the breaks at its end last, so one reader can serve several elements in turn. The
 * short text is kept beside the rich text in m_shortText. Supplements are taken over from detail
 * texts only.
 */
#include "lumo/gaeb/YGaebX83TextReader.h"

#include "lumo/gaeb/YGaebX83TextPartReader.h"
#include "platform/core/YCharacters.h"

using Reader = Y_GaebX83TextReader;

// Unlike AppendPiece of the part reader, this neither delegates nor takes the supplements: fill
// has to do both where they are wanted. What was read before a failure is still appended.
bool Reader::AppendPart(const Y_FontInfo& font, const std::function<bool(Part&)>& fill) {
  Part part(m_mode, GetWorkerThread());
  const bool read = fill(part);
  return AppendWithFont(m_text, part.GetStream(), font, true) && read;
}

void Reader::AppendLines(Lines lines) {
  // An empty entry adds nothing, not even an empty line, because AppendPlainText passes over it.
  for (const Y_LStringW& line : lines) AppendPlainText(m_text, line, true);
}

// ---- Descriptions

bool Reader::ReadDescription(Node description, Lines before, Lines after, bool withOutline) {
  // A missing description is a failure, an empty one is not. Either way the former text stays, as
  // the reset comes later.
  if (!description.HasChilds()) return !description.IsNULL();
  ResetText();
  AppendLines(before);
  const bool ok = ReadChildren(description,
                               {{L"CompleteText", [&](Node text) { return ReadCompleteText(text, withOutline); }},
                                {L"OutlineText", [&](Node text) { return ReadOutlineText(text, withOutline); }},
                                {L"STLBBau StLNo", Skipped}},
                               Unsupported);
  // Appended even after a failure, so the text is complete as far as it could be read, while ok
  // still reports the failure.
  AppendLines(after);
  return FinishText() && ok;
}

// The outline heads the text, but stands behind its details.
bool Reader::ReadCompleteText(Node element, bool withOutline) {
  // Two passes over the same children bring the outline to the front. If the first fails, the
  // details are read nevertheless.
  const bool outline =
      ReadChildren(element, {{L"outlinetext", [&](Node text) { return ReadOutlineText(text, withOutline); }}}, Skipped);
  return ReadChildren(element, {{L"detailtxt", [&](Node text) { return ReadDetailText(text); }}}, Skipped) && outline;
}

// One part collects all OutlTxt elements, so they give one short text. That is set even without
// withOutline, which decides only whether the outline also enters the rich text.
bool Reader::ReadOutlineText(Node element, bool withOutline) {
  Part part(m_mode, GetWorkerThread());
  const auto read = [&](Node text) { return Delegate(part, [&] { return part.ReadOutlTxt(text); }); };
  // The short text is taken before AppendWithFont, which changes the font of the part itself.
  return ReadChildren(element, {{L"OutlTxt", read}}, Skipped) && part.ConvertToString(m_shortText, L" ") &&
         (!withOutline || AppendWithFont(m_text, part.GetStream(), GetShortTextFont(), true));
}

// The gaps that a bidder fills are those of the details.
bool Reader::ReadDetailText(Node element) {
  return AppendPart({}, [&](Part& part) {
    const auto block = [&](Node text) { return Delegate(part, [&] { return part.ReadBlock(text); }); };
    const auto gap = [&](Node text) { return Delegate(part, [&] { return part.ReadTextComplement(text); }); };
    const bool read = ReadChildren(
        element, {{L"Text", block}, {L"TextComplement", gap}, {L"Style attachment", Unsupported}}, Skipped);
    TakeSupplements(part);
    return read;
  });
}

// ---- Additional texts and labels

bool Reader::ReadAddTexts(Node addText, bool withOutline, bool withSiblings) {
  ResetText();
  bool ok = ReadAddText(addText, withOutline);
  const Y_LStringW name = addText.GetNodeName();
  // Stops at the first failure or when no further element of that name follows. Without
  // withSiblings nothing is searched for.
  for (Y_XMLDOMNode next = addText; ok && withSiblings && !(next = FindNext(next, name)).IsNULL();) {
    // Parts the additional texts from each other. As long as nothing has been read there is no
    // break, so the text does not begin with an empty line.
    if (!m_text.IsEmpty()) AppendNewLine();
    ok = ReadAddText(next, withOutline);
  }
  return FinishText() && ok;
}

bool Reader::ReadAddText(Node element, bool withOutline) {
  const auto outline = [&](Part& part) {
    const auto read = [&](Node text) { return Delegate(part, [&] { return part.ReadInline(text); }); };
    return ReadChildren(element, {{L"outlineaddtext", read}}, Skipped);
  };
  const auto detail = [&](Part& part) {
    const auto read = [&](Node text) { return Delegate(part, [&] { return part.ReadBlock(text); }); };
    return ReadChildren(element, {{L"detailaddtext", read}}, Skipped);
  };
  // The outline is read in a pass of its own, so it heads the details wherever it stands in the
  // element. If it fails, the details are not read.
  return (!withOutline || AppendPart(GetShortTextFont(), outline)) && AppendPart({}, detail);
}

bool Reader::ReadLabelText(Node label) {
  if (!label.HasChilds()) return !label.IsNULL();
  ResetText();
  const auto read = [&](Part& part) { return Delegate(part, [&] { return part.ReadInline(label); }); };
  return AppendPart(GetShortTextFont(), read) && FinishText();
}

bool Reader::ReadPerfLabel(Node perfDescr, Lines before, bool setShortText) {
  if (!perfDescr.HasChilds()) return !perfDescr.IsNULL();
  ResetText();
  AppendLines(before);
  const auto label = [&](Node element) {
    IRTFStream text;
    text.InsertText(YTrim(element.GetText()));
    // With several labels the rich text gets them all, but the last one remains as the short text.
    if (setShortText) m_shortText = text.GetText(L" ");
    return AppendWithFont(m_text, text, GetShortTextFont(), true);
  };
  return ReadChildren(perfDescr, {{L"PerfLbl", label}}, Skipped) && FinishText();  // the caller judges the others
}
