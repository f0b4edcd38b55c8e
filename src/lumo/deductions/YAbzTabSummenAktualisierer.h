#pragma once
#include "lumo/deductions/YAbzTeilSumme.h"

// Writes the running sums of a deductions table into its four sum rows. Their VAT is that of all that is billed, as in
// the totals: the VAT of the rows, each rounded by itself, may add up to something else. Where the totals have
// discounts or charges of their own, the table ends with what they ask for.
class Y_AbzTabSummenAktualisierer final : public IAbzTabEntryVisitor {
  Y_CLASS(Y_AbzTabSummenAktualisierer)
  explicit Y_AbzTabSummenAktualisierer(Y_AbzTab* table) : m_table(table) {}
  bool DoWork() { return VisitAbzTab(m_table); }

  bool VisitAbzTab(Y_AbzTab* table) override;
  bool VisitAftTeilSummenEntry(Y_AftTeilSummenEntry* zeile) override;
  bool VisitVorgAbzTeilSummenEntry(Y_VorgAbzTeilSummenEntry* zeile) override;
  bool VisitAbzPosEntry(Y_AbzPosEntry* zeile) override;
  bool VisitNeueAbzTeilSummenEntry(Y_NeueAbzTeilSummenEntry* zeile) override;
  bool VisitAftSummeEntry(Y_AftSummeEntry* zeile) override;
  bool VisitAftOffeneSummeEntry(Y_AftOffeneSummeEntry* zeile) override;
  bool VisitAftRestSummeEntry(Y_AftRestSummeEntry* zeile) override;
  bool VisitAbzZuZahlendeSummeEntry(Y_AbzZuZahlendeSummeEntry* zeile) override;

 private:
  struct Berechnetes {
    Y_NettoSummenListe Netto, Dienst;
  };
  struct Summen {
    Y_AbzBetraege Auftrag;
    Berechnetes Bisher, Alles;  // by earlier down payments, and up to the present row
  };
  void ShowGefordertes(Y_VorgAbzTeilSummenEntry& zeile) const;
  void Add(const Y_AbzTeilSumme& zeile, Berechnetes Summen::* summen);
  Y_AbzBetraege GetBetraege(const Berechnetes& summen, Y_LumoAnsicht ansicht) const;
  std::vector<const Y_AbschlagZahlungsEntry*> GetAbzuege() const;
  Y_AbzBetraege GetBisherGeforderte(Y_LumoAnsicht ansicht) const;
  std::optional<Y_JeAnsicht<Y_AbzBetraege>> GetGeforderteMitKonditionen() const;  // none: there are no such lines
  bool ShowOffenes(Y_AbzTabEntry* zeile);

  Y_AbzTab* const m_table;
  Y_JeAnsicht<Summen> m_summen;
  std::optional<Y_JeAnsicht<Y_AbzBetraege>> m_geforderte;
  std::vector<const Y_AbschlagZahlungsEntry*> m_abzuege;  // what the totals deduct; none: the rows count
};
