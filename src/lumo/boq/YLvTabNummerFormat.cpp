/*
 * Names the stored fields of a number outline and of its levels; the four groups are marked as
 * required, the fields of a level are not.
 */
#include "lumo/boq/YLvTabNummerFormat.h"

void Y_LvTabFormatStufe::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"numeric", m_numeric);
  f(L"ralign", m_rechts);
  f(L"length", m_laenge);
  f(L"text", m_Bezeichnung);
}

void Y_LvTabNummerFormat::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"lotlevel", m_lot, f.Required);
  f(L"mainlevel", m_main, f.Required);
  f(L"itemlevel", m_item, f.Required);
  f(L"indexlevel", m_index, f.Required);
}
