/*
 * Converts amounts between currencies. The form for money uses the one for plain numbers and
 * rounds its result by the target currency.
 */
#include "lumo/prices/YBetrag.h"

#include "platform/trade/YPreis.h"
#include "platform/trade/YWaehrung.h"

std::optional<double> YUmgerechnet(double betrag, const Y_Waehrung* von, const Y_Waehrung* nach) {
  Y_Error error;
  if (!von || !nach) YReportError(L"ERR_WAEHRUNG_FUER_PREISUMRECHNUNG");
  else if (!Y_WaehrungenUmrechner::Convert(betrag, von, nach, error)) YReportError(error);
  else return betrag;
  return std::nullopt;
}

std::optional<Y_Currency> YUmgerechnet(Y_Currency betrag, const Y_Waehrung* von, const Y_Waehrung* nach) {
  const std::optional<double> wert = YUmgerechnet(betrag.ToDouble(), von, nach);
  if (!wert) return std::nullopt;
  return Y_Preis(*wert, nach).GetValue();
}
