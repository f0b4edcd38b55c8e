#pragma once
#include "platform/appfw/IEnum.h"

// A payment reference is typed, or computed in one of three ways: see YZahlungsReferenzErmittler.h.
#define Y_AT_ZAHLUNGSREFERENZERMITTLUNG(V) \
  V(Eingabe, IsEingabe, L"ZAHLREF_EINGABE", 1) \
  V(EdiGarrow, IsEdiGarrow, L"ZAHLREF_EDIGARROW", 2) \
  V(Belvo, IsBelvo, L"ZAHLREF_BELVO", 3) \
  V(Sarvo, IsSarvo, L"ZAHLREF_SARVO", 4)
Y_ENUM(Y_AtZahlungsReferenzErmittlung, Y_AT_ZAHLUNGSREFERENZERMITTLUNG)
