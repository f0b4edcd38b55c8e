/*
 * Keeps the steps of a graduated discount and finds the one that applies to an amount. Both
 * lookups go through FindStufe and differ in what they take from the step, its percentage or its
 * fixed amount.
 */
#include "platform/trade/YStaffelRabatt.h"

void Y_RabattStufe::Fields(Y_Fields& f) {
  f.Version(L"Y_RabattStufe", 1);
  f(L"abbetrag", m_AbBetrag);
  f(L"prozent", m_Prozent);
  f(L"betrag", m_Betrag);
}

void Y_StaffelRabatt::AddStufe(const Y_RabattStufe& stufe) {
  const auto stelle = std::lower_bound(begin(), end(), stufe, [](const Y_RabattStufe& a, const Y_RabattStufe& b) {
    return a.GetAbBetrag() < b.GetAbBetrag();
  });
  if (stelle != end() && stelle->GetAbBetrag() == stufe.GetAbBetrag()) *stelle = stufe;
  else insert(stelle, stufe);
}

// The sign is ignored, so with steps at 100 and 500 an amount of -300 gets the step at 100. Of two
// steps with the same AbBetrag the later one wins.
const Y_RabattStufe* Y_StaffelRabatt::FindStufe(Y_Currency betrag) const {
  const Y_RabattStufe* hoechste = nullptr;  // a table from another system may stand in any order
  for (const Y_RabattStufe& stufe : *this)
    if (stufe.GetAbBetrag() <= betrag.Abs() && (!hoechste || hoechste->GetAbBetrag() <= stufe.GetAbBetrag()))
      hoechste = &stufe;
  return hoechste;
}
bool Y_StaffelRabatt::LookUp(Y_Currency betrag, Y_Prozent& prozent) const {
  if (IsEmpty()) return false;
  const Y_RabattStufe* const stufe = FindStufe(betrag);
  // Steps exist but the amount lies below them: the discount is zero and the lookup still
  // succeeds.
  prozent = stufe ? stufe->GetProzent() : Y_Prozent();
  return true;
}
bool Y_StaffelRabatt::LookUp(Y_Currency betrag, Y_Currency& wert) const {
  if (IsEmpty()) return false;
  const Y_RabattStufe* const stufe = FindStufe(betrag);
  wert = stufe ? stufe->GetBetrag() : Y_Currency();
  return true;
}
