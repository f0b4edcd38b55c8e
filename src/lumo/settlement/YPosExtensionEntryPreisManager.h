#pragma once
#include "lumo/settlement/YPosTabEntryPreisManager.h"

// For surcharge factors
class Y_PosExtensionEntryPreisManager final : public Y_PosTabEntryPreisManager {
  Y_CLASS(Y_PosExtensionEntryPreisManager)
  using Y_PosTabEntryPreisManager::Y_PosTabEntryPreisManager;
  bool CreateZuschlagAuswerteBasis(Y_ArtikelPreis& preis, const Y_ExchangeItem* item);
  // A partial calculation where its position has one, else the sales price. False: it has no position.
  bool GetUnterstuetztePreisBasis(Y_AtArtikelPreisBasis& art) const;

 private:
  Sonderpreise GetSonderpreise(bool) const override { return Sonderpreise::Ohne; }  // it has no material
};
