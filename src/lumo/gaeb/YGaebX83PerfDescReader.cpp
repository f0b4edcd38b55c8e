/*
 * Reads a PerfDescr into one long text, its label first and its descriptions after it, once the
 * head and the number for references are entered. The position is announced before the texts are
 * read.
 */
#include "lumo/gaeb/YGaebX83PerfDescReader.h"

#include "lumo/gaeb/YGaebX83TextReader.h"

using Reader = Y_GaebX83PerfDescReader;

bool Reader::Read(Node perfDescr, Area area, Y_GaebLvInfo& lvInfo, Settings settings) {
  m_settings = settings;
  Y_GaebPosInfo info;
  if (!GetZiel() || !ReadAttribute(perfDescr, L"ID", info.Id, true)) return false;
  // The ID serves as number and as id; the area gives just the parent.
  AddHead(info.Id, info.Id, area.Id, *GetZiel());
  if (!ReadPosInfo(perfDescr, info, false)) return false;
  GetZiel()->AddItem(L"perfnr", info.PerfNo);
  lvInfo.AnnouncePosInfo(info);
  return ReadLongText(perfDescr, info, *GetZiel());
}

bool Reader::ReadLongText(Node perfDescr, const Y_GaebPosInfo& info, Item& entry) {
  Texts texts;
  const auto label = [&](Y_GaebX83TextReader& reader) {
    return reader.ReadPerfLabel(perfDescr, {GetPositionKindMark(info)}, true);
  };
  const auto description = [&](Node text) {
    Y_GaebPosInfo source;
    // Separates this description from the label or description before it. Its own source is filled
    // before GetStlbMark uses it.
    texts.NewLine();
    return ReadDescription(text, source) && AppendText(texts, [&](Y_GaebX83TextReader& reader) {
             return reader.ReadDescription(text, {GetStlbMark(source)}, m_settings.WithOutline());
           });
  };
  // The label goes first because the short text is that of the first text read.
  return AppendText(texts, label) &&
         ReadChildren(perfDescr, {{L"Description", description},
                                  {L"PerfNo PerfLbl", Skipped},
                                  {L"CONo CtlgAssign AlterBidStatus", Unsupported}}) &&
         AddTexts(texts, entry);
}
