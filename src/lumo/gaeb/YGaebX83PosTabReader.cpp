/*
 * Reads a bill from its head down to the last entry and fills the target with the head values and
 * a flat "posliste" in which a category entry precedes its contents. A body is gone through twice:
 * AnnounceEntries first makes ids and numbers known, so that an entry may refer to one further
 * down, then ReadBoQBody has the entries read, each by a reader of its own. Both passes share
 * m_lvInfo, which holds number format, price components and positions, and m_ids, the ids in use.
 * The head has to be read before the body, since its number format decides how item numbers are
 * padded.
 */
#include "lumo/gaeb/YGaebX83PosTabReader.h"

#include "lumo/gaeb/YGaebX83ItemReader.h"
#include "lumo/gaeb/YGaebX83LblTxReader.h"
#include "lumo/gaeb/YGaebX83MarkUpItemReader.h"
#include "lumo/gaeb/YGaebX83PerfDescReader.h"
#include "lumo/gaeb/YGaebX83RemarkReader.h"
#include "lumo/transfer/YTransferDatenBasis.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/core/YCharacters.h"
#include "platform/screen/YResource.h"

using Reader = Y_GaebX83PosTabReader;

bool Reader::DoWork(Node boq, const Y_PositionsImportValidationContext& context,
                    const Y_GaebX83ImportSettings& settings) {
  m_settings = settings;
  m_context = context;
  return GetZiel() && ReadBoQ(boq, *GetZiel());
}

bool Reader::ReadBoQ(Node boq, Item& target) {
  Y_GaebLvBereichInfo root;
  // Becomes the parent id of the topmost categories.
  root.Id = L"root";
  const auto body = [&](Node node) {
    if (target.GetItem(L"posliste")) Treat(node, Unsupported);  // it is read, but an import takes the first only
    // The list is created only after announcing has succeeded, as the right side of && is not
    // evaluated otherwise.
    return AnnounceEntries(node, root) && ReadBoQBody(node, root, target.AddNew<List>(L"posliste"));
  };
  const bool ok = AddAttributeValue(boq, L"key", L"ID", &target) &&
                  ReadChildren(boq, {{L"BoQInfo", [&](Node info) { return ReadBoQInfo(info, target); }},
                                     {L"BoQBody", body},
                                     {L"LotGrp", Unsupported}});
  // Stands before "&& ok" so that the price components are written even after a failed read. It
  // must follow ReadChildren, which collects them.
  return YAddObject(target, L"einheitspreisanteile", m_lvInfo.GetEpSplitInfo()) && ok;
}

// ---- The head of the bill

bool Reader::ReadBoQInfo(Node info, Item& target) {
  const auto breakdown = [&](Node first) {
    // The first BoQBkdn reads its following siblings along with itself. With three levels, the
    // second and third call find the format in place and have nothing to do.
    if (target.GetItem(L"gliederungsformat")) return true;
    Y_LvTabNummerFormat format;
    const bool ok = ReadBoQBkdnList(first, format, target.AddNew<Item>(L"gliederungsformat"));
    m_lvInfo.SetNummerFormat(format);
    return ok;
  };
  const auto catalogue = [&](Node node) {
    Y_GaebCtlgInfo ctlg;
    const bool ok = ReadCtlg(node, ctlg);
    m_lvInfo.AddCtlg(ctlg);
    return ok;
  };
  return ReadChildren(info, {Value(L"Name", &Reader::AddTextValue, &target, L"beleg_nr"),
                             Value(L"LblBoQ", &Reader::AddTextValue, &target, L"beleg_bez"),
                             Value(L"Date", &Reader::AddDateValue, &target, L"beleg_date"),
                             {L"OutlCompl", Skipped},
                             {L"BoQBkdn", breakdown},
                             {L"NoUPComps", [&](Node count) { return ReadSplitCount(count); }},
                             {L"LblUPComp1 LblUPComp2 LblUPComp3 LblUPComp4 LblUPComp5 LblUPComp6",
                              [&](Node label) { return ReadSplitLabel(label); }},
                             OnText(L"LblTime", [&](Text text) { m_lvInfo.SetTimeLabel(text); }),
                             {L"Ctlg", catalogue},
                             {L"CtlgAssign CPVCode CONo COStatus QtyDetermInfo Totals", Unsupported}});
}

