/*
 * Lists the types that a free field can have: text, number, yes or no, date, choice and currency.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_FREIESFELDTYP(V) \
  V(Text, IsText, L"FREIESFELD_TEXT", 1) \
  V(Zahl, IsZahl, L"FREIESFELD_ZAHL", 2) \
  V(Bool, IsBool, L"FREIESFELD_BOOL", 3) \
  V(Datum, IsDatum, L"FREIESFELD_DATUM", 4) \
  V(Auswahl, IsAuswahl, L"FREIESFELD_AUSWAHL", 5) \
  V(Waehrung, IsWaehrung, L"FREIESFELD_WAEHRUNG", 6)
Y_ENUM(Y_AtFreiesFeldTyp, Y_AT_FREIESFELDTYP)
