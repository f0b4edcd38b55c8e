/*
 * Lists what an article's price can rest on: purchase price, sales price, sales price with partial
 * calculation, calculation or manual entry.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_ARTIKELPREISBASIS(V) \
  V(EKPreis, IstArtikelEKPreis, L"PREISBASIS_EKPREIS", 1) \
  V(VKPreis, IstArtikelVKPreis, L"PREISBASIS_VKPREIS", 2) \
  V(VKPreisTeilKalk, IstVKPreisTeilKalk, L"PREISBASIS_VKPREISTEILKALK", 3) \
  V(Kalkulation, IstArtikelKalkulation, L"PREISBASIS_KALKULATION", 4) \
  V(Handeingabe, IstHandEingabe, L"PREISBASIS_HANDEINGABE", 5)
Y_ENUM(Y_AtArtikelPreisBasis, Y_AT_ARTIKELPREISBASIS)