bool Reader::ReadBoQBkdnList(Node first, Y_LvTabNummerFormat& format, Item& item) {
  bool ok = true;
  for (Y_XMLDOMNode level = first; ok && !level.IsNULL(); level = FindNext(level, L"BoQBkdn"))
    ok = ReadBoQBkdn(level, format);
  return format.ToExchangeItem(&item) && ok;
}

bool Reader::ReadBoQBkdn(Node level, Y_LvTabNummerFormat& format) {
  if (!level.HasChilds()) return true;
  Y_LvTabFormatStufe stufe;
  Y_LStringW type;
  // Starting from the defaults of a new level, a missing Length or Num changes nothing.
  int length = stufe.GetLen();
  bool numeric = stufe.IsNumeric();
  const bool ok =
      ReadChildren(level,
                   {Field(L"Type", type), Field(L"Length", length), Field(L"Num", numeric),
                    OnText(L"LblBoQBkdn", [&](Text text) { stufe.SetBezeichnung(text); }),
                    OnText(L"Alignment", [&](Text text) { stufe.SetRAlign(text.CompareNoCase(L"right") == 0); })},
                   Stray);
  stufe.SetLen(length);
  stufe.SetIsNumeric(numeric);
  // The type decides which part of the number the level belongs to. An unknown one only gives a
  // hint and the level is left out, which shifts the padding in GetItemlistArea if it was a lot or
  // main level.
  if (type.CompareNoCase(L"Lot") == 0) format.AddLotLevelStufe(stufe);
  else if (type.CompareNoCase(L"BoQLevel") == 0) format.AddMainLevelStufe(stufe);
  else if (type.CompareNoCase(L"Item") == 0) format.AddItemLevelStufe(stufe);
  else if (type.CompareNoCase(L"Index") == 0) format.AddIndexLevelStufe(stufe);
  else GetHint().AddTailErrKey(L"ERR_XMLREAD_VALUE_ENUM_UNKNOWN", {level.GetNodeName(), YExcerpt(type)});
  return ok;
}

bool Reader::ReadSplitCount(Node count) {
  constexpr int most = 6;
  X_Int32 value;
  ReadInt(count, value);
  // Both 0 and 6 are allowed; anything outside fails the read, before the split count is touched.
  if (value.GetValue() < 0 || value.GetValue() > most)
    return YFail(GetError(), L"ERR_XMLREAD_VALUE_RANGE", {count.GetNodeName(), value.ToString(), MakeString(most)});
  m_lvInfo.EnsureSplitCount(value.GetValue());
  return true;
}

bool Reader::ReadSplitLabel(Node label) {
  if (!label.HasChilds()) return true;
  Y_LStringW type;
  ReadAttribute(label, L"Type", type, false);
  Y_EpSplitEntry component(YTrim(label.GetText()));
  component.SetType(type);
  const Y_LStringW name = label.GetNodeName();  // ends with its number
  // LblUPComp3 ends in '3', and '3' - '1' gives the index 2. ReadBoQInfo passes in just the names
  // ending in 1 to 6, so the index stays within 0 to 5.
  m_lvInfo.SetSplitEntry(std::wstring_view(name).back() - L'1', component);
  return true;
}

// ---- Areas

bool Reader::EnterCategory(Node category, Area parent, Y_GaebLvBereichInfo& area) {
  Y_LStringW part;
  area.ParentId = parent.Id;
  // Both start as the parent's number and only Number gets a further level below: under 01, a part
  // 02 gives Number 01.02 and ParentNumber 01.
  area.Number = area.ParentNumber = parent.Number;
  area.SetAlnGroupNo(parent.AlnGroupNo);
  if (!parent.AlnSerNo.IsEmpty()) area.SetAlnSerNo(parent.AlnSerNo);  // an empty one would make it a base
  return ReadAttributes(category, L"ID", area.Id, L"RNoPart", part) && area.Number.AddLevel(Y_PosNrToken(part));
}

