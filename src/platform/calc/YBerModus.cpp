/*
 * Stores the calculation modes, recognises technique variables by their names and converts old
 * lists.
 */
#include "platform/calc/YBerModus.h"

#include "platform/core/YCharacters.h"

bool Y_BerModus::IsTechnikVar() const {
  const std::wstring_view name = m_name;
  // "B12" passes. "B" alone needs the size test, because all_of is true for an empty rest.
  return name.size() > 1 && (name[0] == L'B' || name[0] == L'b') && std::ranges::all_of(name.substr(1), YIsDigit);
}

void Y_BerModus::Fields(Y_Fields& f) {
  f.Version(L"Y_BerModus", 1);
  f(L"bermodus_name", m_name);
  f(L"bermodus_wert", m_Menge);
}

void Y_TechnikBerModus::Fields(Y_Fields& f) {
  f.Version(L"Y_TechnikBerModus", 1);
  f(L"bermodus_name", m_name);
  f(L"bermodus_wert", m_menge);
  f(L"bermodus_exakt", m_exakt);
}

Y_TechnikBerModiList::Y_TechnikBerModiList(const Y_BerModiList& alt) {
  // An old entry has one quantity, which also serves as the exact one.
  for (const Y_BerModus& modus : alt) AddTail(Y_TechnikBerModus(modus.GetName(), modus.GetMenge(), modus.GetMenge()));
}
