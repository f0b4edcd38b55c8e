#pragma once
#include "lumo/documents/YBeleg.h"
#include "lumo/documents/YVertragsKonto.h"

// The contract: positions of an order that are billed again and again for a term.
class Y_Vertrag final : public Y_Beleg {
  Y_BELEG(Vertrag)
  explicit Y_Vertrag(const Y_ID& kid);
  explicit Y_Vertrag(Y_VkVorgang* vorgang);

  Y_VertragsKonto* GetVertragsKontoDaten() const;  // made on first use
  bool SetVertragsKontoDaten(std::unique_ptr<Y_VertragsKonto> konto);
  X_Date GetFaelligkeitsDatum() const;  // of the next invoice
  bool InsertRechnungsBuchung(IBeleg* rechnung);
  bool NoteBuchungen();  // its account has got one, or has lost one: the next save stores it

  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;
  bool GetUebNachfolgerBelegeIds(Y_Kid_Set&) const override { return Verboten(); }
  bool AktualisiereStatusDaten() override;
  bool KopiereAllePositionenAusVorgBeleg(IBeleg*, const Y_MultiState&) override { return Verboten(); }
  bool UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                            const Y_MultiState& auswahl) override;

 private:
  void Fields(Y_Fields& f) override;
  bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) override;
  void CopyBaseDataFrom(const Y_Beleg& other) override;

  mutable std::unique_ptr<Y_VertragsKonto> m_konto;
};
