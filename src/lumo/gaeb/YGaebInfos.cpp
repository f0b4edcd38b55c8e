/*
 * Turns texts of the tender into state bits of an element and gathers the positions and split
 * entries of a bill. A position goes both into the tree, by its area, and into the map, by its id.
 * The split entries need their count set before they can be filled.
 */
#include "lumo/gaeb/YGaebInfos.h"

// "2" makes an alternative; "0" or a text that is no number makes a base. Both bits are cleared
// first, so a second call can switch the kind.
void Y_GaebElementInfo::SetAlnSerNo(const Y_LStringW& text) {
  AlnSerNo = text;
  std::int64_t number = 0;
  Kind.ResetState(Grundposition | Wahlposition);
  Kind.SetState(text.ToInt64(number) && number != 0 ? Wahlposition : Grundposition);
}

Y_LStringW Y_GaebElementInfo::GetAlnNumber(bool ofBase) const {
  if (ofBase) return AlnGroupNo + L".0";
  return AlnSerNo.IsEmpty() ? AlnGroupNo : AlnGroupNo + L"." + AlnSerNo;
}

void Y_GaebPosInfo::SetProvisional(const Y_LStringW& text) {
  const Y_LStringW word = text.ToLower();
  if (word == L"withtotal") Provision.SetState(BedarfMitGB);
  else if (word == L"withouttotal") Provision.SetState(BedarfOhneGB);
  else Provision.ResetState(BedarfMitGB | BedarfOhneGB);
}

void Y_GaebPosInfo::SetMarkupType(const Y_LStringW& text) {
  const Y_LStringW word = text.ToLower();
  if (word == L"identasmark") MarkupType.SetState(IdentAsMark);
  else if (word == L"allincat") MarkupType.SetState(AllInCat);
  else if (word == L"listinsubqty") MarkupType.SetState(ListInSubQty);
  else MarkupType = {};
}

void Y_GaebPosInfo::SetPerfNo(const Y_LStringW& text) {
  PerfNo = text;
  Kind.SetState(Ausfuehrungsbeschreibung);
}

void Y_GaebPosInfo::SetSubDNo(const Y_LStringW& text) {
  SubDNo = text;
  Kind.SetState(Unterbeschreibung);
}

Y_LvTabEpSplitInfo Y_GaebLvInfo::GetEpSplitInfo() const {
  Y_LvTabEpSplitInfo info;
  for (const Y_EpSplitEntry& entry : m_split) info.AddTail(entry);
  return info;
}

// Of two positions with one id the tree keeps both, the map the first.
void Y_GaebLvInfo::AddPosInfo(const Y_GaebPosInfo& info) {
  m_tree.AddPosition(info.AreaNumber, info);
  AnnouncePosInfo(info);
}

void Y_GaebLvInfo::SetSplitEntry(int index, const Y_EpSplitEntry& entry) {
  if (index >= 0 && index < GetSplitCount()) m_split[index] = entry;
}
