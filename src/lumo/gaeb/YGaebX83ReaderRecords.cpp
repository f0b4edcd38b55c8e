// The records that several elements of a tender share, and the lines that announce them
#include "lumo/gaeb/YGaebX83Reader.h"

using Reader = Y_GaebX83Reader;
using Info = Y_GaebPosInfo;

namespace {
// The function returned holds a reference to the states, so they have to live until the children
// are read. Several elements can each add their own state to the same set.
auto Switch(Y_MultiState& states, std::uint32_t state) {  // "No" takes nothing back that its section says
  return [&states, state](bool on) {
    if (on) states.SetState(state);
  };
}
}  // namespace

// A quantity is passed over with a warning, while any other child that is not listed refuses the
// tender, since ReadChildren is called without a last argument.
bool Reader::ReadCtlgAssign(Node node, Y_GaebCtlgAssign& assign) {
  return ReadChildren(
      node, {Field(L"CtlgID", assign.CtlgId), Field(L"CtlgCode", assign.CtlgCode), {L"Quantity", Unsupported}});
}

// Each CtlgAssign gets a new entry at the moment it is met, so one element can carry several. The
// reference to the entry is used only while that child is read, and later additions cannot harm
// it.
Reader::Rule Reader::CtlgAssigns(Y_GaebElementInfo& info) {
  return {L"CtlgAssign", [this, &info](Node node) { return ReadCtlgAssign(node, info.CtlgAssigns.emplace_back()); }};
}

bool Reader::ReadCtlg(Node node, Y_GaebCtlgInfo& ctlg) {
  return ReadChildren(node, {Field(L"CtlgID", ctlg.CtlgId),
                             Field(L"CtlgType", ctlg.CtlgType),
                             Field(L"CtlgName", ctlg.CtlgName),
                             {L"CtlgAssignType", Unsupported}});
}

// Picks out only what describes the area itself. Other elements are skipped without a word,
// because an area also holds content that this record does not keep; stray text still gives a
// warning.
bool Reader::ReadBereichInfo(Node node, Y_GaebLvBereichInfo& area) {
  return ReadChildren(
      node,
      {Field(L"ALNBGroupNo", area.AlnGroupNo), OnText(L"ALNBSerNo", [&](Text text) { area.SetAlnSerNo(text); }),
       CtlgAssigns(area), OnYesNo(L"NotApplBoq", Switch(area.Kind, Info::Entfaellt))},
      Skipped);
}

// Collects the properties of an entry and passes over the elements it has no rule for. With
// withDescription false the Description counts as read and the standard text fields stay as they
// were. Sub-readers fill the same info, so it should be fresh for each entry.
bool Reader::ReadPosInfo(Node node, Info& info, bool withDescription) {
  // The entry is added before its attribute is read: a RefItem without IDRef leaves an empty id in
  // the list and is no error.
  const auto markedUp = [&](Node ref) { return ReadAttribute(ref, L"IDRef", info.MarkedUpIds.emplace_back(), false); };
  const auto markedUpList = [&](Node list) {  // a markup is charged on whole items, never on a part of their quantity
    return ReadChildren(list, {{L"RefItem", markedUp}, {L"SubQty", Unsupported}}, Skipped);
  };
  // One function serves both elements and takes the kind from the element's name; this works
  // because the rule below lists just these two. A further reference replaces the kind, and the id
  // as well if it has an IDRef.
  const auto reference = [&](Node ref) {
    info.RefKind = IsNamed(ref, L"RefRNo") ? Info::RefToPosition : Info::RefToPerfDesc;
    return ReadAttribute(ref, L"IDRef", info.RefId, false);
  };
  return ReadChildren(node,
                      {OnText(L"Provis", [&](Text text) { info.SetProvisional(text); }),
                       OnYesNo(L"HourIt", Switch(info.Kind, Info::Regieposition)),
                       OnYesNo(L"LumpSumItem", Switch(info.Provision, Info::Pauschal)),
                       Field(L"MarkupIt", info.MarkupIt),
                       OnText(L"MarkupType", [&](Text text) { info.SetMarkupType(text); }),
                       {L"MarkupSubQty", markedUpList},
                       Field(L"ALNGroupNo", info.AlnGroupNo),
                       OnText(L"ALNSerNo", [&](Text text) { info.SetAlnSerNo(text); }),
                       {L"RefRNo RefPerfNo", reference},
                       CtlgAssigns(info),
                       OnYesNo(L"SumDescr", Switch(info.Kind, Info::Leitbeschreibung)),
                       OnText(L"PerfNo", [&](Text text) { info.SetPerfNo(text); }),
                       OnText(L"SubDNo", [&](Text text) { info.SetSubDNo(text); }),
                       OnYesNo(L"NotAppl", Switch(info.Kind, Info::Entfaellt)),
                       // A performance description may have several, each with a standard text of its own.
                       {L"Description", [&](Node text) { return !withDescription || ReadDescription(text, info); }}},
                      Skipped);
}

