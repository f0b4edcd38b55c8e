#pragma once
#include "lumo/documents/YKettenBeleg.h"
#include "lumo/documents/YPosUebAuftraege.h"

// What partial and final invoices share: the deduction of their predecessor, and where their positions come from.
class Y_KettenRechnung : public Y_KettenBeleg {
 public:
  bool UebernehmeTeilRechnungsSummeAusVorgBeleg(IBeleg* vorgaenger);
  bool UebernehmeAbschlagZahlungsSummenAusVorgBeleg(IBeleg* vorgaenger);
  // What earlier partial invoices have left of the down payments. Those that were paid late have lines in any case.
  bool DeductRestlicheAbschlaege(Y_SumTab& summen, const Y_Kid_Set& spaetBezahlte = {});  // the own, or a copy
  bool UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                            const Y_MultiState& auswahl) override;
  bool UebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                    const Y_PosUebDatenListe& auftraege) override;
  bool ReUebergebeAllePositionenAnVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert) override;

 protected:
  using Y_KettenBeleg::Y_KettenBeleg;
  void RechnungsFields(Y_Fields& f, int current);
  bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) override;
  bool TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) override;
  bool AddUebPosDataForRueckUebergabe(const IPositionEntry& position, const IBeleg& vorgaenger,
                                      Y_PosUebDatenListe& auftraege) const override;
  // Asks for pieces of the position that this one came from, if it came from that document.
  static bool AddVonVorgaenger(const IPositionEntry& position, const IBeleg& vorgaenger,
                               Y_PosUebAuftraege::Kandidaten kandidaten, Y_PosUebDatenListe& auftraege);

 private:
  bool TakeAbgezogenesWieder(Y_BelegListe& geaendert, const Y_MultiState& auswahl);
  std::vector<IBeleg*> GetFruehere(const IBeleg& vorgaenger) const;  // of a final invoice: the links before that one
  bool BringtWeitere(const IBeleg& quelle, const Y_PosUebDatenListe& auftraege) const;
  bool TakeSummenOhneAbzuege(const IBeleg& vorgaenger);
  bool LeaveOffenes(ISumTabEntry& festbetrag) const;
  bool TakeFruehereAbzuege(const IBeleg& vorgaenger);
  bool RenewAbzuege(const std::vector<IBeleg*>& fruehere);
  bool CreateTeilRechnungsAbzuege(const IBeleg& teilRechnung, Y_SumTabEntryListe& zeilen);
  bool RefusesAbschlag(const IBeleg& vorgaenger) const;
  bool DeductAbschlag(const IBeleg& abschlag, const Y_Kid_Set& anderswoAbgezogene);
  bool CreateAbschlagsAbzuege(Y_SumTab& summen, const IBeleg& abschlag, Y_Kid_Set anderswoAbgezogene,
                              Y_SumTabEntryListe& zeilen);
  Y_Kid_Set GetVorherAbgezogene(const IBeleg& vorgaenger) const;
  bool TakeZurueckgegebene(IBeleg& vorgaenger, Y_BelegListe& geaendert, const Y_MultiState& auswahl);

  bool m_hoertAndere = false;  // the user knows that its order has agreed on something else by now
};
