/*
 * Collects net sums, service shares, rebates and the balance of an order from the rows of a table
 * and hands them out by view. DoWork has to succeed before the getters have anything to give. The
 * lists come as references into m_summen, so the next run changes what a caller still holds.
 */
#pragma once
#include "lumo/deductions/IAbzTabEntry.h"
#include "lumo/totals/YJeAnsicht.h"
#include "lumo/totals/YNettoSummenListe.h"
#include "lumo/totals/YRabattSummenListe.h"
#include "lumo/totals/YSummenJeMwstListe.h"
#include "platform/trade/YVisitor.h"

class Y_AbzTeilSumme;

// What the totals of a down payment need of its deductions table, and what is left of the order for each VAT key.
class Y_AbzTabSummenErsteller final : public Y_Visitor, public IAbzTabEntryVisitor {
  Y_CLASS(Y_AbzTabSummenErsteller)
  explicit Y_AbzTabSummenErsteller(Y_AbzTab* table) : m_table(table) {}
  bool DoWork();  // each run begins afresh

  using Ansicht = Y_LumoAnsicht;
  const Y_NettoSummenListe& GetPositionsNettoSummen(Ansicht ansicht) const { return Von(ansicht).Netto; }
  const Y_NettoSummenListe& GetDienstleistungsNettoSummen(Ansicht ansicht) const { return Von(ansicht).Dienst; }
  const Y_RabattSummenListe& GetRabattNettoSummen(Ansicht ansicht) const { return Von(ansicht).Rabatt; }
  // Less the part sums; the positions that are billed do not lower it
  const Y_SummenJeMwstListe& GetAftRestBetraegeJeMwst(Ansicht ansicht) const { return Von(ansicht).Rest; }
  Y_Currency GetGesamtNettoSumme(Ansicht ansicht) const { return Von(ansicht).Netto.GetNettoSumme(); }
  Y_Currency GetRabattFaehigeNettoSumme(Ansicht ansicht) const {
    return Von(ansicht).Netto.GetRabattFaehigeNettoSumme();
  }
  Y_Currency GetSkontoFaehigeNettoSumme(Ansicht ansicht) const {
    return Von(ansicht).Netto.GetSkontoFaehigeNettoSumme();
  }

  bool VisitAbzTab(Y_AbzTab* table) override;
  bool VisitAbzPosEntry(Y_AbzPosEntry* zeile) override;
  bool VisitAftTeilSummenEntry(Y_AftTeilSummenEntry* zeile) override;
  bool VisitVorgAbzTeilSummenEntry(Y_VorgAbzTeilSummenEntry* zeile) override;
  bool VisitNeueAbzTeilSummenEntry(Y_NeueAbzTeilSummenEntry* zeile) override;

 private:
  struct Summen {
    Y_NettoSummenListe Netto, Dienst;
    Y_RabattSummenListe Rabatt;
    Y_SummenJeMwstListe Rest;
  };
  // With a single currency the second view is never filled, so a request for it gets the sums of
  // the Mandant view.
  const Summen& Von(Ansicht ansicht) const { return m_summen[m_zweiWaehrungen ? ansicht : Ansicht::Mandant()]; }
  // This relies on the Mandant view standing first in y_beideAnsichten, because Von reads that one
  // when there is one currency.
  std::span<const Ansicht> GetAnsichten() const { return std::span(y_beideAnsichten).first(m_zweiWaehrungen ? 2 : 1); }
  bool Init();
  void AddNettoSummen(const Y_AbzTeilSumme& zeile);
  void LowerRest(const Y_AbzTeilSumme& zeile);

  Y_AbzTab* const m_table;
  // Init sets this before the first row comes. Filling and reading must go by the same value, or
  // Von would pick a view that was left empty.
  bool m_zweiWaehrungen = false;
  Y_JeAnsicht<Summen> m_summen;
};
