#pragma once
#include <cmath>

#include "platform/core/YErrorHandler.h"

// Asked before a price or a measure is changed by a number: Y_Preis makes 0.00 of one that is no amount, and the entry
// would be free.
inline bool YIsBetrag(double wert) { return std::abs(wert) <= 9e14 || YReportError(L"ERF_ERR_KEIN_BETRAG"); }
