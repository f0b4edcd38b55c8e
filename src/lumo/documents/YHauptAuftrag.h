#pragma once
#include "lumo/documents/YBeleg.h"

// The main order: a frame whose pieces go bit by bit into orders and invoices.
class Y_HauptAuftrag final : public Y_Beleg {
  Y_BELEG(HauptAuftrag)
  Y_BELEG_CTORS(HauptAuftrag, Y_Beleg, HauptAuftrag)

  bool GetUebNachfolgerBelegeIds(Y_Kid_Set& belege) const override;

  bool SetStateAfterAbSchluss() override;
  bool SetStateAfterStornierung() override;
  bool SetStateAfterReaktivierung() override;
  bool AktualisiereStatusDaten() override;
  bool UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                            const Y_MultiState& auswahl) override;
  // Books the pieces that an order has from this document as passed on to it.
  bool SynchePositionenMitFolgeBeleg(IBeleg* folgeBeleg, Y_BelegListe& geaendert, bool entferneLeere);

 private:
  void Fields(Y_Fields& f) override;
  bool TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) override;
  bool AddUebPosDataForRueckUebergabe(const IPositionEntry& position, const IBeleg& vorgaenger,
                                      Y_PosUebDatenListe& auftraege) const override;
};
