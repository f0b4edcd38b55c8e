#pragma once
#include "lumo/prices/YArtikelPreis.h"

// A step that renews the price basis. What was agreed stays while that yields the same as before, shown or hidden.
bool YKeepVereinbarung(Y_ArtikelPreis& preis, const auto& schritt) {
  const auto vereinbart = preis.GetVereinbarung();
  const Y_Currency bisher = preis.GetSichtbarenVkPreis();
  const bool ok = schritt();
  if (preis.GetSichtbarenVkPreis() == bisher) preis.SetVereinbarung(vereinbart);
  return ok;
}
