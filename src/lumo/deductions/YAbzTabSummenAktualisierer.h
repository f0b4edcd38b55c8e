#pragma once
#include "lumo/deductions/YAbzTabEntry.h"

// Writes the running sums of a deductions table into its four sum rows. It neither rounds nor converts.
class Y_AbzTabSummenAktualisierer final : public IAbzTabEntryVisitor {
  Y_CLASS(Y_AbzTabSummenAktualisierer)
  explicit Y_AbzTabSummenAktualisierer(Y_AbzTab* table) : m_table(table) {}
  bool DoWork() { return VisitAbzTab(m_table); }

  bool VisitAbzTab(Y_AbzTab* table) override;
#define Y_VISIT(Art) bool Visit##Art(Y_##Art* zeile) override;
  Y_ABZTABENTRY_ARTEN(Y_VISIT)
#undef Y_VISIT

 private:
  using Summen = Y_JeAnsicht<Y_AbzBetraege>;
  bool ZieheAb(const Y_AbzTabEntry* zeile);
  bool Berechne(const Y_AbzTabEntry* zeile);
  static bool Zeige(Y_AbzTabEntry* zeile, const Summen& summen);

  Y_AbzTab* const m_table;
  Summen m_offen;  // of the order
  Summen m_neu;    // billed now
};
