#pragma once
#include "lumo/totals/YDienstleistungsAnteilSummenErsteller.h"
#include "lumo/totals/YSummenJeMwstListe.h"

// Writes into each line of a totals table what it must show, from the sums of the positions down to the amount payable.
// It makes the lines for VAT keys and goods groups that are missing, and removes those that nothing falls on.
class Y_SumTabSummenAktualisierer : public Y_SumTabSummenErstellerBasis {
  Y_CLASS(Y_SumTabSummenAktualisierer)
  // Up to the stop line, without it. While the same table is being updated it does nothing and answers true.
  bool DoWork(Y_SumTab* table, const X_Id& stopZeile = {});
  const Y_NettoSummenListe& GetNettoSummeListe() const { return m_netto.Mandant; }
  const Y_NettoSummenListe& GetGpNettoSummeListe() const { return m_netto.Gp; }

  bool VisitSumTab(Y_SumTab* table) override;
#define Y_VISIT(Kind) bool Visit##Kind(Y_##Kind* zeile) override;
  Y_SUMTABENTRY_ARTEN(Y_VISIT)
#undef Y_VISIT

 private:
  using Betrag = Y_JeAnsicht<Y_Currency>;
  bool Init();
  void LogZeile(const ISumTabEntry& zeile) override;
  std::vector<std::pair<Y_ID, bool>> GetBesteuerteKeys(bool zahlbar) const;
  bool CheckMwstEntryPresence(const Y_ID& key, bool paragraph13, bool doppel);
  bool CheckZahlBetrJeMwstEntryPresence(const Y_ID& key, bool doppel);
  bool CheckRabattEntryPresence(const Y_ID& warenGruppe);

  bool Begin(Y_SumTabEntry& zeile, const Betrag& ausgang);  // sets its starting amounts
  bool AddUp(const Y_SumTabEntry& zeile);                   // its amount to the running sum
  bool BookAndAddUp(const Y_ZuAbschlagVorMwstEntry& zeile);
  bool Continue(Y_SumTabEntry& zeile);  // from the running sum, which becomes its end
  bool AddZuAbschlag(Y_ZuAbschlagVorMwstEntry& zeile) override;
  bool SetDeleteMark() { return m_entfernen = true; }  // the line that is being visited goes
  bool IsNeeded(const Y_MwstSummenEntry& zeile) const;

  Y_SumTab* m_sumTab = nullptr;
  Y_DienstleistungsAnteilSummenErsteller m_dienst{Y_DienstleistungsAnteilSummenErsteller::NurStartWerte};
  Y_JeAnsicht<Y_NettoSummenListe> m_netto;
  Y_JeAnsicht<Y_SummenJeMwstListe> m_zahlbar;  // known from the line of the amount payable on
  Betrag m_laufend, m_rabattFaehig, m_positionsSumme, m_bruttoSumme;
  bool m_entfernen = false;
};
