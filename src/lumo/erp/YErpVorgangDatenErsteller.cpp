/*
 * Gives subclasses the currency, rounding and formats of the process that their workbook is about.
 */
#include "lumo/erp/YErpVorgangDatenErsteller.h"

#include "lumo/process/YVkVorgang.h"
#include "platform/trade/YErpDatenExport.h"

const Y_Waehrung* Y_ErpVorgangDatenErsteller::GetWaehrung() const {
  return m_vorgang ? &m_vorgang->GetMandantenWaehrung() : nullptr;
}
// The currency needs no check of its own: with a process set, GetWaehrung returns the address of a
// reference.
const IRunder* Y_ErpVorgangDatenErsteller::GetRunder() const {
  return m_vorgang ? GetWaehrung()->GetRunder() : nullptr;
}

// Uses the process it is given, not m_vorgang.
bool Y_ErpVorgangDatenErsteller::WriteFormatInfoToExchangeItem(const Y_VkVorgang* vorgang, Y_ExchangeItem* item) {
  return vorgang && YItemClass(item) &&
         Y_ErpDatenExportHelper::WriteFormatInfoToExchangeItem(vorgang->GetMandantenRegschema(),
                                                               &vorgang->GetMandantenWaehrung(),
                                                               vorgang->GetMandantenIsoSprachCode(), *YItemClass(item));
}
