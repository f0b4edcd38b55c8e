/*
 * Stores and loads a totals table. One field list serves both directions, so reading follows the
 * order of writing, and the rows come after the fields.
 */
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/totalstable/YSumTab.h"

void Y_SumTab::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 6);
  // The modes travel as a plain number, which is put back into m_modes only when loading.
  std::uint32_t modes = m_modes.GetStates();
  f({}, modes);
  if (f.IsLoading()) m_modes = modes;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) f({}, m_summen[ansicht].Ek, 4);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) f({}, m_summen[ansicht].Basis, 3);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) f({}, m_summen[ansicht].Netto);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) f({}, m_summen[ansicht].Dienstleistung, 5);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) f({}, m_summen[ansicht].Rabatt, 2);
  f({}, m_herkunftsBelegId, 6);
}

void Y_SumTab::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  Y_Fields f = Y_Fields::ToArchive(archive);
  const_cast<Y_SumTab*>(this)->Fields(f);
  YStoreRows(m_zeilen, archive);
}

void Y_SumTab::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  Y_Fields f = Y_Fields::FromArchive(archive);
  Fields(f);
  // The factory gets this table as well, since the lines ask it for currency, languages and VAT
  // settings.
  YLoadRows(m_zeilen, archive, Y_SumTabEntryFactory::CreateEntryFromArchive, this);
}
