#pragma once
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/pricebases/IPreisBasis.h"
#include "lumo/prices/YArtikelPreis.h"

// No price could be found for the entry. One that was typed may stand in its place.
inline bool YFehltPreis(const IPosTabEntry& entry) {
  const IPreisBasis* const basis = entry.GetArtikelPreis().GetPreisBasis();  // a damaged record has none
  return basis && basis->HasError();
}
