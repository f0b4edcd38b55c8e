#include "lumo/checkers/YRegionSettings.h"

Y_RegionSettings::Y_RegionSettings(const Y_Waehrung& mandant, const Y_Waehrung& gp, const Y_LStringW& mandantIsoSprache,
                                   const Y_LStringW& gpIsoSprache)
    : m_mandantenWaehrung(mandant),
      m_gpWaehrung(gp),
      m_mandantenIsoSprachCode(mandantIsoSprache),
      m_gpIsoSprachCode(gpIsoSprache) {}

bool Y_RegionSettings::operator==(const Y_RegionSettings& other) const {
  return IsIsoSprachCodeEqual(m_mandantenIsoSprachCode, other.m_mandantenIsoSprachCode) &&
         IsIsoSprachCodeEqual(m_gpIsoSprachCode, other.m_gpIsoSprachCode) &&
         IsWaehrungEqual(m_mandantenWaehrung, other.m_mandantenWaehrung) &&
         IsWaehrungEqual(m_gpWaehrung, other.m_gpWaehrung);
}

void Y_RegionSettings::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"mandantenwaehrung", m_mandantenWaehrung);
  f(L"gpwaehrung", m_gpWaehrung);
  f(L"mandantenisosprachcode", m_mandantenIsoSprachCode);
  f(L"gpisosprachcode", m_gpIsoSprachCode);
}

void Y_RundungsSettings::Reset() {
  ResetArtikelRundung();
  ResetKonstruktionsRundung();
}

void Y_RundungsSettings::SetArtikelRundung(const Y_AtRundung& rundung) {
  m_artikelRundung = rundung;
  m_hasArtikelRundung = true;
}

void Y_RundungsSettings::SetKonstruktionsRundung(const Y_AtRundung& rundung) {
  m_konstruktionsRundung = rundung;
  m_hasKonstruktionsRundung = true;
}

void Y_RundungsSettings::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"hasartikelrundung", m_hasArtikelRundung);
  f(L"haskonstruktionsrundung", m_hasKonstruktionsRundung);
  f(L"artikelrundung", m_artikelRundung);
  f(L"konstruktionsrundung", m_konstruktionsRundung);
}
