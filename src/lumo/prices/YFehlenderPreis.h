#pragma once
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/pricebases/IPreisBasis.h"
#include "lumo/prices/YArtikelPreis.h"
#include "platform/calc/YMaterialPreis.h"

// No price could be found for the entry. One that was typed may stand in its place.
inline bool YFehltPreis(const IPosTabEntry& entry) {
  const IPreisBasis* const basis = entry.GetArtikelPreis().GetPreisBasis();  // a damaged record has none
  return basis && basis->HasError();
}

// Whether the entry itself has costs. What came by an exchange is sold over none, until it is evaluated.
inline bool YHatKosten(const IPosTabEntry& entry) {
  const IPreisBasis* const basis = entry.GetArtikelPreis().GetPreisBasis();
  Y_MaterialPreise kosten;
  return !basis || !basis->GetModifiedEkPreise(kosten) || !kosten.IsEmpty();
}
