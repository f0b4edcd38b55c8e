/*
 * Writes the head of a category entry from its area, then joins the label and its following
 * siblings into one long text, from which the short text is made too.
 */
#include "lumo/gaeb/YGaebX83LblTxReader.h"

#include "lumo/gaeb/YGaebX83TextReader.h"
#include "platform/screen/YResource.h"

bool Y_GaebX83LblTxReader::Read(Node label, Area area, Settings) {
  if (!GetZiel()) return false;
  Item& entry = *GetZiel();
  AddHead(YTextOf(L"BEREICH"), area.Id, area.ParentId, entry);
  entry.AddItem(L"pos_lv", area.Number.ToString());
  entry.AddItem(L"pos_bereich_lv", area.ParentNumber.ToString());

  Texts texts;
  for (Y_XMLDOMNode part = label; !part.IsNULL(); part = FindNext(part, L"LblTx"))  // some programs write several
    if (!AppendText(texts, [&](Y_GaebX83TextReader& reader) { return reader.ReadLabelText(part); })) return false;
  texts.Short = texts.Long.GetText(L" ");
  // Without a label the entry keeps its head alone and still counts as read.
  return label.IsNULL() || AddTexts(texts, entry);
}
