/*
 * Lists the sources a transferred document can come from, each with its own key text and number.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_TRANSFERBELEGSRC(V) \
  V(Quend, IstQuend, L"QUEND", 1) \
  V(Gutmann, IstGutmann, L"GUTMANN", 2) \
  V(Orgadata, IstOrgadata, L"ORGADATA", 3) \
  V(Schueco, IstSchueco, L"SCHUECO", 4) \
  V(Webshop, IstWebshop, L"WEBSHOP", 5) \
  V(GaebX83, IstGaebX83, L"GAEBX83", 6)
Y_ENUM(Y_AtTransferBelegSrc, Y_AT_TRANSFERBELEGSRC)