// Items have their own part of the number at one level, however deep their category is: 01..0010.
Y_GaebLvBereichInfo Reader::GetItemlistArea(Area parent) const {
  const Y_LvTabNummerFormat& format = m_lvInfo.GetNummerFormat();
  Y_GaebLvBereichInfo area = parent;
  // With two main levels and no lot level, an area 01 has one level and gets one empty one, so
  // that item 0010 becomes 01..0010. An area that is already deep enough stays as it is.
  for (int level = area.Number.GetLevel(); level < format.GetAnzLotLevel() + format.GetAnzMainLevel(); ++level)
    area.Number.AddLevel({});
  return area;
}

// Markups and categories find their items by id, which some programs leave out or give twice.
void Reader::EnsureOwnId(Y_XMLDOMNode node) {
  Y_LStringW id;
  if (!ReadAttribute(node, L"ID", id, false) || (!id.IsEmpty() && m_ids.insert(id).second)) return;
  if (id.IsEmpty() && IsNamed(node, L"Remark PerfDescr")) return;  // these are refused without one
  if (!id.IsEmpty() && IsNamed(node, L"Item MarkupItem")) GetHint().AddTailErrKey(L"ERR_GAEB_ID_TWICE", {YExcerpt(id)});
  // With 12 ids in use, a second "A7" becomes "A7#12" and an empty id "#12". The first holder
  // keeps its id, so references lead to that one.
  id += L"#" + MakeString(m_ids.size());
  m_ids.insert(id);
  // Written back into the node, since the entry's reader takes the ID from there later.
  node.SetAttribute(L"ID", id);
}

// Goes down through categories, bodies and item lists with the same areas as the reading pass, so
// that the numbers agree. It adds nothing to the target.
bool Reader::AnnounceEntries(Node element, Area area) {
  const auto category = [&](Node node) {
    Y_GaebLvBereichInfo inner;
    if (!EnterCategory(node, area, inner) || !AnnounceEntries(node, inner)) return false;
    Y_GaebPosInfo info;  // a markup may be on all of it
    info.Id = inner.Id;
    info.Number = inner.Number.ToString();
    m_lvInfo.AnnouncePosInfo(info);
    return true;
  };
  const auto entry = [&](Node node) {
    EnsureOwnId(node);
    Y_GaebPosInfo info;
    // The result is ignored here: the reader of an Item or MarkupItem calls ReadPosNumber again
    // and fails then.
    Y_GaebX83EntryReader().ReadPosNumber(node, area, info);
    if (IsNamed(node, L"PerfDescr")) info.Number = {};
    info.PerfNo = YTrim(FindChild(node, L"PerfNo").GetText());
    m_lvInfo.AnnouncePosInfo(info);
    return true;
  };
  // Other nodes are passed over silently; the reading pass meets them again and treats them by its
  // own tables.
  return ReadChildren(element,
                      {{L"Item MarkupItem PerfDescr", entry},
                       {L"BoQCtgy", category},
                       {L"BoQBody", [&](Node body) { return AnnounceEntries(body, area); }},
                       {L"Itemlist", [&](Node itemlist) { return AnnounceEntries(itemlist, GetItemlistArea(area)); }}},
                      Skipped);
}

