/*
 * Chooses what revenue is broken down by: revenue account, goods group, cost centre or
 * JeFibuVertreterProviGruppe. Account and cost centre come twice, the second time with Beleg in
 * the name.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_UMSATZANALYSEART(V) \
  V(JeErloesKonto, IsJeErloesKonto, L"UMSATZ_JEERLOESKONTO", 1) \
  V(JeBelegErloesKonto, IsJeBelegErloesKonto, L"UMSATZ_JEBELEGERLOESKONTO", 2) \
  V(JeWarengruppe, IsJeWarengruppe, L"UMSATZ_JEWARENGRUPPE", 3) \
  V(JeFibuKostenstelle, IsJeFibuKostenstelle, L"UMSATZ_JEFIBUKOSTENSTELLE", 4) \
  V(JeBelegFibuKostenstelle, IsJeBelegFibuKostenstelle, L"UMSATZ_JEBELEGFIBUKOSTENSTELLE", 5) \
  V(JeFibuVertreterProviGruppe, IsJeFibuVertreterProviGruppe, L"UMSATZ_JEFIBUVERTRETERPROVIGRUPPE", 6)
Y_ENUM(Y_AtUmsatzAnalyseArt, Y_AT_UMSATZANALYSEART)
