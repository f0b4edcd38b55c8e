/*
 * Gathers the technique keys and module names behind the entries it meets. A table is walked row
 * by row, and each entry dispatches itself back to VisitEntry, which collects it and then goes
 * down to its children. The selected ids act as a filter and can grow during the walk, so a parent
 * has to be collected before its children.
 */
#include "lumo/production/YPosTabTechnikKeyErmittler.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/core/YEntlasse.h"

bool Y_PosTabTechnikKeyErmittler::DoWork(Y_PosTab* posTab, const Y_Kid_Array& auswahl) {
  for (const Y_ID kid : auswahl) m_auswahl.Add(kid);
  return VisitPosTab(posTab);
}

// A null entry fails, while one that the mode leaves out succeeds without being visited.
bool Y_PosTabTechnikKeyErmittler::DoWork(IPosTabEntry* entry) {
  return entry && (IsAusgelassen(*entry) || entry->Visit(*this));
}

bool Y_PosTabTechnikKeyErmittler::IsAusgelassen(const IPosTabEntry& entry) const {
  return YIsUnerwuenscht(entry, m_mode & MitAlternativen, m_mode & MitBedarf);
}

void Y_PosTabTechnikKeyErmittler::AddTechnikData(const Y_TechnikModulKey& key) {
  m_keys.AddIfNew(key);
  m_module.Add(key.GetModulName());
}

void Y_PosTabTechnikKeyErmittler::AddTechnikData(const Y_TechnikModulKey& key, const X_Blob& daten,
                                                 const Y_TechnikPosStatus& status) {
  // Has to be tested before the key is added below, since afterwards the list is no longer empty.
  // Later keys leave data and status as they are.
  if (m_keys.IsEmpty()) {
    m_technikDaten = daten;
    m_status = status;
  }
  AddTechnikData(key);
}

bool Y_PosTabTechnikKeyErmittler::VisitPosTab(Y_PosTab* posTab) {
  if (!posTab) return false;
  for (IPositionEntry* position : YHoldZeilen(*posTab)) {
    if (HasToAbort()) return false;
    if (!YNamed(DoWork(position), GetError(), position)) return false;
  }
  return true;
}

bool Y_PosTabTechnikKeyErmittler::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind == TechnikStueckListEntry && entry.IsAlternativ() && !(m_mode & MitAlternativen)) return true;
  // The filter holds back only the collecting: a chosen entry can stand below one that was not
  // chosen.
  if (NeedsToProcessEntry(entry.GetKid())) Collect(entry, kind);
  return !(kind & Parents) || VisitChildren(entry, GetError());
}

void Y_PosTabTechnikKeyErmittler::Collect(const IPosTabEntry& entry, Kinds kind) {
  const Y_TechnikTeil* technik = Y_TechnikTeil::Von(&entry);
  if (!technik) return;
  const Y_TechnikModulKey& key = technik->GetTechnicKey();
  if (kind & (TechnikArtikelEntry | AnbauEntry))
    AddTechnikData(key, technik->GetTechnikdaten(), technik->GetTechnikPosStatus());
  else AddTechnikData(key);
  // An empty selection means all entries, so adding ids to it here would shut out the rest.
  if (kind != KonstruktionsEntry || m_auswahl.IsEmpty()) return;
  for (const Y_AnbauEntry* anbau : static_cast<const Y_KonstruktionsEntry&>(entry).GetAnbauten())
    if (anbau->GetTechnicKey().GetModulName().CompareNoCase(key.GetModulName()) == 0) m_auswahl.Add(anbau->GetKid());
}