bool Reader::ReadBoQBody(Node body, Area area, List& list) {
  // Settled before the first child is read, because reading categories and items changes m_lvInfo.
  const bool isHead = m_settings.VortextFromLvBereich() && m_lvInfo.GetTree().IsEmpty();
  IRTFStream head;
  // MoveTextTo takes the last entry of the list, so it must run directly after the entry was read,
  // and only if that succeeded.
  const auto withText = [&](bool read) { return read && (!isHead || MoveTextTo(head, list)); };
  PushProgress(CountChildNodes(body));
  const bool ok =
      ReadChildren(body, {{L"Remark", [&](Node node) { return withText(ReadRemarkEntry(node, area, list)); }},
                          {L"PerfDescr", [&](Node node) { return withText(ReadPerfDescrEntry(node, area, list)); }},
                          {L"BoQCtgy", [&](Node node) { return ReadBoQCtgy(node, area, list); }},
                          {L"Itemlist", [&](Node node) { return ReadItemlist(node, area, list); }}});
  PopProgress();
  // The collected text is added even if a child failed. An empty head leaves an existing "vortext"
  // alone.
  return (head.IsEmpty() || AddToVortext(head, *GetZiel())) && ok;
}

bool Reader::ReadBoQCtgy(Node category, Area parent, List& list) {
  Y_GaebLvBereichInfo area;
  // Must come before EnterCategory, which copies the ID into the area, from where the entries
  // below get their parent id.
  EnsureOwnId(category);
  if (!EnterCategory(category, parent, area) || !ReadBereichInfo(category, area)) return false;
  m_lvInfo.AddCategory(parent.Number.ToString(), area.Number.GetLastPosNrToken().ToString());
  // The parent has taken these over from its own parent before, so they reach down through all
  // levels.
  for (const auto kind : {area.Wahlposition, area.Entfaellt})  // all within is so, too, even the base of a group
    if (parent.Is(kind)) area.Kind.SetState(kind);
  // Read ahead of the children so that the category entry comes before its contents. A failed
  // label does not stop the body; it counts in the result at the end.
  const bool labelled = ReadCategoryEntry(FindChild(category, L"LblTx"), area, list);
  return ReadChildren(category, {{L"BoQBody", [&](Node body) { return ReadBoQBody(body, area, list); }},
                                 {L"LblTx ALNBGroupNo ALNBSerNo NotApplBoQ CtlgAssign Totals", Skipped},
                                 {s_extensions, Skipped},
                                 {L"CPVCode CONo COStatus TextComplement Accepted AlterBidStatus", Unsupported}}) &&
         labelled;
}

bool Reader::ReadItemlist(Node itemlist, Area parent, List& list) {
  // Padded just as in AnnounceEntries; otherwise the entries would get other numbers here than
  // those announced.
  const Y_GaebLvBereichInfo area = GetItemlistArea(parent);
  PushProgress(CountChildNodes(itemlist));
  const bool ok =
      ReadChildren(itemlist, {{L"Item", [&](Node node) { return ReadItemEntry(node, area, list); }},
                              {L"Remark", [&](Node node) { return ReadRemarkEntry(node, area, list); }},
                              {L"PerfDescr", [&](Node node) { return ReadPerfDescrEntry(node, area, list); }},
                              {L"MarkupItem", [&](Node node) { return ReadMarkupItemEntry(node, area, list); }}});
  PopProgress();
  return ok;
}

// ---- Entries

template <class EntryReader, class... Arguments>
bool Reader::ReadEntry(Item& entry, Arguments&... arguments) {
  // A fresh reader for the entry, so nothing is carried over from the one before, such as the mark
  // for an unknown unit. The settings are added as the last argument, so a Read used here must end
  // with them.
  EntryReader reader(&entry, GetWorkerThread());
  return Delegate(reader, [&] { return reader.Read(arguments..., m_settings); });
}

