#include "lumo/totals/YBelegSummenErsteller.h"

#include "lumo/totals/YPosTabSummenErsteller.h"
#include "lumo/totals/YSumTabSummenErsteller.h"

#define Y_BETRAG(Name, Quelle) m_summen.Name = summen.Quelle(Y_LumoAnsicht::Mandant());

bool Y_BelegSummenErsteller::DoWork() {
  if ((m_mode & MitKostenAnteilen) && !ErstelleKostenAnteile()) return false;
  Y_SumTabSummenErsteller summen(Y_SumTabSummenErsteller::MitDienstleistung);
  if (!summen.DoWork(m_beleg)) return YFail(GetError(), summen.GetError());
  Y_BELEGSUMMEN(Y_BETRAG)
  return true;
}

bool Y_BelegSummenErsteller::ErstelleKostenAnteile() {
  Y_PosTabSummenErsteller summen(Y_PosTabSummenErsteller::MitKostenAnteilen);
  if (!summen.DoWork(m_beleg)) return YFail(GetError(), summen.GetError());
  Y_BELEGKOSTEN(Y_BETRAG)
  return true;
}

#undef Y_BETRAG
