/*
 * Collects the currencies and languages of both parties from a process, a document, a position
 * table or a single entry, and compares and stores them. All these sources lead to RegionOf, which
 * copies the four values, so the settings do not follow later changes of their owner. The second
 * class stores optional roundings, each as a value with a flag that tells whether it applies.
 */
#include "lumo/checkers/YRegionSettings.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"

namespace {
// A template over the owner, since a process and a document offer the same four getters. Null
// gives default settings.
Y_RegionSettings RegionOf(const auto* owner) {
  if (!owner) return {};
  return {owner->GetMandantenWaehrung(), owner->GetGpWaehrung(), owner->GetMandantenIsoSprachCode(),
          owner->GetGpIsoSprachCode()};
}
}  // namespace

Y_RegionSettings::Y_RegionSettings(const Y_Waehrung& mandant, const Y_Waehrung& gp, const Y_LStringW& mandantIsoSprache,
                                   const Y_LStringW& gpIsoSprache)
    : m_mandantenWaehrung(mandant),
      m_gpWaehrung(gp),
      m_mandantenIsoSprachCode(mandantIsoSprache),
      m_gpIsoSprachCode(gpIsoSprache) {}

Y_RegionSettings::Y_RegionSettings(const Y_VkVorgang* vorgang) : Y_RegionSettings(RegionOf(vorgang)) {}
Y_RegionSettings::Y_RegionSettings(const IBeleg* beleg) : Y_RegionSettings(RegionOf(beleg)) {}
// An entry leads to its table and the table to its owner. A null at any step is passed on and ends
// as the defaults in RegionOf.
Y_RegionSettings::Y_RegionSettings(const Y_PosTab* posTab) : Y_RegionSettings(posTab ? posTab->GetOwner() : nullptr) {}
Y_RegionSettings::Y_RegionSettings(const IPosTabEntry* entry)
    : Y_RegionSettings(entry ? entry->GetPosTab() : nullptr) {}

// All four values have to agree. Language codes are compared without regard to case, so "de" and
// "DE" do not make two settings different.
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
  // Value and flag are set together; without the flag the new rounding would not count as present.
  m_hasArtikelRundung = true;
}

void Y_RundungsSettings::SetKonstruktionsRundung(const Y_AtRundung& rundung) {
  m_konstruktionsRundung = rundung;
  m_hasKonstruktionsRundung = true;
}

void Y_RundungsSettings::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  // The flags are stored beside the values, so a rounding that was reset stays reset after
  // loading.
  f(L"hasartikelrundung", m_hasArtikelRundung);
  f(L"haskonstruktionsrundung", m_hasKonstruktionsRundung);
  f(L"artikelrundung", m_artikelRundung);
  f(L"konstruktionsrundung", m_konstruktionsRundung);
}
