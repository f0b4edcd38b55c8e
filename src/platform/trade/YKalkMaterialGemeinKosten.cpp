/*
 * Stores and archives the material cost entries and gives guarded access to their list.
 */
#include "platform/trade/YKalkMaterialGemeinKosten.h"

Y_KalkMaterialGemeinKosten::Y_KalkMaterialGemeinKosten(Y_Currency material, Y_Currency verschnitt, double zuschlag)
    : m_material(material), m_verschnitt(verschnitt), m_zuschlag(zuschlag) {}

void Y_KalkMaterialGemeinKosten::Fields(Y_Fields& f) {
  f.Version(L"Y_KalkMaterialGemeinKosten", 1);
  f(L"materialkosten", m_material);
  f(L"verschnittkosten", m_verschnitt);
  f(L"zuschlag", m_zuschlag);
}

void Y_KalkMaterialGemeinKostenListe::UpdateAt(int index, const Y_KalkMaterialGemeinKosten& eintrag) {
  // An index outside the list is ignored without notice; the list never grows here.
  if (index >= 0 && index < Anzahl()) (*this)[index] = eintrag;
}
const Y_KalkMaterialGemeinKosten* Y_KalkMaterialGemeinKostenListe::pFirst() const {
  // The check is needed because data() of an empty array need not be null.
  return IsEmpty() ? nullptr : data();
}
