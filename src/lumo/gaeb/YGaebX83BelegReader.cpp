/*
 * Loads a tender file and turns its XML into a tree of transfer items. DoWork stores the settings
 * and the context, opens the document and passes it to ReadGaeb; from there the section methods
 * walk the children of their node through tables of element names and handlers. Values land either
 * in an item of the section or directly in the target, where later steps look them up, as the
 * currency check does. Long texts and the bill of quantities go to readers of their own, run
 * through Delegate.
 */
#include "lumo/gaeb/YGaebX83BelegReader.h"

#include "lumo/gaeb/YGaebX83PosTabReader.h"
#include "lumo/gaeb/YGaebX83TextPartReader.h"
#include "lumo/gaeb/YGaebX83TextReader.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YTransferBelegHeader.h"
#include "platform/core/YKidFactory.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YAtVerbindungsArt.h"

using Reader = Y_GaebX83BelegReader;

// Settings and context are stored before reading because the section methods use them. Without a
// target the file is not opened. The target is logged even when reading failed, with what had been
// filled in by then.
bool Reader::DoWork(const Y_FileName& file, const Y_BelegImportValidationContext& context,
                    const Y_GaebX83ImportSettings& settings) {
  m_settings = settings;
  m_context = context;
  const auto document = GetZiel() ? OpenDocument(file, GetError()) : nullptr;
  if (!document) return false;
  GetZiel()->AddVersionEntry(1);
  const bool ok = ReadGaeb(*document, *GetZiel());
  Y_YappfwModulHelper::LogXMLData(L"GAEB X83 Import", L"LOG_GAEBX83_IMPORT_DATA", GetZiel());
  return ok;
}

std::unique_ptr<Y_XMLDOMDocument> Reader::OpenDocument(const Y_FileName& file, Y_Error& error) {
  auto document = std::make_unique<Y_XMLDOMDocument>();
  if (!document->Load(file, error)) return nullptr;
  // The section methods look elements up by plain names, so a prefix on the root has to go before
  // anything is read.
  document->DropPrefixOfRoot();
  return document;
}

// The read result comes last, so a section that failed still reports its progress; after a cancel
// nothing is reported and the result is false.
bool Reader::ReportSectionProgress(Text section, bool read) {
  return !HasToAbort() && ReportProgress(L"GAEB_IMPORT_P1", {YTextOf(section)}) && read;
}

bool Reader::ReadGaeb(Y_XMLDOMNode node, Item& target) {
  if (!FindGaebRoot(node)) return YFail(GetError(), L"ERR_XMLREAD_ROOT_MISSING", {L"gaeb"});
  // Further AddText elements count as read without another call, since std::exchange yields true
  // from the second one on.
  bool hasText = false;  // the first one reads all
  PushProgress(CountChildNodes(node));
  // The result is kept in a variable so that PopProgress runs after a failure too; a return in
  // between would leave the progress level open.
  const bool ok = ReadChildren(
      node, {{L"GAEBInfo", [&](Node child) { return ReadGaebInfo(child, target); }},
             {L"PrjInfo", [&](Node child) { return ReadPrjInfo(child, target); }},
             {L"Award", [&](Node child) { return ReadAward(child, target); }},
             {L"AddText", [&](Node child) { return std::exchange(hasText, true) || ReadNachtext(child, target); }},
             {L"Order Invoice Signature *:Signature", Unsupported}});
  PopProgress();
  return ReportSectionProgress(L"ERF_LEISTUNGSVERZEICHNIS", ok);
}

bool Reader::ReadGaebInfo(Node node, Item& target) {
  Item* const info = &target.AddNew<Item>(L"gaebinfo");
  const bool ok = ReadChildren(node, {Value(L"Version Certific", &Reader::AddTextValue, info),
                                      Value(L"VersDate", &Reader::AddYearMonthValue, info),
                                      Value(L"Date", &Reader::AddDateValue, info),
                                      {L"Time ProgSystem ProgName *GAEB2000 *GAEB90 *Toolbox:Gaeb90", Skipped}});
  return ReportSectionProgress(L"INFO", ok);
}

// ---- The project

