#pragma once
#include "lumo/totals/YSumTabSummenErstellerBasis.h"
#include "lumo/totals/YSummenJeMwstListe.h"

// Evaluates a totals table from the amounts that stand in its lines, and changes none. One evaluation each: a second
// DoWork adds to the sums of deductions, which are held positive.
class Y_SumTabSummenErsteller : public Y_SumTabSummenErstellerBasis {
  Y_CLASS(Y_SumTabSummenErsteller)
  enum AtMode {
    AbschlaegeWieBerechnet = 1,  // down payments count as each was billed on its own, whatever was received
    MitDienstleistung = 2,       // also the net sums of the services
    OhneAbschlaege = 4           // what would be payable if nothing had been paid down
  };
  using Y_SumTabSummenErstellerBasis::Y_SumTabSummenErstellerBasis;
  bool DoWork(IBeleg* beleg, const X_Id& stopZeile = {});  // up to that line, without it
  bool DoWork(Y_SumTab* table, const X_Id& stopZeile = {});
  // What a line of it changes in the net sums, by their keys
  static std::optional<Y_JeAnsicht<Y_NettoSummenListe>> GetAnteile(const ISumTabEntry& zeile, Y_Error& error);

  Y_Currency GetSummeEk(Y_LumoAnsicht ansicht) const { return Von(ansicht).Ek; }
  Y_Currency GetSummeBasis(Y_LumoAnsicht ansicht) const { return Von(ansicht).Basis; }
  Y_Currency GetSummePos(Y_LumoAnsicht ansicht) const { return Von(ansicht).Pos; }
  Y_Currency GetSummePosKdRabFaehig(Y_LumoAnsicht ansicht) const { return Von(ansicht).PosKdRabFaehig; }
  Y_Currency GetSummeKundenRabatt(Y_LumoAnsicht ansicht) const { return Von(ansicht).KundenRabatt; }
  Y_Currency GetSummeAbschlagSonstige(Y_LumoAnsicht ansicht) const { return Von(ansicht).AbschlagSonstige; }
  Y_Currency GetSummeZuschlagSonstige(Y_LumoAnsicht ansicht) const { return Von(ansicht).ZuschlagSonstige; }
  Y_Currency GetSummeTr(Y_LumoAnsicht ansicht) const { return Von(ansicht).Tr; }
  Y_Currency GetSummeSicherheitsEinb(Y_LumoAnsicht ansicht) const { return Von(ansicht).SicherheitsEinb; }
  Y_Currency GetSummeGewaehrleistungsEinb(Y_LumoAnsicht ansicht) const { return Von(ansicht).GewaehrleistungsEinb; }
  Y_Currency GetSummeMwst$13(Y_LumoAnsicht ansicht) const { return Von(ansicht).Mwst$13; }
  Y_Currency GetSummeZuAbschlagNachMwstNetto(Y_LumoAnsicht ansicht) const {
    return Von(ansicht).ZuAbschlagNachMwstNetto;
  }
  Y_Currency GetSummeZuAbschlagNachMwstBrutto(Y_LumoAnsicht ansicht) const {
    return Von(ansicht).ZuAbschlagNachMwstBrutto;
  }
  Y_Currency GetSummeZuAbschlagNachMwstMwst(Y_LumoAnsicht ansicht) const {
    return GetSummeZuAbschlagNachMwstBrutto(ansicht) - GetSummeZuAbschlagNachMwstNetto(ansicht);
  }

  // What the VAT lines add up to
  const Y_SummenJeMwstListe& GetBruttoBetraegeJeMwst(Y_LumoAnsicht ansicht) const { return Von(ansicht).Brutto; }
  Y_Currency GetSummeNetto(Y_LumoAnsicht ansicht) const { return Von(ansicht).Brutto.GetNettoSumme(); }
  Y_Currency GetSummeMwst(Y_LumoAnsicht ansicht) const { return Von(ansicht).Brutto.GetMwstSumme(); }
  Y_Currency GetSummeBrutto(Y_LumoAnsicht ansicht) const { return Von(ansicht).Brutto.GetBruttoSumme(); }

  // What is left of it behind the lines after VAT
  const Y_SummenJeMwstListe& GetZuZahlendeBetraegeJeMwst(Y_LumoAnsicht ansicht) const { return Von(ansicht).Zahlbar; }
  Y_Currency GetZuZahlenderBetragNetto(Y_LumoAnsicht ansicht) const { return Von(ansicht).Zahlbar.GetNettoSumme(); }
  Y_Currency GetZuZahlenderBetragMwst(Y_LumoAnsicht ansicht) const { return Von(ansicht).Zahlbar.GetMwstSumme(); }
  Y_Currency GetZuZahlenderBetragBrutto(Y_LumoAnsicht ansicht) const { return Von(ansicht).Zahlbar.GetBruttoSumme(); }
  Y_Currency GetSkontofaehigerBetragBrutto(Y_LumoAnsicht ansicht) const;  // as the terms of payment offer it
  Y_Currency GetDienstleistungsBetragBrutto(Y_LumoAnsicht ansicht) const {
    return Von(ansicht).Zahlbar.GetDienstleistungsAnteilBruttoSumme();
  }

