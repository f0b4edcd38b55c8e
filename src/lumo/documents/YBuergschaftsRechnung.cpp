#include "lumo/documents/YBuergschaftsRechnung.h"

Y_BuergschaftsRechnung::Y_BuergschaftsRechnung(const Y_ID& kid) : Y_Beleg(kid, Y_AtVKBelegArt::Buergschaft()) {}
Y_BuergschaftsRechnung::Y_BuergschaftsRechnung(Y_VkVorgang* vorgang)
    : Y_Beleg(vorgang, Y_AtVKBelegArt::Buergschaft()) {}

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