bool Reader::ReadCategoryEntry(Node label, Area area, List& list) {
  return ReadEntry<Y_GaebX83LblTxReader>(list.AddNew<Item>(L"y_categoryentry"), label, area);
}
bool Reader::ReadItemEntry(Node node, Area area, List& list) {
  // The entry is in the list before it is read and stays there if reading fails.
  Item& entry = list.AddNew<Item>(L"y_itementry");
  return ReportEntryProgress(entry, L"POSITION", ReadEntry<Y_GaebX83ItemReader>(entry, node, area, m_lvInfo));
}
bool Reader::ReadMarkupItemEntry(Node node, Area area, List& list) {
  Item& entry = list.AddNew<Item>(L"y_markupitementry");
  return ReportEntryProgress(entry, L"POSITION", ReadEntry<Y_GaebX83MarkUpItemReader>(entry, node, area, m_lvInfo));
}
bool Reader::ReadPerfDescrEntry(Node node, Area area, List& list) {
  Item& entry = list.AddNew<Item>(L"y_perfdescentry");
  return ReportEntryProgress(entry, L"PERFDESC", ReadEntry<Y_GaebX83PerfDescReader>(entry, node, area, m_lvInfo));
}
bool Reader::ReadRemarkEntry(Node node, Area area, List& list) {
  // Done here because AnnounceEntries does not handle remarks.
  EnsureOwnId(node);
  Item& entry = list.AddNew<Item>(L"y_remarkentry");
  return ReportEntryProgress(entry, L"HINWEIS", ReadEntry<Y_GaebX83RemarkReader>(entry, node, area));
}

// The callers' ReadEntry argument is evaluated before this runs, so the entry already has its
// number if reading got that far.
bool Reader::ReportEntryProgress(const Item& entry, Text label, bool read) {
  Y_LStringW number;
  // An entry without a number in the bill, such as a work description without one, is named by its
  // id.
  if (!YReadValue(entry, L"pos_lv", number) || number.IsEmpty()) YReadValue(entry, L"gaebnr", number);
  const Y_LStringW kind = YTextOf(label);
  if (!read && !HasToAbort()) GetError().AddTailDetailError(kind + L" " + number);  // where to look in the file
  // Progress is reported after a failure as well, and a false from ReportProgress fails the entry.
  return ReportProgress(L"GAEB_IMPORT_P1_P2", {kind, number}) && read;
}

// ---- The opening text

// Where the bidder has gaps to fill it stays an entry.
bool Reader::MoveTextTo(IRTFStream& head, List& list) {
  const Item& entry = *list.GetItemClassByIdx(list.GetCount() - 1);
  if (entry.GetItem(L"postextergaenzungen")) return true;
  IRTFStream text;
  if (!Y_TransferDatenBasis::ImportiereLangText(text, &entry, GetError()) || !AppendRTFStream(head, text)) return false;
  // Compared by address, so that just this entry goes and not one with the same content. The
  // reference is invalid afterwards.
  list.RemoveItemsIf([&](const Y_ExchangeItem& item) { return &item == &entry; });
  return true;
}

bool Reader::AddToVortext(IRTFStream& head, Item& target) {
  IRTFStream vortext;
  // A text that the target already has comes first, and the collected one is appended to it.
  if (const Y_ExchangeItem* const ofAward = target.GetItem(L"vortext")) {
    Y_MultiLanguageRTFText text;
    if (!text.FromExchangeItem(ofAward) || !text.GetText(m_context.MandantenIsoSprachCode, vortext, GetError()))
      return false;
  }
  head.RemoveLastParagraph();
  return AppendRTFStream(vortext, head) && SetBelegText(L"vortext", vortext, m_context, target, GetError());
}

bool Reader::SetBelegText(Text key, const IRTFStream& text, const Y_PositionsImportValidationContext& context,
                          Item& target, Y_Error& error) {
  Y_MultiLanguageRTFText texts;
  auto item = std::make_unique<List>(key);
  // If both languages are "de", one text is set; with "de" and "fr" the text is stored under the
  // client's language and an empty one under "fr".
  const bool oneLanguage = context.GpIsoSprachCode == context.MandantenIsoSprachCode;
  return texts.SetText(context.MandantenIsoSprachCode, text, error) &&
         (oneLanguage || texts.SetText(context.GpIsoSprachCode, Y_LStringW(), error)) &&
         texts.ToExchangeItem(item.get()) && target.SetItem(std::move(item));
}
