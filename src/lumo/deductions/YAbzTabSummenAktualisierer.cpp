#include "lumo/deductions/YAbzTabSummenAktualisierer.h"

#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YAbzTabEntryFactory.h"

bool Y_AbzTabSummenAktualisierer::VisitAbzTab(Y_AbzTab* table) {
  m_offen = m_neu = {};
  return table && std::ranges::all_of(*table, [&](IAbzTabEntry* zeile) { return zeile->Visit(*this); });
}

// The net amount of a double part sum stands in another one already.
bool Y_AbzTabSummenAktualisierer::VisitAftTeilSummenEntry(Y_AftTeilSummenEntry* zeile) {
  if (!zeile) return false;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
    m_offen[ansicht] += zeile->IsDoppel() ? zeile->GetBetraege(ansicht).GetNurMwst() : zeile->GetBetraege(ansicht);
  return true;
}

bool Y_AbzTabSummenAktualisierer::VisitAftSummeEntry(Y_AftSummeEntry* zeile) { return Zeige(zeile, m_offen); }
bool Y_AbzTabSummenAktualisierer::VisitVorgAbzTeilSummenEntry(Y_VorgAbzTeilSummenEntry* zeile) {
  return ZieheAb(zeile);
}
bool Y_AbzTabSummenAktualisierer::VisitAftOffeneSummeEntry(Y_AftOffeneSummeEntry* zeile) {
  return Zeige(zeile, m_offen);
}
bool Y_AbzTabSummenAktualisierer::VisitAbzPosEntry(Y_AbzPosEntry* zeile) { return Berechne(zeile); }
bool Y_AbzTabSummenAktualisierer::VisitNeueAbzTeilSummenEntry(Y_NeueAbzTeilSummenEntry* zeile) {
  return Berechne(zeile);
}
bool Y_AbzTabSummenAktualisierer::VisitAftRestSummeEntry(Y_AftRestSummeEntry* zeile) { return Zeige(zeile, m_offen); }
bool Y_AbzTabSummenAktualisierer::VisitAbzZuZahlendeSummeEntry(Y_AbzZuZahlendeSummeEntry* zeile) {
  return Zeige(zeile, m_neu);
}

bool Y_AbzTabSummenAktualisierer::ZieheAb(const Y_AbzTabEntry* zeile) {
  if (!zeile) return false;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) m_offen[ansicht] -= zeile->GetBetraege(ansicht);
  return true;
}

bool Y_AbzTabSummenAktualisierer::Berechne(const Y_AbzTabEntry* zeile) {
  if (!ZieheAb(zeile)) return false;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) m_neu[ansicht] += zeile->GetBetraege(ansicht);
  return true;
}

bool Y_AbzTabSummenAktualisierer::Zeige(Y_AbzTabEntry* zeile, const Summen& summen) {
  if (!zeile) return false;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) zeile->SetBetraege(ansicht, summen[ansicht]);
  return true;
}
