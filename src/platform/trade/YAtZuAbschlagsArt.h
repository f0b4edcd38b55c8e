/*
 * Defines five kinds through one table; each key is the value name between Y_ and Entry, so
 * Lieferart has Y_LieferartEntry.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_ZUABSCHLAGSART(V) \
  V(KundenRabatt, IsKundenRabatt, L"Y_KundenRabattEntry", 1) \
  V(WarenGruppenRabatt, IsWarenGruppenRabatt, L"Y_WarenGruppenRabattEntry", 2) \
  V(ZuAbschlag, IsZuAbschlag, L"Y_ZuAbschlagEntry", 3) \
  V(Lieferart, IsLieferart, L"Y_LieferartEntry", 4) \
  V(SicherheitsEinb, IsSicherheitsEinb, L"Y_SicherheitsEinbEntry", 5)
Y_ENUM(Y_AtZuAbschlagsArt, Y_AT_ZUABSCHLAGSART)
