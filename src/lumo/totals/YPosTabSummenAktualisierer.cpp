/*
 * Adds up the prices of the positions in one walk, by kind and for both views. DoWork clears the
 * sums before the walk; VisitEntry then either adds an entry or hands what has been reached to a
 * subtotal, so the order of the table decides the result.
 */
#include "lumo/totals/YPosTabSummenAktualisierer.h"

#include "lumo/entries/YZwSumEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "platform/core/YErrorHandler.h"

bool Y_PosTabSummenAktualisierer::DoWork() {
  if (m_posTab && !m_posTab->pFind(&IPosTabEntry::IsZwSumEntry, true)) return true;  // nobody asks for the prices
  const Y_ErrorHandlerCookie cookie(m_error);
  m_summen.clear();
  return VisitPositions(m_posTab, m_error);
}

bool Y_PosTabSummenAktualisierer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if ((kind & (TextEntry | UmbruchEntry)) || YIsUnterVariante(entry)) return true;
  const Y_ID key = YGetGezeigteArt(entry).GetAlternativBeschreibungKey();  // all kinds have one
  Y_JeAnsicht<Y_Currency>& summe = m_summen[key];
  if (kind == ZwSumEntry) {
    // Reads and empties in one step: after 10 and 20 the subtotal gets 30, and a following 5
    // starts the next one at 5.
    const auto erreicht = std::exchange(summe, {});
    static_cast<Y_ZwSumEntry&>(entry).AktualisiereArtikelPreis(erreicht.Gp, erreicht.Mandant);
    return true;
  }
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) summe[ansicht] += entry.GetAuszuweisendenGesamtPreis(ansicht);
  return VisitChildren(entry, m_error);
}
