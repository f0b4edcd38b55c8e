/*
 * Collects the statistics record of a single entry. DoWork lets the entry visit this object,
 * VisitEntry marks the record as construction or article, and FillStatistik adds the piece count
 * and the calculation modes.
 */
#include "lumo/crm/YPosTabPisStatistikObjectErsteller.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YAtABerModi.h"

using Ersteller = Y_PosTabPisStatistikObjectErsteller;

bool Ersteller::DoWork(IPosTabEntry* entry) { return entry && entry->Visit(*this); }

bool Ersteller::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind == KonstruktionsVarEntry) return YForbiddenCall();
  if (kind == KonstruktionsEntry) {
    m_statistik.IstKonstruktion = true;
    m_statistik.TechnikInfos = static_cast<Y_KonstruktionsEntry&>(entry).GetTechnikInfos();
  } else if (kind & (AnyArtikel | SumPosTabEntry)) {
    m_statistik.IstArtikel = true;
    // Cleared first, so that an article ends up with exactly one blank feature record.
    m_statistik.TechnikInfos.RemoveAll();
    m_statistik.TechnikInfos.AddTail(std::make_unique<Y_TechnikMerkmalInfo>());  // for each row has features
  } else {
    return true;
  }
  return FillStatistik(entry);
}

bool Ersteller::FillStatistik(const IPosTabEntry& entry) {
  // On an abort the mark and the feature records are already set, but count and modes stay as they
  // were.
  if (HasToAbort()) return false;
  m_statistik.Stueck = entry.GetStueck();
  Y_BerModiList modi = YCreateABerModi();
  for (Y_BerModus& modus : modi) entry.FillBerModus(modus);  // some it cannot answer
  m_statistik.SetABerModi(modi);
  return true;
}
