#pragma once
#include "lumo/pricebases/YPreisBasis.h"

// A sales price by contribution margin: rates of variable costs, fixed costs and profit on the purchase price. It
// stores no sales price, but the profit rate that gives it.
class Y_VerkaufsPreisBasis : public Y_PreisBasis {
  Y_PREISBASIS(VerkaufsPreisBasis)
  Y_VerkaufsPreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                       const X_Currency& listenPreis, const Y_MaterialPreise& material, double varKostenSatz,
                       double fixKostenSatz, const Y_Currency& vkPreis);
  Y_VerkaufsPreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                       const X_Currency& listenPreis, const Y_MaterialPreise& material, double varKostenSatz,
                       double fixKostenSatz, double gewinnSatz);

  double GetVarKostenSatz() const override { return m_varKostenSatz; }
  double GetFixKostenSatz() const override { return m_fixKostenSatz; }
  Y_Currency GetVarKosten() const override;
  Y_Currency GetFixKosten() const override;
  double GetGewinnSatz() const;  // -100: only the sales price is hidden
  Y_Currency GetGewinn() const { return GetSelbstKostenZuschlag(); }

  // Nothing changes on a hidden side. keepVkPreis: the profit makes up for the other rate.
  void SetVkPreis(const Y_Currency& preis);
  void SetGewinnSatz(const double& satz);
  void SetVarKostenSatz(const double& satz, bool keepVkPreis) { SetSatz(m_varKostenSatz, satz, keepVkPreis); }
  void SetFixKostenSatz(const double& satz, bool keepVkPreis) { SetSatz(m_fixKostenSatz, satz, keepVkPreis); }
  void SetToZeroValue() override;
  bool ToggleMontagePart() override;  // always true
  bool SetPreisBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) override;
  bool UpdatePreisBasisDatenFromAuswertBasis(IPosTabEntry* entry, int update, IAuswerteBasis* auswertung) override;

 protected:
  bool IsEkAenderbar() const override { return true; }
  Y_Currency GetVk(Y_KostenAnteil anteil) const override;
  Y_Currency GetBerechnet(Y_Kosten kosten, Y_KostenAnteil anteil) const override;
  Y_Currency GetGruppenKosten(Y_Kosten kosten, Y_KostenAnteil anteil) const override;
  void FolgeEkPreis(Y_Currency bisherEk, Y_Currency bisherVk, bool keepVkPreis) override;
  void Fields(Y_PreisBasisFields& f) override;

 private:
  void SetSatz(double& satz, double neu, bool keepVkPreis);
  void SetVk(Y_Currency preis);  // by the profit rate

  double m_fixKostenSatz = 0, m_varKostenSatz = 0, m_gewinnSatz = 0;  // percent
};
