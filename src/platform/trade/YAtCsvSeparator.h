#pragma once
#include "platform/appfw/IEnum.h"

// The number is that of the character.
#define Y_AT_CSVSEPARATOR(V) \
  V(Semikolon, IsSemikolon, L"CSV_SEMIKOLON", 59) \
  V(Komma, IsKomma, L"CSV_KOMMA", 44) \
  V(Tabulator, IsTabulator, L"CSV_TABULATOR", 9)
Y_ENUM(Y_AtCsvSeparator, Y_AT_CSVSEPARATOR)
