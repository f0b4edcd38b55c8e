/*
 * Builds what entries of the bill have in common: the number, the head, the price split and the
 * texts. ReadPosNumber fills the info from the node and its area, and AddPosHead relies on that
 * when it writes the entry. For the text, CollectMarkLines gathers remarks from the info, and
 * AddDescription either passes such lines on with the description, through AppendText and
 * AddTexts, or, without a description, stores them as plain text.
 */
#include "lumo/gaeb/YGaebX83EntryReader.h"

#include "lumo/gaeb/YGaebX83TextReader.h"
#include "platform/core/YCharacters.h"

using Reader = Y_GaebX83EntryReader;
using Info = Y_GaebPosInfo;

// The number is the area's with one level more, or two with an index: area 01.02, part 0030 and
// index A give the levels 01, 02, 0030, A. A blank index adds none.
bool Reader::ReadPosNumber(Node node, Area area, Info& info) {
  Y_LStringW part, index;
  if (!ReadAttributes(node, L"ID", info.Id, L"RNoPart", part) || !ReadAttribute(node, L"RNoIndex", index, false))
    return false;
  Y_PosNummer number = area.Number;
  number.AddLevel(Y_PosNrToken(part));
  if (!YTrim(index).IsEmpty()) number.AddLevel(Y_PosNrToken(index));
  info.Number = number.ToString();
  info.AreaNumber = area.Number.ToString();
  // A dropped area makes its positions dropped too; AddPosHead and AddDescription check this in
  // the info alone.
  if (area.Is(Info::Entfaellt)) info.Kind.SetState(Info::Entfaellt);
  if (area.Is(Info::Wahlposition)) {  // until it names a place in a group of its own
    info.SetAlnGroupNo(area.AlnGroupNo);
    info.SetAlnSerNo(area.AlnSerNo);
  }
  return true;
}

void Reader::AddHead(Text nr, Text gaebId, Text parentId, Item& entry) {
  entry.AddItem(L"nr", nr);
  entry.AddItem(L"pos", L" ");  // its number stands in "pos_lv"
  entry.AddItem(L"gaebnr", gaebId);
  entry.AddItem(L"gaebparentnr", parentId);
}

void Reader::AddPosHead(const Info& info, Area area, Item& entry) {
  AddHead(info.Id, info.Id, area.Id, entry);
  entry.AddItem(L"pos_lv", info.Number);
  entry.AddItem(L"pos_bereich_lv", info.AreaNumber);
  entry.AddItem(L"alternativ", info.Is(Info::Wahlposition) || area.Is(Info::Wahlposition));
  // What the client has dropped has no quantity, and a window without one is offered as a single one: that must not
  // count either.
  const bool mitGB = info.Provision.IsStateSet(Info::BedarfMitGB) && !info.Is(Info::Entfaellt);
  // "bedarf" becomes 2 inside the total, 1 outside it and 0 for an ordinary position. A dropped
  // one gets 1 even if it was marked as inside.
  const bool ohneGB = info.Provision.IsStateSet(Info::BedarfOhneGB) || info.Is(Info::Entfaellt);
  entry.AddItem(L"bedarf", mitGB ? 2 : int(ohneGB));
}

// A count of 0 overrides a "preis_split" that the entry already has; otherwise an existing value
// stays. If it is new, a count of 1 gives false and 3 gives true.
void Reader::AddPreisSplit(const Y_GaebLvInfo& lvInfo, Item& entry) {
  if (lvInfo.GetSplitCount() == 0) entry.SetItem(L"preis_split", false);  // such a price could never be entered
  entry.AddItemIfNew(L"preis_split", lvInfo.GetSplitCount() > 1);
  entry.AddItemIfNew(L"preis_anz_split", lvInfo.GetSplitCount());
}

// ---- Texts

