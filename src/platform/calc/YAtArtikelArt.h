/*
 * Lists the kinds of article: with a single price, with a price table, or a template.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_ARTIKELART(V) \
  V(Einzelpreis, IstEinzelpreis, L"ARTIKELART_EINZELPREIS", 1) \
  V(Preistabelle, IstPreistabelle, L"ARTIKELART_PREISTABELLE", 2) \
  V(ArtikelVorlage, IstArtikelVorlage, L"ARTIKELART_VORLAGE", 3)
Y_ENUM(Y_AtArtikelArt, Y_AT_ARTIKELART)
