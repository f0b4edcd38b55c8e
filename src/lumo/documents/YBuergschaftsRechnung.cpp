#include "lumo/documents/YBuergschaftsRechnung.h"

bool Y_BuergschaftsRechnung::DoAfterInsert() {
  const bool alle = Y_Beleg::DoAfterInsert();
  return (!GetReferenzBeleg() || StayInWaehrung(*GetReferenzBeleg())) && alle;
}

// Surcharges and discounts stay with the predecessor, which is no failure.
bool Y_BuergschaftsRechnung::TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) {
  return teil == Y_BelegKopfTeil::ZuAbschlag || Y_Beleg::TakeKopfTeil(teil, vorgaenger);
}

void Y_BuergschaftsRechnung::Fields(Y_Fields& f) {
  Y_Beleg::Fields(f);
  f.Version(ClassName(), 1);
  f({}, m_referenzId);
}