bool Reader::ReadDescription(Node node, Info& info) {
  // The record is emptied first: ids are appended while reading, so those of an earlier
  // Description would otherwise mix with the new ones. The state is set before the reading and
  // stays set if that fails.
  const auto standardText = [&](Node child) {
    info.Stlb.SetState(Info::HasSTLBBau);
    return ReadSTLBBau(child, info.STLBBau = {});
  };
  // Called only when StLNo has content, so an empty element does not set the state and GetStlbMark
  // can still fall back on the other reference.
  const auto number = [&](Text text) {
    info.Stlb.SetState(Info::HasStLNo);
    info.StLNo = text;
  };
  return ReadChildren(node,
                      {{L"STLBBau", standardText},
                       OnText(L"StLNo", number),
                       {L"CompleteText", [&](Node text) { return ReadCompleteText(text, info); }}},
                      Skipped);
}

bool Reader::ReadCompleteText(Node node, Info& info) {
  return ReadChildren(node, {Field(L"ComplTSB", info.ComplTSB)}, Skipped);
}

// Strict, unlike the description around it: a child other than these two refuses the tender. Each
// STLBBauID adds an entry to the ids, whereas a repeated STLBBauCtlg overwrites the fields it
// fills.
bool Reader::ReadSTLBBau(Node node, Y_GaebSTLBauInfo& info) {
  return ReadChildren(node, {{L"STLBBauCtlg", [&](Node child) { return ReadSTLBBauCtlg(child, info); }},
                             {L"STLBBauID", [&](Node child) { return ReadSTLBBauID(child, info); }}});
}

bool Reader::ReadSTLBBauCtlg(Node node, Y_GaebSTLBauInfo& info) {
  return ReadChildren(node,
                      {Field(L"CtlgName", info.CtlgName), Field(L"WCtg", info.WCtg), Field(L"CostGrp", info.CostGrp),
                       Field(L"VersDate", info.VersDate), Field(L"Group", info.Group)});
}

bool Reader::ReadSTLBBauID(Node node, Y_GaebSTLBauInfo& info) {
  // The rules below write through this reference, so nothing may be added to Ids until
  // ReadChildren returns.
  Y_GaebSTLBauId& id = info.Ids.emplace_back();
  return ReadChildren(node, {Field(L"ArtChrIdent", id.ArtChrIdent), Field(L"ArtChIdx", id.ArtChIdx),
                             Field(L"ChVIdent", id.ChVIdent), Field(L"OutlTextPart", id.OutlTextPart)});
}

// ---- Mark lines

Y_LStringW Reader::GetPositionKindMark(const Info& info) {
  // An entry can have several of these states but gets one line, so the order decides. With
  // Entfaellt and Regieposition both set, the line is "*** Position entfällt". An entry with none
  // of them gets an empty text.
  if (info.Is(Info::Entfaellt)) return L"*** Position entfällt";
  if (info.Is(Info::Unterbeschreibung)) return L"*** Unterbeschreibung " + info.SubDNo;
  if (info.Is(Info::Regieposition)) return L"*** Regieposition";
  if (info.Is(Info::Leitbeschreibung)) return L"*** Leitbeschreibung";
  if (info.Is(Info::Ausfuehrungsbeschreibung)) return L"*** Ausführungsbeschreibung " + info.PerfNo;
  if (info.Is(Info::Grundposition)) return L"*** Grundposition " + info.GetAlnNumber(false);
  // The only mark with two numbers, both from GetAlnNumber: with false for the position itself,
  // with true for the one behind "zu".
  if (info.Is(Info::Wahlposition))
    return L"*** Wahlposition " + info.GetAlnNumber(false) + L" zu " + info.GetAlnNumber(true);
  return {};
}

