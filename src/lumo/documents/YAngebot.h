/*
 * Declares the quote as a sales document that overrides how pieces are counted, switched, taken
 * over and stored, while the rest comes from its base.
 */
#pragma once
#include "lumo/documents/YVerkaufsBeleg.h"

// The quote.
class Y_Angebot final : public Y_VerkaufsBeleg {
  Y_BELEG(Angebot)
  Y_BELEG_CTORS(Angebot, Y_VerkaufsBeleg, Angebot)

  Y_Termin GetNachfassTermin() const;
  bool GetUebNachfolgerBelegeIds(Y_Kid_Set& belege) const override;

  // Closing and reactivating are counterparts: each switches just the pieces that pass its own
  // test.
  bool SetStateAfterAbSchluss() override;
  bool SetStateAfterReaktivierung() override;
  bool AktualisiereStatusDaten() override;
  // After a partial take-over, passes on what is still missing here.
  bool UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                            const Y_MultiState& auswahl) override;

 private:
  void Fields(Y_Fields& f) override;
  bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) override;
  bool AddUebPosDataForRueckUebergabe(const IPositionEntry& position, const IBeleg& vorgaenger,
                                      Y_PosUebDatenListe& auftraege) const override;
};
