/*
 * Writes the number cells that need a helper of their own: doubles, quantities and percentages.
 * The cell is added under its key before the value is looked at, so a missing quantity or
 * percentage still has its place in the row.
 */
#include "lumo/erp/YErpTabelle.h"

#include "platform/trade/YErpDatenExport.h"

using Helper = Y_ErpDatenExportHelper;

bool Y_ErpZelle::Add(Y_ExchangeItemClass& zeile, const Y_LStringW& key, const Zahl& zahl) {
  return Helper::WriteDoubleToExchangeItem(zahl.wert, zahl.nkStellen, zeile.AddNew<Y_ExchangeItemClass>(key));
}

bool Y_ErpZelle::Add(Y_ExchangeItemClass& zeile, const Y_LStringW& key, const std::optional<Y_Menge>& menge) {
  auto& item = zeile.AddNew<Y_ExchangeItemClass>(key);
  return menge ? Helper::WriteMengeToExchangeItem(*menge, item) : Helper::WriteEmptyDoubleToExchangeItem(item);
}

bool Y_ErpZelle::Add(Y_ExchangeItemClass& zeile, const Y_LStringW& key, const std::optional<Y_Prozent>& prozent) {
  auto& item = zeile.AddNew<Y_ExchangeItemClass>(key);
  return prozent ? Helper::WritePercentToExchangeItem(*prozent, item) : Helper::WriteEmptyDoubleToExchangeItem(item);
}
