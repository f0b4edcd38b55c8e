#pragma once
#include "lumo/boq/YLvBeleg.h"

// The billing of a bill of quantities. Its lines carry neither amounts nor pieces, so they feed no sums and no status.
class Y_LvAbrechnung final : public Y_LvBeleg {
  Y_BELEG(LvAbrechnung)
  explicit Y_LvAbrechnung(const Y_ID& kid);       // a new one
  explicit Y_LvAbrechnung(Y_VkVorgang* vorgang);  // one that is about to be loaded
  ~Y_LvAbrechnung() override;

  Y_AbrTab* GetLvAbrechnungDaten() const;
  bool SetLvAbrechnungDaten(std::unique_ptr<Y_AbrTab> table);  // one that was made for this document
  bool SetLvAbrechnungDaten(std::unique_ptr<Y_AbrTab> table, const Y_LvPreisKalkSettings& formeln);

  bool ContainsPositionen() const override;
  const Y_BelegPlanung& GetPlanungsDaten(bool) const override { return m_planung; }  // the host is not asked
  Y_BelegPlanung& GetPlanungsDaten(bool) override { return m_planung; }
  const Y_FreieBoFelder& GetFreieFeldDaten(bool) const override { return m_freieFelder; }
  Y_FreieBoFelder& GetFreieFeldDaten(bool) override { return m_freieFelder; }

  bool AktualisiereSummenDaten() override { return true; }
  bool AktualisiereStatusDaten() override;
  bool ReUebergebeAllePositionenAnVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert) override;
  bool ReUebergebeEinzelPositionAnVorgBeleg(IBeleg* vorgaenger, const Y_ID&, Y_BelegListe& geaendert) override {
    return ReUebergebeAllePositionenAnVorgBeleg(vorgaenger, geaendert);
  }

 private:
  bool AktualisiereMwst(const Y_ID&) override { return true; }
  void CopyBaseDataFrom(const Y_Beleg& other) override;
  void TabellenFields(Y_Fields& f) override;
  bool TabelleToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool TabelleFromItem(const Y_ExchangeItem& item, Y_ExchangeContainerInfo* info) override;

  mutable std::unique_ptr<Y_AbrTab> m_abrTab;
};
