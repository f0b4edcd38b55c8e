/*
 * Turns a MarkupItem into an entry of quantity 1 with the ids on which it is charged. These come
 * from its own list or from a search through the positions filed so far in its area, so the items
 * before it must have been read first. The same search supplies the text line that names them. The
 * markup item files itself last and is therefore not among its own candidates.
 */
#include "lumo/gaeb/YGaebX83MarkUpItemReader.h"

#include "lumo/gaeb/YGaebX83Dict.h"

using Reader = Y_GaebX83MarkUpItemReader;
using Info = Y_GaebPosInfo;

bool Reader::Read(Node markup, Area area, Y_GaebLvInfo& lvInfo, Settings settings) {
  if (markup.IsNULL() || !GetZiel()) return false;
  Item& entry = *GetZiel();
  m_settings = settings;
  Info info;
  if (!ReadPosNumber(markup, area, info) || !ReadPosInfo(markup, info, true)) return false;
  AddPosHead(info, area, entry);
  entry.AddItem(L"menge", 1.0);
  entry.AddItem(L"einheit", YGetGaebX83Dict().LookupUnit(L"Stück"));
  Y_String_Array ids;
  // Fails if the area is unknown; GetMarkUpText meets the same failure and puts its fallback
  // wording into the error.
  if (!FindMarkedUpPositions(info, lvInfo, ids))
    return YFail(GetError(), L"STD_ERROR", {info.Number + L": " + GetMarkUpText(info, lvInfo)});
  if (info.Is(Info::Entfaellt)) ids.RemoveAll();  // whatever it is offered at, it is charged on nothing
  else if (ids.IsEmpty()) GetHint().AddTailErrKey(L"ERR_GAEB_MARKUP_EMPTY", {info.Number});
  auto& list = entry.AddNew<Y_ExchangeItemSequence>(L"posliste");
  for (const Y_LStringW& id : ids) {
    list.AddItem(L"gaebnr", id);
    // An id that is not known stays in the list and only causes a hint.
    if (!lvInfo.GetPosInfos().contains(id))
      GetHint().AddTailErrKey(L"ERR_GAEB_MARKUP_REF", {info.Number, YExcerpt(id)});
  }

  bool ok = ReadMarkupDescription(FindChild(markup, L"Description"), info, lvInfo, entry);
  ok &= ReadChildren(
      markup,
      {{L"Description RefDescr Provis HourIt MarkupType MarkupSubQty ALNGroupNo ALNSerNo RefRNo RefPerfNo CtlgAssign "
        L"NotAppl",
        Skipped},
       {s_extensions, Skipped},
       {s_ofOtherPhases, Unsupported},
       {L"KeyIt CoNo CoStatus", Unsupported}});
  AddPreisSplit(lvInfo, entry);
  lvInfo.AddPosInfo(info);
  return ok;
}

bool Reader::FindMarkedUpPositions(const Info& info, const Y_GaebLvInfo& lvInfo, Y_String_Array& ids) {
  const bool all = info.MarkupType.IsStateSet(Info::AllInCat);
  if (!all && !info.MarkupType.IsStateSet(Info::IdentAsMark)) {
    std::ranges::copy(info.MarkedUpIds, std::back_inserter(ids));  // a list counts also where the type is left out
    return true;
  }
  const std::vector<Info>* const before = lvInfo.GetTree().GetPositions(info.AreaNumber);
  if (!before) return false;
  Y_String_Array found;
  // With A, B, markup Z, C, D before it, "all" collects D and C and stops at Z. If Z comes
  // directly before it, nothing is found yet, so the search passes Z and takes B and A. The search
  // for marked items has no such stop and covers the whole area.
  for (auto position = before->rbegin(); position != before->rend(); ++position) {
    if (all ? !position->MarkupType.GetStates() : position->MarkupIt) found.AddTail(position->Id);
    else if (all && !found.empty()) break;
  }
  // Found from back to front, so reversed again into the order of the bill.
  ids.insert(ids.end(), found.rbegin(), found.rend());
  return true;
}

Y_LStringW Reader::GetMarkUpText(const Info& info, const Y_GaebLvInfo& lvInfo) {
  const Y_LStringW line = L"Zuschlag auf die Position(en) ";
  Y_String_Array ids, numbers;
  if (!FindMarkedUpPositions(info, lvInfo, ids))
    return line + L"- zu bezuschlagende Position(en) konnten nicht ermittelt werden";
  // Ids without a known position are left out of the line.
  for (const Y_LStringW& id : ids)
    if (const auto found = lvInfo.GetPosInfos().find(id); found != lvInfo.GetPosInfos().end())
      numbers.AddTail(found->second.Number);
  return line + TokenListToString(numbers, L", ");
}

bool Reader::AddMarkUpTextLine(Y_String_Array& lines, const Info& info, const Y_GaebLvInfo& lvInfo) {
  lines.AddTail(GetMarkUpText(info, lvInfo));
  return true;
}

bool Reader::ReadMarkupDescription(Node description, const Info& info, const Y_GaebLvInfo& lvInfo, Item& entry) {
  Y_String_Array before, after;
  // The marks go above the description, the line on the marked-up positions below it.
  return CollectMarkLines(before, info, lvInfo) && AddMarkUpTextLine(after, info, lvInfo) &&
         AddDescription(description, info, before, after, entry);
}