bool Reader::ReadPrjInfo(Node node, Item& target) {
  // Filled apart and added after the children; the number, the description and the currency code
  // go to the target itself.
  auto info = std::make_unique<Item>(L"prjinfo");
  // The project's currency is kept twice: under "cur" for this section and under "ma_isocode" in
  // the target, where ReadAward falls back on it.
  const auto currency = [&](Node cur) {
    return AddTextValue(cur, L"cur", info.get()) && AddTextValue(cur, L"ma_isocode", &target);
  };
  // The description wins over the label whichever comes first: LblPrj adds "vorgang_bez" only if
  // it is new, while Descrip sets it.
  const bool ok = ReadChildren(node, {Value(L"NamePrj", &Reader::AddTextValue, &target, L"vorgang_nr"),
                                      OnText(L"LblPrj", [&](Text text) { target.AddItemIfNew(L"vorgang_bez", text); }),
                                      {L"Descrip", [&](Node text) { return ReadProjectDescription(text, target); }},
                                      {L"Cur", currency},
                                      Value(L"CurLbl", &Reader::AddTextValue, info.get()),
                                      Value(L"BidCommPerm", &Reader::AddYesNoValue, info.get()),
                                      {L"AlterBidPerm UPFracDig PrjID AddText Communication CtlgAssign", Unsupported}});
  target.AddItem(std::move(info));
  return ReportSectionProgress(L"PROJECTINFO", ok);
}

// Converts the block to a string with line breaks. An empty one succeeds and leaves the label from
// LblPrj in place.
bool Reader::ReadProjectDescription(Node node, Item& target) {
  Y_GaebX83TextPartReader reader(m_mode, GetWorkerThread());
  Y_LStringW text;
  const auto read = [&] {
    return reader.ReadBlock(node) && reader.ConvertToString(text, IRTFStream::GetNewLineText());
  };
  return Delegate(reader, read) && (text.IsEmpty() || target.SetItem(L"vorgang_bez", text));
}

// ---- The award

bool Reader::ReadAward(Node node, Item& target) {
  bool hasText = false;
  // DP has to come before BoQ for this to work: once it has failed, a BoQ returns false without
  // being read.
  bool isTender = true;  // the bill of another phase would bury that one reason under thousands
  PushProgress(CountChildNodes(node));
  const bool ok = ReadChildren(
      node, {{L"DP", [&](Node child) { return isTender = ReadDataPhase(child, target); }},
             {L"AwardInfo", [&](Node child) { return ReadAwardInfo(child, target); }},
             {L"OWN", [&](Node child) { return ReadOwner(child, target); }},
             {L"AddText", [&](Node child) { return std::exchange(hasText, true) || ReadVortext(child, target); }},
             {L"BoQ", [&](Node child) { return isTender && ReadBoQSection(child, target); }},
             {L"IndivAgrInfo Requester CTR CnstSite NotifSite WgChange", Unsupported}});
  PopProgress();
  target.AddNew<Item>(L"award");  // empty: its values stand in the others

  const Y_LStringW eigene = m_context.Positionen.MandantenWaehrung.GetIsoCode();  // in which the bid will be
  // The award's own currency is tried first, then "ma_isocode", which is there only if the project
  // was read before the award.
  const Item* const info = target.GetItemClass(L"awardinfo");
  Y_LStringW cur;  // that of the project, unless the award has one of its own
  // Only texts of three letters are compared, without regard to case: with "EUR" as own currency
  // "usd" gives a hint, "eur" and "Euro" give none. The hint does not change the result.
  if (((info && YReadValue(*info, L"cur", cur)) || YReadValue(target, L"ma_isocode", cur)) && cur.Length() == 3 &&
      cur.CompareNoCase(eigene) != 0)
    GetHint().AddTailErrKey(L"ERF_ERR_WAEHRUNG_MISMATCH", {eigene, cur});
  return ok;
}

bool Reader::ReadDataPhase(Node node, Item& target) {
  Item& header = target.AddNew<Item>(L"header");
  header.AddVersionEntry(Y_BelegTransferHelper::Version);  // it is read back as the header of a transfer
  // A new id is made at each import, so reading one file twice gives two different ids.
  header.AddItem(L"vorgang_uuid", Y_KidFactory::GetNewKid().ToString());
  header.AddItem(L"check_gp_nr", false);  // its sender has no number here
  return AddDataPhaseValue(node, L"source", &header);
}

