#include "lumo/totalstable/YSumTabEntry.h"

void Y_SumTabEntry::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  Y_Fields f = Y_Fields::ToArchive(archive);
  const_cast<Y_SumTabEntry*>(this)->Fields(f);
}

void Y_SumTabEntry::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  Y_Fields f = Y_Fields::FromArchive(archive);
  Fields(f);
}

void Y_SumTabEntry::Fields(Y_Fields& f) {
  if (f.Version(ClassName(), 2) == 1) m_verrechnet = false;
  std::uint32_t zustand = m_dirty.GetStates();
  f({}, zustand);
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
