#pragma once
#include "lumo/totals/YSumTabSummenErstellerBasis.h"

// The share of services in a document: that of its positions, after the lines of the totals table.
class Y_DienstleistungsAnteilSummenErsteller : public Y_SumTabSummenErstellerBasis {
  Y_CLASS(Y_DienstleistungsAnteilSummenErsteller)
  enum AtMode { NurStartWerte = 1 };  // the caller lets the lines visit it, one by one
  using Y_SumTabSummenErstellerBasis::Y_SumTabSummenErstellerBasis;
  bool DoWork(Y_SumTab* table, const X_Id& stopZeile = {});  // each run begins afresh
  const Y_NettoSummenListe& GetDienstleistungsNettoSummen(Y_LumoAnsicht ansicht) const {
    return m_summen[Berechnete(ansicht)].Netto;
  }

  bool VisitSumTab(Y_SumTab* table) override;
  bool VisitKundenRabattEntry(Y_KundenRabattEntry* zeile) override;
  bool VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) override;
  bool VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* zeile) override;
  bool VisitAbschlagZahlungsEntry(Y_AbschlagZahlungsEntry* zeile) override;

 private:
  struct Summen {
    Y_NettoSummenListe Positionen, Netto;
    Y_Currency RabattFaehig;  // what the next customer discount starts at: other lines leave it alone
  };
  bool AddZuAbschlag(Y_ZuAbschlagVorMwstEntry& zeile) override;
  // Of a percentage, what it makes of the services; of an amount, the part that they have in its starting amount.
  Y_Currency ComputeAnteil(Y_LumoAnsicht ansicht, const Y_ZuAbschlagVorMwstEntry& zeile,
                           Y_Currency dienstleistungen) const;

  Y_JeAnsicht<Summen> m_summen;
};