bool Reader::ReadAwardInfo(Node node, Item& target) {
  Item* const info = &target.AddNew<Item>(L"awardinfo");
  const bool ok = ReadChildren(
      node, {Value(L"Cat Cur CurLbl SubmLoc ContrNo AcceptType", &Reader::AddTextValue, info),
             Value(L"OpenDate EvalEnd CnstStart CnstEnd ContrDate AcceptDate", &Reader::AddDateValue, info),
             Value(L"WarrDur", &Reader::AddIntValue, info),
             Value(L"WarrUnit", &Reader::AddDurationUnitValue, info),
             Value(L"WarrantPcnt", &Reader::AddDecimalValue, info),
             {L"OpenTime", Skipped},
             {L"SpecialType BidDate WarrEnd PerformPcnt COInfo MaintInfo MastAgrInfo BoQID CashDiscount CtlgAssign",
              Unsupported}});
  return ReportSectionProgress(L"AWARDINFO", ok);
}

bool Reader::ReadOwner(Node node, Item& target) {
  // Handed to the target only after the children are read; the move empties the pointer, so
  // nothing may fill the sender afterwards.
  auto sender = std::make_unique<Item>(L"absender");
  // The number of the award gets the key that a transfer has for the number of its sender.
  const bool ok = ReadChildren(node, {{L"Address", [&](Node address) { return ReadAddress(address, *sender); }},
                                      Value(L"AwardNo", &Reader::AddTextValue, &target, L"gp_nr"),
                                      {L"DPNo AcctRecNo CntryType CntryName AddText", Unsupported}});
  target.AddItem(std::move(sender));
  return ReportSectionProgress(L"AUDFTRAGGEBER", ok);  // the key is spelled so
}

bool Reader::ReadAddress(Node node, Item& sender) {
  const auto text = [&](std::wstring_view name, Text key) { return Value(name, &Reader::AddTextValue, &sender, key); };
  const auto country = [&](Node name) {  // or its code
    return AddTextValue(name, L"land", &sender) && AddCountryValue(name, L"land_iso", &sender);
  };
  // An address has its first line in "vorname".
  const bool ok = ReadChildren(
      node, {text(L"Name1", L"vorname"),
             text(L"Name2", L"name"),
             text(L"Name3", L"zusatz"),
             text(L"Name4", L"zusatz2"),
             text(L"Street", L"strasse"),
             text(L"PCode", L"plz"),
             text(L"City", L"ort"),
             {L"Country", country},
             {L"Phone", [&](Node value) { return ReadConnection(value, Y_AtVerbindungsArt::Phone(), sender); }},
             {L"Fax", [&](Node value) { return ReadConnection(value, Y_AtVerbindungsArt::Fax(), sender); }},
             {L"Email", [&](Node value) { return ReadConnection(value, Y_AtVerbindungsArt::EMail(), sender); }},
             {L"ILN CtlgAssign Contact VATID Bank", Unsupported}});
  // Only after the children is it known whether Country gave a code; the default fills in when it
  // did not.
  sender.AddItemIfNew(L"land_iso", L"DEU");  // the format is German
  return ok;
}

// An element without content is no error and adds nothing. The key is the name of the connection
// kind in lower case.
bool Reader::ReadConnection(Node node, const Y_AtVerbindungsArt& kind, Item& sender) {
  return !node.HasChilds() || AddTextValue(node, kind.Get().ToLower(), &sender);
}

// ReadVortext and ReadNachtext differ only in key and section name. The stream is handed on only
// if reading succeeded, but the section is reported either way, unless the user has cancelled.
bool Reader::ReadBelegText(Node node, Text key, Text section, Item& target) {
  Y_GaebX83TextReader reader(Y_GaebX83TextReader::WithStyles, GetWorkerThread());
  const bool ok =
      Delegate(reader, [&] { return reader.ReadAddTexts(node, true, true); }) &&
      Y_GaebX83PosTabReader::SetBelegText(key, reader.GetStream(), m_context.Positionen, target, GetError());
  return ReportSectionProgress(section, ok);
}

// The position reader gets the target itself, not an item of this section.
bool Reader::ReadBoQSection(Node node, Item& target) {
  Y_GaebX83PosTabReader reader(&target, GetWorkerThread());
  return Delegate(reader, [&] { return reader.DoWork(node, m_context.Positionen, m_settings); });
}
