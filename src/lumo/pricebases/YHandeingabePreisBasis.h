#pragma once
#include "lumo/pricebases/YPreisBasis.h"

// Purchase and sales price are typed. When the purchase price changes, the sales price keeps its surcharge on it,
// unless it shall stay.
class Y_HandeingabePreisBasis final : public Y_PreisBasis {
  Y_PREISBASIS(HandeingabePreisBasis)
  Y_HandeingabePreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                          const X_Currency& listenPreis, const Y_Currency& ekPreis, const Y_Currency& vkPreis);
  Y_HandeingabePreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                          const X_Currency& listenPreis, const Y_Currency& preis);
  Y_HandeingabePreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                          const X_Currency& listenPreis, const Y_MaterialPreise& material);
  Y_HandeingabePreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                          const X_Currency& listenPreis, const Y_MaterialPreise& material, const Y_Currency& vkPreis);

  // False on a hidden side, where nothing changes
  bool SetLPreis(const Y_Currency& preis);
  bool SetVkPreis(const Y_Currency& preis);
  bool CanChangeVkZuschlag() const { return !IsVkUnterdrueckt() && !m_ek[0].IsZeroValue(); }
  bool ChangeVkZuschlagBetragTo(const Y_Currency& betrag, bool keepVkPreis);  // the flag changes nothing
  bool ChangeVkZuschlagProzentTo(const Y_Prozent& prozent, bool keepVkPreis);
  bool SetPreisBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) override;
  bool UpdatePreisBasisDatenFromAuswertBasis(IPosTabEntry* entry, int update, IAuswerteBasis* auswertung) override;

 protected:
  bool IsEkAenderbar() const override { return true; }
  void FolgeEkPreis(Y_Currency bisherEk, Y_Currency bisherVk, bool keepVkPreis) override;
  void Fields(Y_PreisBasisFields& f) override;
};
