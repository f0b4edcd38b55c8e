/*
 * Specialises the totals writer for the CRM data, mainly in how VAT is written. The target is
 * given or created as "summenliste".
 */
#include "lumo/crm/YSumTabCrmDatenErsteller.h"

#include "lumo/totalstable/YZuAbschlagNachMwstEntry.h"

using Ersteller = Y_SumTabCrmDatenErsteller;

Ersteller::Y_SumTabCrmDatenErsteller(IWorkerThread* thread) : Y_SumTabDatenErsteller(nullptr, thread) {
  CreateEigenesZiel(L"summenliste");
  AddVersion(GetSumTabDataVersionNbr());
}

Ersteller::Y_SumTabCrmDatenErsteller(Item* ziel, IWorkerThread* thread) : Y_SumTabDatenErsteller(ziel, thread) {
  AddVersion(GetSumTabDataVersionNbr());
}

bool Ersteller::MwstZeileToExchangeItem(const Y_MwstSummenEntry& zeile, Item& item) {
  // The base writes the line's own key first; the fields of the second key follow without values,
  // and only if that succeeded.
  if (!Y_SumTabDatenErsteller::MwstZeileToExchangeItem(zeile, item)) return false;
  AddMwst2(item);  // a second key has a line of its own
  return true;
}

bool Ersteller::MwstNachMwstToExchangeItem(const Y_ZuAbschlagNachMwstEntry& zeile, Item& item) {
  return MwstKeysToExchangeItem(zeile, true, item);  // also of a deduction
}
