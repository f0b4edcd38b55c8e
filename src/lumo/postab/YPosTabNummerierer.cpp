/*
 * Walks the lines once with three counters, set up from the start number or the table's number
 * managers; a line that is numbered takes the value of its counter, which then moves on.
 */
#include "lumo/postab/YPosTabNummerierer.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"

bool Y_PosTabNummerierer::DoWork(Y_PosTab* posTab, const Y_LumoNumerateSettings& settings) {
  m_settings = settings;
  return VisitPosTab(posTab);
}

bool Y_PosTabNummerierer::VisitPosTab(Y_PosTab* posTab) {
  if (!posTab) return false;
  const Y_PosNummer& start = m_settings.GetStartNbr();
  m_position = start.IsValid() ? start : posTab->GetPosNbrManager()->GetInitialPosNbr();
  m_text = posTab->GetTxtNbrManager()->GetInitialPosNbr();
  m_zwSumme = posTab->GetZwSumNbrManager()->GetInitialPosNbr();
  m_mode = posTab->GetPosNrInkrMode();

  bool ok = true;
  for (IPositionEntry* zeile : *posTab) {
    if (HasToAbort()) return false;
    // A line that fails does not stop the run, but an abort does; lines already numbered keep
    // their new numbers.
    ok &= YNamed(zeile->Visit(*this), GetError(), zeile);
  }
  return ok;
}

bool Y_PosTabNummerierer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind == UmbruchEntry || !entry.IsPosition()) return true;
  Y_PosNummer& zaehler = kind == TextEntry ? m_text : kind == ZwSumEntry ? m_zwSumme : m_position;
  entry.SetPosNbr(zaehler);
  if (kind & (SumPosTabEntry | SumZubehoerEntry)) entry.SetDirty(IPosTabEntry::CauseNotiz);  // their texts name numbers
  return GetNewPosNbr(zaehler);
}

bool Y_PosTabNummerierer::GetNewPosNbr(Y_PosNummer& zaehler) {
  // Outside InkrErsteEbene the number counts on at its own level, so 4.1 is followed by 4.2.
  return zaehler.Inkrement(m_mode == InkrErsteEbene ? 1 : zaehler.GetLevel(), GetError());
}
