/*
 * Stores the options of the invoice, performance declaration and wind-load exports, each record
 * with a version of its own. Apart from the wind-load constructors, this is a plain list of field
 * names.
 */
#include "platform/calc/YExportSettings.h"

void Y_ERechnungDeExportSettings::Fields(Y_Fields& f) {
  f.Version(L"Y_ERechnungDeExportSettings", 1);
  f(L"konstruktionstypcodes", m_KonstruktionsTypCodes);
  f(L"verrechnen", m_Verrechnen);
}
// The three "merkmal" fields store ids of characteristics, not the codes themselves.
void Y_ERechnungItExportSettings::Fields(Y_Fields& f) {
  f.Version(L"Y_ERechnungItExportSettings", 1);
  f(L"merkmalforcodicedestinario", m_MerkmalForCodiceDestinario);
  f(L"merkmalforcodicefiscale", m_MerkmalForCodiceFiscale);
  f(L"merkmalforkundeprivato", m_MerkmalForKundePrivato);
  f(L"kundenansicht", m_KundenAnsicht);
  f(L"verrechnen", m_Verrechnen);
}
// The version is stored even without options, so that later fields can be told from records that
// lack them.
void Y_VekaIpsExportSettings::Fields(Y_Fields& f) { f.Version(L"Y_VekaIpsExportSettings", 1); }
void Y_LeistungserklaerungsSettings::Fields(Y_Fields& f) {
  f.Version(L"Y_LeistungserklaerungsSettings", 1);
  f(L"identifikator", m_Identifikator);
  f(L"firma", m_Firma);
  f(L"bevollmaechtigter", m_Bevollmaechtigter);
  f(L"spracheiso", m_SpracheIso);
  f(L"anschrift", m_Anschrift);
  f(L"belegbeschreibung", m_BelegBeschreibung);
}

Y_WindlastSettings::Y_WindlastSettings()
    : Y_WindlastSettings(Y_AtWindlastWerte::WL_Npd(), Y_AtWindlastWerte::WL_Npd(), Y_AtWindlastWerte::WL_Npd(),
                         Y_AtWindlastWerte::WL_Npd()) {}
// All four parameters have the same type, so the compiler won't notice swapped arguments. The
// order is border, middle, protected door, unprotected door.
Y_WindlastSettings::Y_WindlastSettings(const Y_AtWindlastWerte& rand, const Y_AtWindlastWerte& mitte,
                                       const Y_AtWindlastWerte& tuerGeschuetzt,
                                       const Y_AtWindlastWerte& tuerUngeschuetzt)
    : m_Rand(rand), m_Mitte(mitte), m_TuerGeschuetzt(tuerGeschuetzt), m_TuerUngeschuetzt(tuerUngeschuetzt) {}
void Y_WindlastSettings::Fields(Y_Fields& f) {
  f.Version(L"Y_WindlastSettings", 1);
  f(L"windloadborderfield", m_Rand);
  f(L"windloadmiddlefield", m_Mitte);
  f(L"doorprotectedwindfield", m_TuerGeschuetzt);
  f(L"doornotprotectedwindfield", m_TuerUngeschuetzt);
}
