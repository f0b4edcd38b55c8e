#include "lumo/documents/YBuergschaftsRechnung.h"

bool Y_BuergschaftsRechnung::DoAfterInsert() {
  return Y_Beleg::DoAfterInsert() && (!GetReferenzBeleg() || BleibeInWaehrung(*GetReferenzBeleg()));
}

bool Y_BuergschaftsRechnung::UebernehmeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) {
  return teil == Y_BelegKopfTeil::ZuAbschlag || Y_Beleg::UebernehmeKopfTeil(teil, vorgaenger);
}

void Y_BuergschaftsRechnung::Fields(Y_Fields& f) {
  Y_Beleg::Fields(f);
  f.Version(ClassName(), 1);
  f(L"", m_referenzId);
}
