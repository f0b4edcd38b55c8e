/*
 * Runs the base's checks on the master data references held in an entry's data, and tells from the
 * growth of the shared log whether the entry has to be marked dirty.
 */
#include "lumo/checkers/YPosTabStammdatenRefChecker.h"

#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "platform/screen/YResource.h"

bool Y_PosTabStammdatenRefChecker::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & (WithoutGoods | AnyImported)) return true;
  if (kind == ZuschlagFaktorEntry) return true;  // it has what its position has; what it got of its own stays
  if (entry.IsPosition()) m_log.AddHeading(YTextOf(L"LUMO_POSITIONNR") + L" : " + entry.GetPosNbr().ToString());
  // Taken after the heading, so that the one written for a position cannot count as a change.
  const int before = m_log.Anzahl();
  Y_PosTabEntryDaten& daten = entry.GetDaten();
  CheckErloesKonto(daten.m_erloeskonto, m_log);
  CheckFibuKostenStelle(daten.m_fibuKostenStelle, m_log);
  CheckProvisionsGruppe(daten.m_provision, false, m_log);
  if (!m_bleibendeGruppen.Contains(daten.m_warenGruppe)) CheckWarenGruppe(daten.m_warenGruppe, m_log);
  if (m_log.Anzahl() != before) entry.SetDirty(IPosTabEntry::CauseBaseData);
  return !(kind & Parents) || VisitChildren(entry, m_error);
}
