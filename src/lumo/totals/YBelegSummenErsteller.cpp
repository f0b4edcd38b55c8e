/*
 * Fills the cost sums, if the mode asks for them, and then the main sums. A builder that fails is
 * dropped after its error is handed on.
 */
#include "lumo/totals/YBelegSummenErsteller.h"

bool Y_BelegSummenErsteller::DoWork() {
  return (!(m_mode & MitKostenAnteilen) || Create(m_kosten, Y_PosTabSummenErsteller::MitKostenAnteilen)) &&
         Create(m_summen, Y_SumTabSummenErsteller::MitDienstleistung);
}

template <class Ersteller>
bool Y_BelegSummenErsteller::Create(std::optional<Ersteller>& summen, int mode) {
  if (summen.emplace(mode).DoWork(m_beleg)) return true;
  YFail(GetError(), summen->GetError());
  summen.reset();
  return false;
}
