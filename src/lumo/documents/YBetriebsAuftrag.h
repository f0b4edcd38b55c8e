#pragma once
#include "lumo/documents/YBeleg.h"

// The production order. Its reference is the order whose positions are made.
class Y_BetriebsAuftrag final : public Y_Beleg {
  Y_BELEG(BetriebsAuftrag)
  Y_BELEG_CTORS(BetriebsAuftrag, Y_Beleg, BetriebsAuftrag)

  using Y_Beleg::GetFertigungsBeginn;

  bool DoAfterInsert() override;
  bool SetStateAfterAbSchluss() override { return Verboten(); }
  bool ResetPlanungsTermine();
  bool AktualisiereStatusDaten() override;
  bool UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                            const Y_MultiState& auswahl) override;
  bool UebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                    const Y_PosUebDatenListe& auftraege) override;
  // What is made of it takes copies, or the pieces of its order. Only what it has on top comes back: from a delivery,
  // and from an invoice of earlier versions, which billed it here and not in the delivery note.
  bool ReUebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                      const Y_PosUebDatenListe& auftraege) override;
  bool TrennePositionenVomNachfolger(IBeleg*, Y_BelegListe&, const Y_PosUebDatenListe&) override { return true; }

 private:
  void Fields(Y_Fields& f) override;
  bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) override;
  bool TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) override;
};
