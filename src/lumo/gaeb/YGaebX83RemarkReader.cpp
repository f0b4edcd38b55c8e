#include "lumo/gaeb/YGaebX83RemarkReader.h"

#include "lumo/gaeb/YGaebX83TextReader.h"
#include "platform/screen/YResource.h"

bool Y_GaebX83RemarkReader::Read(Node remark, Area area, Settings) {
  Y_LStringW id;
  if (!GetZiel() || !ReadAttribute(remark, L"ID", id, true)) return false;
  AddHead(YTextOf(L"HINWEIS"), id, area.Id, *GetZiel());
  Texts texts;
  return ReadChildren(remark, {{L"Description", [&](Node text) { return ReadRemarkDescription(text, texts); }},
                               {L"CONo CtlgAssign AlterBidStatus", Unsupported}}) &&
         (texts.Count == 0 || AddTexts(texts, *GetZiel()));
}

// The short text of a remark stands in "kurzbez" only, whatever the settings say about that of a position.
bool Y_GaebX83RemarkReader::ReadRemarkDescription(Node description, Texts& texts) {
  return AppendText(texts, [&](Y_GaebX83TextReader& reader) { return reader.ReadDescription(description, false); });
}
