/*
 * Specialises the totals writer for evaluations: it leaves out more lines, withholds the VAT keys
 * of deductions after VAT and refuses a retention that increases the total. The list goes into a
 * given target or into a new one named "summen".
 */
#include "lumo/crm/YSumTabAuswertDatenErsteller.h"

#include "lumo/totalstable/YZuAbschlagNachMwstEntry.h"
#include "platform/appfw/YYappfwModulHelper.h"

using Ersteller = Y_SumTabAuswertDatenErsteller;

Ersteller::Y_SumTabAuswertDatenErsteller(IWorkerThread* thread) : Y_SumTabDatenErsteller(nullptr, thread) {
  CreateEigenesZiel(L"summen");
  AddVersion(GetSumTabDataVersionNbr());
}

Ersteller::Y_SumTabAuswertDatenErsteller(Item* ziel, IWorkerThread* thread) : Y_SumTabDatenErsteller(ziel, thread) {
  AddVersion(GetSumTabDataVersionNbr());
}

bool Ersteller::IsAusgelassen(const ISumTabEntry& zeile) const {
  // Customer discounts that are not settled still pass.
  return Y_SumTabDatenErsteller::IsAusgelassen(zeile) || (zeile.IsKundenRabattEntry() && zeile.IsVerrechnet());
}

bool Ersteller::MwstNachMwstToExchangeItem(const Y_ZuAbschlagNachMwstEntry& zeile, Item& item) {
  return MwstKeysToExchangeItem(zeile, !zeile.IsAbschlag(), item);
}

bool Ersteller::VisitErhoehendenEinbehalt() {
  return YForbiddenCall(L"y_gewaehrleistungseinbentry can't be an addition");
}
