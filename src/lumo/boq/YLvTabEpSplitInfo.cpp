/*
 * Stores the price components of a bill and limits the type set on a component to four known
 * words.
 */
#include "lumo/boq/YLvTabEpSplitInfo.h"

void Y_EpSplitEntry::SetType(const Y_LStringW& type) {
  const Y_String_Array bekannte = {L"Wages", L"Materials", L"Plant", L"Miscellaneous"};
  // A known type is kept as passed, not as the list spells it.
  m_type = bekannte.pFindText(type) ? type : L"Unknown";
}

void Y_EpSplitEntry::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"Type", m_type);
  f(L"text", m_Text);
}

void Y_LvTabEpSplitInfo::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"lvtabepsplitinfoliste", m_teile);
}
