/*
 * Restricts a line before VAT to a security held back: a percentage of 0 or below, on another base
 * than the sum of the positions, without steps. What does not fit is refused in the setters,
 * before the base class sees it.
 */
#include "lumo/totalstable/YSicherheitsEinbEntry.h"

#include "platform/trade/YZuAbschlag.h"

bool Y_SicherheitsEinbEntry::CopyFrom(const Y_Sicherheit* vorlage) {
  if (!CopyBaseDataFrom(vorlage)) return false;
  m_Druckbar = vorlage->IsDruckbar();
  return true;
}

bool Y_SicherheitsEinbEntry::SetZuschlagBetragTo(Y_LumoAnsicht, const Y_Currency&) { return Verboten(); }
bool Y_SicherheitsEinbEntry::SetZuschlagProzentTo(const Y_Prozent& prozent) {
  // -5 and 0 are passed on, 5 gives false and leaves the line unchanged.
  return prozent.GetValue() <= 0 && Y_ZuAbschlagVorMwstEntry::SetZuschlagProzentTo(prozent);
}
bool Y_SicherheitsEinbEntry::SetSummenBezug(const Y_AtZuAbschlagsSummenBezug& bezug) {
  return bezug.IsPosSummenBezug() ? Verboten() : Y_ZuAbschlagVorMwstEntry::SetSummenBezug(bezug);
}
bool Y_SicherheitsEinbEntry::SetVariabel(bool variabel) {
  return variabel ? Verboten() : Y_ZuAbschlagVorMwstEntry::SetVariabel(false);
}
bool Y_SicherheitsEinbEntry::SetStaffelRabatt(const Y_StaffelRabatt&) { return Verboten(); }

void Y_SicherheitsEinbEntry::Fields(Y_Fields& f) {
  Y_ZuAbschlagVorMwstEntry::Fields(f);
  f.Version(StaticClassName(), 1);
  f({}, m_Druckbar);
}

void Y_SicherheitsEinbEntry::Exchange(Y_Fields& f) {
  Y_ZuAbschlagVorMwstEntry::Exchange(f);
  f.Version(StaticLowerClassName(), 1, f.Required);
  f(L"druckbar", m_Druckbar);
}