  // The net sums of the positions after all lines before VAT and the down payments
  const Y_NettoSummenListe& GetNettoBetraegeJeMwst(Y_LumoAnsicht ansicht) const { return Von(ansicht).Netto; }
  const Y_NettoSummenListe& GetDienstleistungsNettoBetraegeJeMwst(Y_LumoAnsicht ansicht) const {
    return Von(ansicht).Dienst;
  }

  bool VisitSumTab(Y_SumTab* table) override;
  bool VisitPositionsSummenEntry(Y_PositionsSummenEntry* zeile) override;
  bool VisitKundenRabattEntry(Y_KundenRabattEntry* zeile) override;
  bool VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) override;
  bool VisitSicherheitsEinbEntry(Y_SicherheitsEinbEntry* zeile) override;
  bool VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* zeile) override;
  bool VisitMwstSummenEntry(Y_MwstSummenEntry* zeile) override;
  bool VisitBruttoSummenEntry(Y_BruttoSummenEntry* zeile) override;
  bool VisitZuAbschlagNachMwstEntry(Y_ZuAbschlagNachMwstEntry* zeile) override;
  bool VisitAbschlagZahlungsEntry(Y_AbschlagZahlungsEntry* zeile) override;
  bool VisitGewaehrleistungsEinbEntry(Y_GewaehrleistungsEinbEntry* zeile) override;

 protected:
  // Takes a gross amount off the target, by the VAT keys of the net sums that it consists of. The largest VAT takes up
  // what rounding leaves.
  bool VerrechneNettoSummmenInBruttoSummenListe(const Y_NettoSummenListe& netto, const Y_NettoSummenListe& dienst,
                                                Y_LumoAnsicht ansicht, Y_SummenJeMwstListe& ziel, Y_Currency brutto);
  // For who evaluates further: adds the line's amount to the result, whose keys are those of the basis, in proportion
  // to the gross amounts of that.
  bool VerrechneZuAbschlagInSummenListe(const Y_ZuAbschlagNachMwstEntry* zeile, const Y_SummenJeMwstListe& basis,
                                        Y_LumoAnsicht ansicht, Y_SummenJeMwstListe& ergebnis, Y_Currency& abzugNetto,
                                        Y_Currency& abzugBrutto) const;

 private:
  struct Summen {
    Y_Currency Ek, Basis, Pos, PosKdRabFaehig, KundenRabatt, AbschlagSonstige, ZuschlagSonstige, Tr;
    Y_Currency SicherheitsEinb, GewaehrleistungsEinb, Mwst$13, ZuAbschlagNachMwstNetto, ZuAbschlagNachMwstBrutto;
    Y_SummenJeMwstListe Brutto, Zahlbar;
    Y_NettoSummenListe Netto, Dienst;
  };
  const Summen& Von(Y_LumoAnsicht ansicht) const { return m_summen[Berechnete(ansicht)]; }

  bool Init(Y_SumTab& table, const X_Id& stopZeile);
  void LogZeile(const ISumTabEntry& zeile) override;
  bool CreateDienstleistungsSummen();
  Y_Currency Book(Y_LumoAnsicht ansicht, const Y_ZuAbschlagVorMwstEntry& zeile);
  bool AddZuAbschlag(Y_ZuAbschlagVorMwstEntry& zeile) override;
  bool AddMwstDesEmpfaengers(const Y_MwstSummenEntry& zeile);
  bool Deduct(Y_LumoAnsicht ansicht, const Y_NettoSummenListe& netto, const Y_NettoSummenListe& dienst,
              Y_Currency brutto, const Y_SummenJeMwstListe& jeMwst = {});  // empty: split by the rates of its keys
  struct Abschlag {                                                        // a down payment, from all its lines
    Y_NettoSummenListe Netto, Dienst;
    Y_SummenJeMwstListe Gefordert, Gezahlt;
  };
  Abschlag AddUp(const Y_SumTabEntryListe& zeilen, Y_LumoAnsicht ansicht) const;
  Y_SummenJeMwstListe GetAbzugJeMwst(const Abschlag& abschlag) const;  // as `Deduct` takes it
  void CompleteGefordert(const Y_SumTabEntryListe& zeilen) const;
  bool IsVollstaendig(Y_SummenJeMwstListe gefordert, const Y_SummenJeMwstListe& gezahlt) const;
  // By VAT keys, with the VAT of their rates. Nothing: a rate is not known.
  std::optional<Y_SummenJeMwstListe> AddMwst(const Y_NettoSummenListe& netto, const Y_NettoSummenListe& dienst,
                                             Y_LumoAnsicht ansicht) const;
  bool Retain(Y_LumoAnsicht ansicht, const Y_GewaehrleistungsEinbEntry& zeile,
              const Y_SumTabSummenErsteller& bisBrutto);

  Y_SumTab* m_sumTab = nullptr;
  bool m_paragraph13 = false;  // the recipient owes the VAT
  X_Id m_bruttoZeile;          // the last one visited
  Y_Kid_Set m_abgezogeneBelege;
  Y_Kid_Set m_fragende;  // documents that wait for this evaluation: damaged records may name a circle
  Y_JeAnsicht<Summen> m_summen;
};
