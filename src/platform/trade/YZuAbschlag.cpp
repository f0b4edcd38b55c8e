#include "platform/trade/YZuAbschlag.h"

const Y_LStringW& Y_ZuAbschlagBasis::GetKey() const { return GetKurzBez(); }

const Y_StaffelRabatt& Y_ZuAbschlagBasis::GetStaffelRab() const { return m_staffel; }
void Y_ZuAbschlagBasis::SetStaffelRab(const Y_StaffelRabatt& staffel) {
  m_staffel = staffel;
  if (staffel.Anzahl() != 1 || !staffel.front().GetAbBetrag().IsZero()) return;
  const Y_RabattStufe& stufe = staffel.front();  // no steps in truth, but one fixed value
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
  f(L"staffel", m_staffel);
}

// The kinds without fields of their own.
#define Y_ZUABSCHLAG_FIELDS(Name) \
  void Name::Fields(Y_Fields& f) { \
    Y_ZuAbschlagBasis::Fields(f); \
    f.Version(L"" #Name, 1); \
  }
Y_ZUABSCHLAG_FIELDS(Y_ZuAbschlag)
Y_ZUABSCHLAG_FIELDS(Y_KundenRabatt)
Y_ZUABSCHLAG_FIELDS(Y_Lieferart)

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
