/*
 * Turns an Item node into an entry in a fixed order: number and kind, quantity, unit, texts, then
 * the remaining children. The unit has to come before the texts, because a unit that is not found
 * leaves a mark that becomes the first line of the text. A failure in number or kind ends the
 * reading at once; later failures are gathered in one result, and the position is filed all the
 * same. The texts take one of two ways: a plain description, or a lead description joined with its
 * sub-descriptions.
 */
#include "lumo/gaeb/YGaebX83ItemReader.h"

#include "lumo/gaeb/YGaebX83Dict.h"
#include "lumo/gaeb/YGaebX83TextReader.h"
#include "platform/core/YCharacters.h"
#include "platform/trade/YGeldServer.h"

using Reader = Y_GaebX83ItemReader;
using Info = Y_GaebPosInfo;

bool Reader::Read(Node item, Area area, Y_GaebLvInfo& lvInfo, Settings settings) {
  if (item.IsNULL() || !GetZiel()) return false;
  Item& entry = *GetZiel();
  m_settings = settings;
  Info info;
  if (!ReadPosNumber(item, area, info) || !ReadPosInfo(item, info, true)) return false;
  AddPosHead(info, area, entry);
  entry.AddItem(L"pauschal", info.Provision.IsStateSet(Info::Pauschal));
  bool ok = ReadQuantity(item, info, entry);
  ReadUnit(item, entry);

  // A SubDescr is enough to make it a lead description, whatever kind ReadPosInfo found.
  const bool leads = info.Is(Info::Leitbeschreibung) || !FindChild(item, L"SubDescr").IsNULL();
  // The right side of &= runs even when ok is already false, so a bad quantity does not keep the
  // texts from being read.
  ok &= leads ? ReadLeadDescription(item, info, lvInfo, entry)
              : ReadItemDescription(FindChild(item, L"Description"), info, lvInfo, entry);
  // UP and ProvisAccpt are of other phases too, but no reason for a warning at every single item.
  ok &= ReadChildren(
      item,
      {{L"VAT", [&](Node vat) { return ReadVat(vat, info, entry); }},
       Value(L"UPBkdn", &Reader::AddYesNoValue, &entry, L"preis_split"),
       {L"Description Qty QtyTBD QU RefDescr SubDescr Provis HourIt LumpSumItem MarkupIt ALNGroupNo ALNSerNo "
        L"RefRNo RefPerfNo CtlgAssign NotAppl UP ProvisAccpt SubDNo SumDescr",
        Skipped},
       {s_extensions, Skipped},
       {s_ofOtherPhases, Unsupported},
       {L"KeyIt CoNo CoStatus HoldOutType UseDur UseDurLblTime RefBaseItem QtySplit QtyDeterm Product", Unsupported}});
  AddPreisSplit(lvInfo, entry);
  lvInfo.AddPosInfo(info);
  return ok;
}

// Without a rate of its own an item is taxed as the document is, not at 0 %.
bool Reader::ReadVat(Node vat, const Info& info, Item& entry) {
  if (!vat.HasChilds()) return true;
  Y_LStringW text = YTrim(vat.GetText());
  // A decimal comma is accepted: "7,5" is read as 7.5. The bounds 0 and 100 are valid; "120" gives
  // a hint and the item stays without a rate, but does not fail.
  text.Replace(L",", L".");
  X_Double prozent;
  if (prozent.FromString(text) && prozent.GetValue() >= 0 && prozent.GetValue() <= 100)
    return entry.AddItem(L"mwst_prz", prozent);
  GetHint().AddTailErrKey(L"ERR_GAEB_VAT", {info.Number, YExcerpt(vat.GetText())});
  return true;
}