bool Reader::CollectMarkLines(Y_String_Array& lines, const Info& info, const Y_GaebLvInfo& lvInfo) {
  lines.AddTail(GetPositionKindMark(info));  // each may be empty, and is then left out of the text
  lines.AddTail(GetProvisionalMark(info));
  if (info.RefKind.GetStates()) lines.AddTail(GetReferenceMark(info, lvInfo.GetPosInfos()));
  lines.AddTail(GetStlbMark(info));
  for (const Y_GaebCtlgAssign& assign : info.CtlgAssigns) lines.AddTail(GetCtlgAssignMark(assign, lvInfo.GetCtlgs()));
  return true;
}

bool Reader::AppendText(Texts& texts, const std::function<bool(Y_GaebX83TextReader&)>& read) {
  Y_GaebX83TextReader reader(Y_GaebX83TextReader::WithStyles, GetWorkerThread());
  if (!Delegate(reader, [&] { return read(reader); })) return false;
  // The first text alone gives the short text, while supplements and long text gather over the
  // calls in their order.
  if (texts.Count++ == 0) texts.Short = reader.GetShortText();
  std::ranges::copy(reader.GetTextErgaenzungen(), std::back_inserter(texts.Supplements));
  return AppendRTFStream(texts.Long, reader.GetStream());
}

bool Reader::AddTexts(Texts& texts, Item& entry) {
  // Belongs after the last AppendText, as it shortens the joined text, and before the RTF string
  // is taken from it.
  texts.Long.RemoveLastParagraph();
  Y_LStringW rtf;
  if (!texts.Long.GetRTFString(GetError(), rtf)) return false;
  entry.AddItem(L"langtexttyp", L"RTFTEXT");
  entry.AddItem(L"langtext", rtf);
  entry.AddItem(L"kurzbez", texts.Short);
  if (texts.Supplements.empty()) return true;
  auto& list = entry.AddNew<Y_ExchangeItemSequence>(L"postextergaenzungen");
  for (const Y_GaebTsbInfo& supplement : texts.Supplements) {
    Item& item = list.AddNew<Item>(L"postextergaenzung");
    item.AddItem(L"lbl", supplement.Label);
    item.AddItem(L"text", supplement.Text);
  }
  return true;
}

bool Reader::AddPlainText(Text text, Item& entry) {
  return entry.AddItem(L"langtexttyp", L"NATIVE") && entry.AddItem(L"langtext", text);
}

// What an entry has as a flag is told only above a text, and so is that others follow.
Y_LStringW Reader::GetLinesWithoutText(const Info& info, Y_String_Array lines) {
  // The marks are made again here because a line is recognized only by its text. An empty mark
  // removes nothing more, as empty lines go anyway.
  const Y_LStringW flag = GetProvisionalMark(info);
  const Y_LStringW lead = info.Is(Info::Leitbeschreibung) ? GetPositionKindMark(info) : Y_LStringW();
  std::erase_if(lines, [&](Text line) { return line.IsEmpty() || line == flag || line == lead; });
  return TokenListToString(lines, L"\n");
}

bool Reader::AddDescription(Node description, const Info& info, const Y_String_Array& before,
                            const Y_String_Array& after, Item& entry) {
  // This has to come first: a dropped position gets only its mark, even if it has a description.
  if (info.Is(Info::Entfaellt)) return AddPlainText(GetPositionKindMark(info), entry);
  if (!description.HasChilds()) {  // it may only say which other one describes it
    Y_String_Array lines = before;
    lines.insert(lines.end(), after.begin(), after.end());
    // If no line is left, the entry gets no text fields, and that still counts as success.
    const Y_LStringW text = GetLinesWithoutText(info, std::move(lines));
    return text.IsEmpty() || AddPlainText(text, entry);
  }
  Texts texts;
  const auto read = [&](Y_GaebX83TextReader& reader) {
    return reader.ReadDescription(description, before, after, m_settings.WithOutline());
  };
  return AppendText(texts, read) && AddTexts(texts, entry);
}
