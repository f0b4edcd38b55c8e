#pragma once
#include "lumo/totals/YSumTabSummenErstellerBasis.h"

// What the pieces of a quote or an order are worth that no later document has taken over, in the company's currency.
// One run each.
class Y_AktiveSummenErsteller : public Y_SumTabSummenErstellerBasis {
  Y_CLASS(Y_AktiveSummenErsteller)
  bool DoWork(IBeleg* beleg);
  Y_Currency GetAktiveNettoSumme() const { return m_netto; }
  Y_Currency GetAktiveMwstSumme() const { return m_mwst; }
  Y_Currency GetAktiveBruttoSumme() const { return m_brutto; }

  bool VisitKundenRabattEntry(Y_KundenRabattEntry* zeile) override;
  bool VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) override;
  bool VisitNettoSummenEntry(Y_NettoSummenEntry* zeile) override;
  bool VisitMwstSummenEntry(Y_MwstSummenEntry* zeile) override;
  bool VisitBruttoSummenEntry(Y_BruttoSummenEntry* zeile) override;
  bool VisitAbschlagZahlungsEntry(Y_AbschlagZahlungsEntry* zeile) override;  // these three are reported and left out
  bool VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* zeile) override;
  bool VisitGewaehrleistungsEinbEntry(Y_GewaehrleistungsEinbEntry* zeile) override;

 private:
  bool AddZuAbschlag(Y_ZuAbschlagVorMwstEntry& zeile) override;
  Y_Currency ComputeAnteil(const Y_ZuAbschlagVorMwstEntry& zeile, Y_Currency basis) const;

  Y_NettoSummenListe m_positionen, m_summen;  // of the open pieces, before and after the lines so far
  double m_offenerAnteil = 0;                 // in the sum of all positions
  Y_Currency m_laufend, m_rabattFaehig;
  Y_Currency m_netto, m_mwst, m_brutto;
};
