/*
 * Walks a position table and adds the price, profit and contribution margin of each counted entry,
 * times its quantity, to three running totals.
 */
#include "lumo/totals/YZielwertRechnerSummenAktualisierer.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YPosTabEntryPreis.h"

bool Y_ZielwertRechnerSummenAktualisierer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // Left before VisitChildren, so the children of such an entry are not counted either.
  if (kind & (WithoutGoods | AnyImported)) return true;
  if (!entry.IsSummiertesZubehoer() && YZaehlt(entry) && !AddUp(entry)) return false;
  // Children are visited even if the parent itself was not added.
  return !(kind & Parents) || VisitChildren(entry, m_error);
}

bool Y_ZielwertRechnerSummenAktualisierer::AddUp(IPosTabEntry& entry) {
  const auto preis = entry.CreatePreisBearbeiter(m_ansicht, Y_PosTabEntryPreis::ExtLevel());
  if (!preis) return YFail(m_error, L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", entry);
  const int stueck = YStueckImBeleg(&entry);
  m_preis += entry.GetEigenAnteilEinzelPreis(m_ansicht) * stueck;
  m_gewinn += preis->GetEpGewinnAnteilArtikel() * stueck;
  m_deckungsbeitrag += preis->GetEpDeckungsBeitragAnteilArtikel() * stueck;
  return true;
}
