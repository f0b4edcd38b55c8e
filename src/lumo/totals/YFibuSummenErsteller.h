#pragma once
#include "lumo/totals/YBuchungsSummenErsteller.h"
#include "lumo/totals/YFibuSummenListe.h"

// The net amounts that financial accounting books for an invoice or a credit note, the lines after VAT included. It
// fails where they do not add up to the sums of the totals table.
class Y_FibuSummenErsteller : public Y_BuchungsSummenErsteller<Y_FibuSummenListe> {
  Y_CLASS(Y_FibuSummenErsteller)
  // wieBerechnet: down payments count as they were billed, whatever was received. ohneAbzuege: they and the partial
  // invoices are left out.
  bool DoWork(IBeleg* beleg, bool wieBerechnet, bool ohneAbzuege);

  const Y_FibuSummenListe& GetKontenSummen() const { return m_summen; }  // by account, cost centre and VAT keys
  const Y_NettoSummenListe& GetNettoSummenJeMwst() const { return m_jeMwst; }
  Y_Currency GetNettoSumme() const { return m_netto; }
  Y_Currency GetBruttoSumme() const { return m_brutto; }
  const Y_NettoSummenListe& GetAbschlagsNettoSummen() const { return m_abschlaege; }  // line by line, not merged
  const std::vector<Y_Currency>& GetAbschlagsBruttoSummen() const { return m_abschlaegeBrutto; }  // one for each
  const std::vector<Y_Prozent>& GetAbschlagsSaetze() const { return m_abschlagsSaetze; }  // at which they were billed

  bool VisitNettoSummenEntry(Y_NettoSummenEntry* zeile) override;
  bool VisitBruttoSummenEntry(Y_BruttoSummenEntry* zeile) override;
  bool VisitZuAbschlagNachMwstEntry(Y_ZuAbschlagNachMwstEntry* zeile) override;
  bool VisitGewaehrleistungsEinbEntry(Y_GewaehrleistungsEinbEntry* zeile) override;
  bool VisitAbschlagZahlungsEntry(Y_AbschlagZahlungsEntry* zeile) override;
  bool VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* zeile) override;
  bool VisitZahlBarSummenEntry(Y_ZahlBarSummenEntry* zeile) override;

 private:
  void AssignAccount(Entry& summe, const IPosTabEntry& entry) const override;
  void AssignAccount(Entry& summe, const Y_GebuchteZeile& zeile) const override;
  bool IsKontiert(const Y_GebuchteZeile& zeile) const override;
  std::unique_ptr<Y_BuchungsSummenErsteller> CreateFuerTeilRechnung() const override;
  void Deduct(const Entry& negativ) override { m_summen.AddTail(negativ); }
  void LogSummen(const Y_LStringW& titel) override { m_logger.LogFibuSummen(titel, m_summen); }
  bool CheckNettoSumme() { return m_ohneAbzuege || Check(L"ERF_ERR_NETTOSUMME", m_netto); }
  void ErstelleNettoSummenJeMwst();

  bool m_wieBerechnet = false, m_ohneAbzuege = false;
  bool m_nurVorMwst = false;  // of a partial invoice, a later one deducts no more than that
  Y_Currency m_netto, m_brutto;
  Y_NettoSummenListe m_jeMwst, m_abschlaege;
  std::vector<Y_Currency> m_abschlaegeBrutto;
  std::vector<Y_Prozent> m_abschlagsSaetze;
};
