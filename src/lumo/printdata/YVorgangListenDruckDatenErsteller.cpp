/*
 * Writes the title, addresses and note of one process into the target item, unless the worker
 * thread asks to abort before the start.
 */
#include "lumo/printdata/YVorgangListenDruckDatenErsteller.h"

#include "lumo/printdata/YDruckItem.h"
#include "lumo/process/YVkVorgang.h"

bool Y_VorgangListenDruckDatenErsteller::DoWork(Y_VkVorgang* vorgang, const Y_LumoAnsicht&) {
  return !HasToAbort() && VisitVkVorgang(vorgang);
}

bool Y_VorgangListenDruckDatenErsteller::VorgangDataToExchangeItem(const Y_VkVorgang* vorgang,
                                                                   Y_ExchangeItemClass& item) {
  if (!vorgang) return false;
  item.AddItem(L"vorgangbezeichnung", vorgang->GetBezeichnung(L" "));
  // Kept until the end, so that the note is still written when the addresses fail.
  const bool anschriften = Y_DruckItem::AddAnschriften(item, L"kundenanschrift", *vorgang);
  return YAddObject(item, L"vorgangnotiz", vorgang->GetNotiz()) && anschriften;
}
