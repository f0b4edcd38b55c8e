/*
 * Stores and loads the surcharges, discounts and other conditions of a document. One Fields method
 * serves both directions, so the order of its calls is the stored order. Each kind runs the common
 * part first and then adds its own version and fields.
 */
#include "platform/trade/YZuAbschlag.h"

const Y_LStringW& Y_ZuAbschlagBasis::GetKey() const { return GetKurzBez(); }

void Y_ZuAbschlagBasis::SetStaffelRab(const Y_StaffelRabatt& staffel) {
  m_staffel = staffel;
  // An empty scale, one of several steps or one whose only step does not begin at zero leaves
  // m_Value unchanged.
  if (staffel.Anzahl() != 1 || !staffel.front().GetAbBetrag().IsZero()) return;
  const Y_RabattStufe& stufe = staffel.front();  // no steps in truth, but one fixed value
  // The flag has to be set before the scale, because it decides here which value of the step is
  // taken; changing it later does not fetch the other one.
  m_Value = IsProzentWert() ? stufe.GetProzent().GetValue() : stufe.GetBetrag().ToDouble();
}

void Y_ZuAbschlagBasis::Fields(Y_Fields& f) {
  f.Version(L"Y_ZuAbschlagBasis", 1);
  f(L"drucktext", m_DruckText);
  f(L"abschlag", m_Abschlag);
  f(L"prozentwert", m_ProzentWert);
  f(L"wert", m_Value);
  f(L"skontofaehig", m_SkontoFaehig);
  f(L"dienstleistung", m_Dienstleistung);
  f(L"erloeskontoid", m_ErloesKontoID);
  f(L"fibukostenstelleid", m_FibuKostenStelleID);
  f(L"provisionsgruppeid", m_ProvisionsGruppeID);
  f(L"warengruppeid", m_WarengruppeID);
  f(L"mwstid", m_MwstId);
  // Loaded straight into the member, not through SetStaffelRab, so the value read under "wert"
  // stands.
  f(L"staffel", m_staffel);
}

void Y_ZuAbschlag::Fields(Y_Fields& f) {
  Y_ZuAbschlagBasis::Fields(f);
  f.Version(L"Y_ZuAbschlag", 1);
}
void Y_KundenRabatt::Fields(Y_Fields& f) {
  Y_ZuAbschlagBasis::Fields(f);
  f.Version(L"Y_KundenRabatt", 1);
}
void Y_Lieferart::Fields(Y_Fields& f) {
  Y_ZuAbschlagBasis::Fields(f);
  f.Version(L"Y_Lieferart", 1);
}

void Y_WarenGruppenRab::Fields(Y_Fields& f) {
  Y_ZuAbschlagBasis::Fields(f);
  f.Version(L"Y_WarenGruppenRab", 1);
  f(L"warengruppen", m_WarenGruppen);
}
void Y_Sicherheit::Fields(Y_Fields& f) {
  Y_ZuAbschlagBasis::Fields(f);
  f.Version(L"Y_Sicherheit", 1);
  f(L"druckbar", m_Druckbar);
}
void Y_Einbehalt::Fields(Y_Fields& f) {
  Y_ZuAbschlagBasis::Fields(f);
  f.Version(L"Y_Einbehalt", 1);
  f(L"faelligkeit", m_Faelligkeit);
}
