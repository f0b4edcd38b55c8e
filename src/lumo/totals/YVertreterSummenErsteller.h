#pragma once
#include "lumo/totals/YBuchungsSummenErsteller.h"
#include "lumo/totals/YVertreterSummenListe.h"
#include "platform/trade/YProzent.h"

// The amounts of a document on which commissions are based. A totals line counts under its own commission group, or is
// spread over those of the entries. Partial invoices and all that follows the net sum do not count.
class Y_VertreterSummenErsteller : public Y_BuchungsSummenErstellerBasis {
  Y_CLASS(Y_VertreterSummenErsteller)
  bool DoWork(IBeleg* beleg);  // false: the lists hold what was computed so far

  const Y_VertreterSummenListe& GetSummenJeEintrag() const { return m_summen; }  // the entries, then the lines
  const Y_VertreterSummenListe& GetSummenJeProvisionsGruppe() const { return m_jeGruppe; }  // the first met comes last

  bool VisitPositionsSummenEntry(Y_PositionsSummenEntry* zeile) override;
  bool VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) override;

 private:
  using Entry = Y_VertreterSummenListEntry;
  int GetAnzahlDurchlaeufe() const override { return 1; }
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool VisitVorMwst(const Y_ZuAbschlagVorMwstEntry& zeile) override;
  void LogSummen(const Y_LStringW& titel) override {
    m_logger.LogVertreterSummen(titel, m_jeGruppe.IsEmpty() ? m_summen : m_jeGruppe);
  }

  bool FillEntrySummenListEntry(IPosTabEntry& entry, Kinds kind);
  void GleicheZubehoerAn();
  void FillSummenListEntry(const Y_ZuAbschlagVorMwstEntry& zeile, const Y_ID& gruppe, Y_Currency betrag);
  void Add(Entry summe);
  void BereinigeSkonto(Entry& summe) const;  // what is left of it after the highest cash discount
  bool Book(const Y_ZuAbschlagVorMwstEntry& zeile);
  // A credit note refunds a fixed amount to the commission groups that the invoice took it from. False: as usual.
  bool BookWieRechnung(const Y_ZuAbschlagVorMwstEntry& zeile);
  void SettleAbschlag(const Y_ZuAbschlagVorMwstEntry& zeile);
  bool DistributeZuschlag(const Y_ZuAbschlagVorMwstEntry& zeile);

  Y_Prozent m_skonto;
  std::vector<std::pair<IPosTabEntry*, Y_Kid_Array>> m_zubehoerSummen;  // and what each sums
  Y_VertreterSummenListe m_summen, m_jeGruppe;
  X_Id m_gefragt;                       // a line whose part in each group is asked for
  Y_VertreterSummenListe m_anteile;     // the answer
  Y_VertreterSummenListe m_positionen;  // the beginning of the sums, as it was at the sum of the positions
};
