#pragma once
#include "lumo/settlement/YPosTabEntryPreisManager.h"

// For surcharge factors. They are calculated without the special prices of a building project, unless a scheme is
// applied with them.
class Y_PosExtensionEntryPreisManager final : public Y_PosTabEntryPreisManager {
  Y_CLASS(Y_PosExtensionEntryPreisManager)
  using Y_PosTabEntryPreisManager::Y_PosTabEntryPreisManager;
  bool CreateZuschlagAuswerteBasis(Y_ArtikelPreis& preis, const Y_ExchangeItem* item);
  // A partial calculation where its position has one, else the sales price. False: it has no position.
  bool GetUnterstuetztePreisBasis(Y_AtArtikelPreisBasis& art) const;

 private:
  Sonderpreise GetSonderpreise(bool) const override { return Sonderpreise::Ohne; }
  // A surcharge brings an evaluation that has a sales price; a host can calculate it from one that has none.
  PreisBasis Calculate(const Kalkulation& kalkulation) override;
  PreisBasis CalculateTeil(const Kalkulation& kalkulation) override;
};
