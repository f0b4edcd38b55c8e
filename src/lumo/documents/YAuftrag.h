/*
 * Declares the order as a sales document whose states follow from those of its positions. Callers
 * report an event through a SetStateAfter method, and AktualisiereStatusDaten derives the states
 * of the whole from counts.
 */
#pragma once
#include "lumo/documents/YVerkaufsBeleg.h"

// The order: what is produced, delivered and billed. Its reference is the main order of its process, if there is one.
class Y_Auftrag final : public Y_VerkaufsBeleg {
  Y_BELEG(Auftrag)
  Y_BELEG_CTORS(Auftrag, Y_VerkaufsBeleg, Auftrag)

  bool HasReferenzBeleg() const override { return HasHauptAuftragRef(); }
  // Asks the process on each call instead of returning a stored id, so it keeps in step with
  // HasReferenzBeleg.
  X_Id GetReferenzBelegId() const override { return GetRefHauptAuftragId(); }
  bool ContainsReserviertePositionen() const override;
  using Y_Beleg::GetFertigungsBeginn;
  bool GetUebNachfolgerBelegeIds(Y_Kid_Set& belege) const override;

  bool SetStateAfterAbSchluss() override;
  bool SetStateAfterStornierung() override;
  bool SetStateAfterReaktivierung() override;
  bool SetStateAfterKapaReservierung() override;
  bool SetStateAfterResetKapaReservierung() override;
  bool SetStateAfterUpdateKapaReservierung() override;
  bool SetStateAfterReset() override;
  bool ResetPlanungsTermine();
  bool AktualisiereStatusDaten() override;
  bool UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                            const Y_MultiState& auswahl) override;

 private:
  void Fields(Y_Fields& f) override;
  bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) override;
  void CopyBaseDataFrom(const Y_Beleg& other) override;

  // Message keys for Discard, which closing and cancelling share: they differ in these texts
  // alone.
  struct Hinweise {
    Y_LStringW geliefert, beschafft, imBetrieb;
  };
  bool Discard(const Hinweise& hinweise);

  // Kept beside the states of the pieces, because the Betriebsstatus cannot be derived from their
  // counts alone.
  bool m_reserviertInKapa = false;
};
