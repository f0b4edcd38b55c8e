/*
 * Joins the texts of a machining instruction for comparison and names its stored fields.
 */
#include "platform/calc/YArtikelBAnweisung.h"

Y_LStringW Y_ArtikelBAnweisung::GetCompareString(const Y_LStringW& separator) const {
  Y_LStringW text = m_Key;
  // An empty text still gets its separator, so the later texts keep their places.
  for (const Y_LStringW& teil : {m_Bezeichnung, m_Feld, m_Seite, m_Masse}) (text += separator) += teil;
  return text;
}

void Y_ArtikelBAnweisung::Fields(Y_Fields& f) {
  f.Version(L"Y_ArtikelBAnweisung", 1);
  f(L"id", m_Id);
  f(L"banw_nr", m_Key);
  f(L"banw_bez", m_Bezeichnung);
  f(L"banw_feld", m_Feld);
  f(L"banw_seite", m_Seite);
  f(L"banw_masse", m_Masse);
}
