/*
 * Archives the state of a line in both directions through one list of unnamed fields, whose order
 * is therefore part of the format.
 */
#include "lumo/totalstable/YSumTabEntry.h"

Y_ARCHIVE_OF_FIELDS(Y_SumTabEntry, Fields)

void Y_SumTabEntry::Fields(Y_Fields& f) {
  f.Version(ClassName(), 2);
  std::uint32_t zustand = m_dirty.GetStates();
  f({}, zustand);
  // Restores the due flags too, so a text that was due when stored is still due after loading.
  if (f.IsLoading()) m_dirty = zustand;
  f({}, m_fehler);
  f({}, m_kid);
  f({}, m_kurzBez);
  f({}, m_druckText);
  f({}, m_prozent);
  f({}, m_absolut);
  f({}, m_abschlag);
  f({}, m_verrechnet, 2);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    f({}, m_betraege[ansicht].Ausgang);
    f({}, m_betraege[ansicht].Ende);
    f({}, m_betraege[ansicht].Zuschlag);
  }
}