// Again one line at most. Pauschal, which LumpSumItem sets in the same states, shows only when
// neither kind of Bedarfsposition is set.
Y_LStringW Reader::GetProvisionalMark(const Info& info) {
  if (info.Provision.IsStateSet(Info::BedarfMitGB)) return L"*** Bedarfsposition mit GB";
  if (info.Provision.IsStateSet(Info::BedarfOhneGB)) return L"*** Bedarfsposition ohne GB";
  if (info.Provision.IsStateSet(Info::Pauschal)) return L"*** Pauschalposition";
  return {};
}

Y_LStringW Reader::GetReferenceMark(const Info& info, const Y_GaebLvInfo::PosMap& positions) {
  Y_LStringW line = L"gemäß ";
  // The map has to be filled before marks are made, or a reference to a later entry would not be
  // found. find leaves the map unchanged for an unknown id.
  const auto found = positions.find(info.RefId);
  if (found == positions.end()) return line;  // the tender lacks what it names
  if (info.RefKind.IsStateSet(Info::RefToPosition)) line += L"Position " + found->second.Number;
  else if (info.RefKind.IsStateSet(Info::RefToPerfDesc)) line += L"Ausführungsbeschreibung " + found->second.PerfNo;
  return line;
}

Y_LStringW Reader::GetStlbMark(const Info& info) {
  // A StLNo takes precedence when the entry has both kinds of standard text; the STLBBau reference
  // is used only without it.
  if (info.Stlb.IsStateSet(Info::HasStLNo)) return FormatStLNo(info.StLNo);
  return info.Stlb.IsStateSet(Info::HasSTLBBau) ? FormatSTLBBauRef(info.STLBBau) : Y_LStringW();
}

// An assignment holds only the id of its catalogue, so the name comes from the map: "DIN 276" with
// code "330" gives "DIN 276: 330". An id the map lacks gives an empty text, not an error.
Y_LStringW Reader::GetCtlgAssignMark(const Y_GaebCtlgAssign& assign, const Y_GaebLvInfo::CtlgMap& ctlgs) {
  const auto found = ctlgs.find(assign.CtlgId);
  return found == ctlgs.end() ? Y_LStringW() : found->second.CtlgName + L": " + assign.CtlgCode;
}

Y_LStringW Reader::FormatStLNo(Text number) {
  // 0123456789 becomes 01.234/567.89.
  std::wstring text(number);
  // Only even lengths from 8 to 16 are grouped; others follow the prefix as they are. Signs are
  // inserted from right to left so that the earlier positions stay valid: 0123456789 gets a point
  // at 8 (01234567.89), a slash at 5 (01234/567.89) and a point at 2. With 8 digits the loop does
  // not run: 01234567 becomes 01.234/567.
  if (const int length = number.Length(); length >= 8 && length <= 16 && length % 2 == 0) {
    for (int at = length - 2; at >= 8; at -= 2) text.insert(at, L".");
    text.insert(5, L"/").insert(2, L".");
  }
  return Y_LStringW(L"StL-Nr. " + text);
}

// Each part brings its own separator, so an empty one leaves no gap: "STLB-Bau", "2007-04" and
// "013" give "STLB-Bau: 2007-04 013", and without the date "STLB-Bau 013".
Y_LStringW Reader::FormatSTLBBauRef(const Y_GaebSTLBauInfo& info) {
  Y_LStringW line = info.CtlgName;
  if (!info.VersDate.IsEmpty()) line += L": " + info.VersDate;
  if (!info.WCtg.IsEmpty()) line += L" " + info.WCtg;
  return line;
}
