#pragma once
#include <optional>

#include "platform/core/YCurrency.h"
#include "platform/core/YErrorHandler.h"

// Asked before a price or a measure is changed by a number: Y_Preis makes 0.00 of one that is no amount, and the entry
// would be free.
inline bool YIsBetrag(double wert) { return Y_Currency::IsAmount(wert) || YReportError(L"ERF_ERR_KEIN_BETRAG"); }

// An amount in the other currency of its document; of money, rounded as that one says. None: a currency is missing or
// has no rate, which is reported.
std::optional<double> YUmgerechnet(double betrag, const Y_Waehrung* von, const Y_Waehrung* nach);
std::optional<Y_Currency> YUmgerechnet(Y_Currency betrag, const Y_Waehrung* von, const Y_Waehrung* nach);
