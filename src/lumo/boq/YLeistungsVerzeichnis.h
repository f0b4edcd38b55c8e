#pragma once
#include "lumo/boq/YLvBeleg.h"

// A tender's bill of quantities. Its entries are priced here and handed over into quotes and main orders.
class Y_LeistungsVerzeichnis final : public Y_LvBeleg {
  Y_BELEG(LeistungsVerzeichnis)
  explicit Y_LeistungsVerzeichnis(const Y_ID& kid);       // a new one
  explicit Y_LeistungsVerzeichnis(Y_VkVorgang* vorgang);  // one that is about to be loaded
  ~Y_LeistungsVerzeichnis() override;
  bool InitFromVorgang(Y_VkVorgang* vorgang);      // partner, currencies, accounts, VAT and terms of payment
  bool DoAfterInsert() override { return false; }  // no process asks it, since InitFromVorgang has given all defaults

  Y_LvTab* GetLeistungsVerzeichnisDaten() const;
  // One that was made for this document; its sums, payment and status follow.
  bool SetLeistungsVerzeichnisDaten(std::unique_ptr<Y_LvTab> table);
  bool SetLeistungsVerzeichnisDaten(std::unique_ptr<Y_LvTab> table, const Y_LvPreisKalkSettings& formeln);

  bool HasHauptAuftragRef() const override { return false; }
  bool ContainsPositionen() const override;
  bool ChangeMwstKeyTo(const Y_ID& mwstKey, IWorkerThread* thread) override;
  bool AktualisiereSummenDaten() override;
  bool AktualisiereStatusDaten() override;
  // Handles that answer an entry of their own come back with the last window of a line: it is open again for others.
  bool ReUebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                      const Y_PosUebDatenListe& auftraege) override;

 private:
  bool AktualisiereMwst(const Y_ID& keinZweiter) override;
  void Zaehle(const Y_LvPositionsStatus& status, double menge);
  void CopyBaseDataFrom(const Y_Beleg& other) override;
  void TabellenFields(Y_Fields& f) override;
  bool TabelleToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool TabelleFromItem(const Y_ExchangeItem& item, Y_ExchangeContainerInfo* info) override;

  mutable std::unique_ptr<Y_LvTab> m_lvTab;
};
