/*
 * Gathers in one walk over a deductions table the net lists for the totals of a down payment and
 * the balance of the order for each VAT key. DoWork checks the currencies and then lets the table
 * send its rows here. Part sums of the order raise the balance and billed part sums lower it,
 * while positions go to the net, service and rebate lists. If both currencies are equal, just one
 * view is worked out.
 */
#include "lumo/deductions/YAbzTabSummenErsteller.h"

#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YAbzTabEntryFactory.h"
#include "platform/trade/YWaehrung.h"

namespace {

Y_SummeJeMwstEntry JeMwst(const Y_ID& key, bool doppel, const Y_Prozent& prozent, const Y_AbzBetraege& betraege) {
  return {.MwstId = key,
          .Doppel = doppel,
          .MwstPrz = prozent,
          .NettoSumme = betraege.NettoBetrag,
          .BruttoSumme = betraege.BruttoBetrag,
          .SkontofaehigeNettoSumme = betraege.SkontofaehigenNettoBetrag,
          .SkontofaehigeBruttoSumme = betraege.SkontofaehigenBruttoBetrag,
          .DienstleistungsAnteilNettoSumme = betraege.DienstleistungsAnteilNettoBetrag,
          .DienstleistungsAnteilBruttoSumme = betraege.DienstleistungsAnteilBruttoBetrag};
}

}  // namespace

bool Y_AbzTabSummenErsteller::DoWork() { return m_table && Init() && m_table->Visit(*this); }

// The sums are cleared before the currencies are checked, so after a failure here the getters give
// empty lists, not those of an earlier run.
bool Y_AbzTabSummenErsteller::Init() {
  m_summen = {};
  const Y_Waehrung *mandant = m_table->GetMandantenWaehrung(), *gp = m_table->GetGpWaehrung();
  m_zweiWaehrungen = mandant && gp && !gp->IsEqualTo(*mandant);
  if (!mandant || !gp) GetError().AddTailErrKey(L"ERR_WAEHRUNG_FUER_PREISUMRECHNUNG");
  return mandant && gp;
}

bool Y_AbzTabSummenErsteller::VisitAbzTab(Y_AbzTab* table) {
  return table && m_table && table->VisitZeilen(*this, GetError());
}

bool Y_AbzTabSummenErsteller::VisitAbzPosEntry(Y_AbzPosEntry* zeile) {
  if (!zeile) return false;
  for (const Ansicht ansicht : GetAnsichten()) {
    Summen& summen = m_summen[ansicht];
    summen.Netto.AddCondensed(zeile->GetAntPosGesamtSummen(ansicht));
    summen.Dienst.AddCondensed(zeile->GetAntPosDLGesamtSummen(ansicht));
    for (const Y_RabattSummenListEntry& rabatt : zeile->GetAntRabattGesamtSummen(ansicht))
      summen.Rabatt.AddTail(rabatt);
  }
  return true;
}

bool Y_AbzTabSummenErsteller::VisitAftTeilSummenEntry(Y_AftTeilSummenEntry* zeile) {
  if (!zeile) return false;
  // The double flag goes along with the key, as LowerRest later books its deductions by key and
  // flag, too.
  for (const Ansicht ansicht : GetAnsichten())
    m_summen[ansicht].Rest.AddCondensed(
        JeMwst(zeile->GetMwstId(), zeile->IsDoppel(), zeile->GetMwstPrz(), zeile->GetBetraege(ansicht)));
  return true;
}

// Position by position, what was billed before stands in the positions.
bool Y_AbzTabSummenErsteller::VisitVorgAbzTeilSummenEntry(Y_VorgAbzTeilSummenEntry* zeile) {
  if (!zeile || !m_table) return false;
  // Adding the net sums in position mode as well would count them twice. The balance is lowered in
  // both modes, since positions do not touch it.
  if (!m_table->IsPosModeSet()) AddNettoSummen(*zeile);
  LowerRest(*zeile);
  return true;
}

bool Y_AbzTabSummenErsteller::VisitNeueAbzTeilSummenEntry(Y_NeueAbzTeilSummenEntry* zeile) {
  if (!zeile || !m_table) return false;
  AddNettoSummen(*zeile);
  LowerRest(*zeile);
  return true;
}

void Y_AbzTabSummenErsteller::AddNettoSummen(const Y_AbzTeilSumme& zeile) {
  for (const Ansicht ansicht : GetAnsichten()) {
    m_summen[ansicht].Netto.AddCondensed(zeile.GetNettoSummen(ansicht));
    m_summen[ansicht].Dienst.AddCondensed(zeile.GetDienstleistungsNettoSummen(ansicht));
  }
}

// A double row stands under both of its keys, each time with the tax of that key alone.
void Y_AbzTabSummenErsteller::LowerRest(const Y_AbzTeilSumme& zeile) {
  for (const Ansicht ansicht : GetAnsichten()) {
    Y_SummenJeMwstListe& rest = m_summen[ansicht].Rest;
    // The amounts are negated and then added. A double row of 100 net at 19% and 5% takes 100 net
    // and 119 gross from its first key, then 100 net and 105 gross from its second; its own gross
    // of 124 would fit neither.
    const Y_AbzBetraege abzug = zeile.GetBetraege(ansicht) * -1;
    if (!zeile.IsDoppel()) {
      rest.AddCondensed(JeMwst(zeile.GetMwstId(), false, zeile.GetMwstPrz(), abzug));
      continue;
    }
    const auto senke = [&](const Y_ID& key, bool doppel, const Y_Prozent& satz) {
      rest.AddCondensed(JeMwst(key, doppel, satz, abzug.MitMwst(satz, m_table->GetWaehrung(ansicht))));
    };
    senke(zeile.GetMwstId(), false, zeile.GetMwstPrz());
    senke(zeile.GetMwst2Id(), true, zeile.GetMwst2Prz());
  }
}