// A quantity that the bidder determines may come with the client's estimate.
bool Reader::ReadQuantity(Node item, const Info& info, Item& entry) {
  if (info.Is(Info::Entfaellt)) return entry.AddItem(L"menge", 0.0);  // whatever it is offered at, nobody buys it
  const Y_XMLDOMNode qty = FindChild(item, L"Qty");
  const bool isFree = !FindChild(item, L"QtyTBD").IsNULL();
  const bool ok = qty.IsNULL() || AddDoubleValue(qty, L"menge", &entry);
  // The order decides, since the first value entered stays. A lump sum without Qty gets 1, even
  // with QtyTBD. QtyTBD alone gives 0, and a Qty of 25 beside it stays 25 with "freiemenge" set.
  // With none of the three there is no "menge".
  if (info.Provision.IsStateSet(Info::Pauschal)) entry.AddItemIfNew(L"menge", 1.0);
  if (isFree) entry.AddItemIfNew(L"menge", 0.0);
  entry.AddItem(L"freiemenge", isFree);
  return ok;
}

// Sets m_unitMark but never clears it, so a reader serves one item. Without a QU there is neither
// a unit nor a mark.
void Reader::ReadUnit(Node item, Item& entry) {
  X_String text;
  ReadNodeText(FindChild(item, L"QU"), text);
  if (text.IsNull()) return;
  // The master data are searched by the dictionary's name; the mark shows the unit as the file
  // writes it.
  const Y_LStringW unit = YTrim(text.GetValue()), name = YGetGaebX83Dict().LookupUnit(unit).GetValue();
  if (YGetEinheitenServer().GetEntryByKurzBez(name)) {
    entry.AddItem(L"einheit", name);
    return;
  }
  GetHint().AddTailErrKey(L"ERF_ERR_EINHEIT_NOT_FOUND_KEY", {name});
  m_unitMark = L"*** Einheit " + unit;
}

// ---- Texts

Y_String_Array Reader::GetMarkLines(const Info& info, const Y_GaebLvInfo& lvInfo) const {
  Y_String_Array lines{m_unitMark};
  CollectMarkLines(lines, info, lvInfo);
  return lines;
}

bool Reader::ReadItemDescription(Node description, const Info& info, const Y_GaebLvInfo& lvInfo, Item& entry) {
  return AddDescription(description, info, GetMarkLines(info, lvInfo), {}, entry);
}

bool Reader::ReadLeadDescription(Node item, const Info& info, const Y_GaebLvInfo& lvInfo, Item& entry) {
  Texts texts;
  bool ok = true;
  // A missing description and an empty one are treated alike: the mark lines then stand in for the
  // text.
  if (const Y_XMLDOMNode description = FindChild(item, L"Description"); description.HasChilds())
    ok = AppendDescription(description, GetMarkLines(info, lvInfo), texts);
  else texts.Long.InsertText(GetLinesWithoutText(info, GetMarkLines(info, lvInfo)));
  // With the break that a sub-description's text puts before itself, this makes two breaks ahead
  // of the first one and one ahead of the next.
  if (!texts.Long.IsEmpty()) texts.NewLine();
  for (Y_XMLDOMNode sub = FindChild(item, L"SubDescr"); ok && !sub.IsNULL(); sub = FindNext(sub, L"SubDescr"))
    ok = ReadSubDescription(sub, lvInfo, texts);
  return ok && AddTexts(texts, entry);
}

bool Reader::ReadSubDescription(Node subDescr, const Y_GaebLvInfo& lvInfo, Texts& texts) {
  Info info;
  Y_String_Array lines;
  const auto description = [&](Node text) {
    if (!texts.Long.IsEmpty()) texts.NewLine();
    return AppendDescription(text, lines, texts);
  };
  // The order matters: the marks come from the info just read, and the lambda sees them through
  // its reference to lines when ReadChildren calls it.
  return ReadPosInfo(subDescr, info, true) && CollectMarkLines(lines, info, lvInfo) &&
         ReadChildren(subDescr, {{L"Description", description},
                                 {L"SubDNo", Skipped},
                                 {s_ofOtherPhases, Unsupported},
                                 {L"UpSpec UPBkdn QU Qty QtySpec QtyTBD CtlgAssign", Unsupported}});
}

bool Reader::AppendDescription(Node description, const Y_String_Array& before, Texts& texts) {
  return AppendText(texts, [&](Y_GaebX83TextReader& reader) {
    return reader.ReadDescription(description, before, m_settings.WithOutline());
  });
}
