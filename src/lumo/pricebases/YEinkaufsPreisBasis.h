#pragma once
#include "lumo/pricebases/YPreisBasis.h"

// The price is the purchase price. It follows the evaluation, and keeps its part of the list price when that changes.
class Y_EinkaufsPreisBasis final : public Y_PreisBasis {
  Y_PREISBASIS(EinkaufsPreisBasis)
  Y_EinkaufsPreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                       const X_Currency& listenPreis, const Y_MaterialPreise& material);
  Y_Currency GetGewinn() const { return {}; }
  bool SetPreisBasisDatenByImported(const Y_ExchangeItem*, Y_Error&) override { return true; }  // has no such data
  bool UpdatePreisBasisDatenFromAuswertBasis(IPosTabEntry* entry, int update, IAuswerteBasis* auswertung) override;

 protected:
  void Fields(Y_PreisBasisFields& f) override;
};
