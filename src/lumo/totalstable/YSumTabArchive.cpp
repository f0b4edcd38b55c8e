#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/totalstable/YSumTab.h"

void Y_SumTab::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 5);
  std::uint32_t modes = m_modes.GetStates();
  f({}, modes);
  if (f.IsLoading()) m_modes = modes;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) f({}, m_summen[ansicht].Ek, 4);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) f({}, m_summen[ansicht].Basis, 3);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) f({}, m_summen[ansicht].Netto);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) f({}, m_summen[ansicht].Dienstleistung, 5);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) f({}, m_summen[ansicht].Rabatt, 2);
}

void Y_SumTab::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  Y_Fields f = Y_Fields::ToArchive(archive);
  const_cast<Y_SumTab*>(this)->Fields(f);
  archive.StoreInt32(Anzahl());
  for (const ISumTabEntry* zeile : m_zeilen) {
    zeile->ClassName().StoreToArchive(archive);
    zeile->StoreToArchive(archive, info);
  }
}

void Y_SumTab::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  Y_Fields f = Y_Fields::FromArchive(archive);
  Fields(f);
  for (int anzahl = archive.LoadCount(); anzahl > 0 && !archive.IsStopped(); --anzahl) {
    Zeile zeile = Y_SumTabEntryFactory::CreateEntryFromArchive(this, archive, info);
    if (!zeile) return archive.SetDamaged();  // nothing behind a line of an unknown kind can be found
    zeile->LoadFromArchive(archive, info);
    m_zeilen.AddTail(std::move(zeile));
  }
}
