#include "lumo/totals/YZielwertRechnerSummenAktualisierer.h"

#include "lumo/prices/YPosTabEntryPreis.h"

bool Y_ZielwertRechnerSummenAktualisierer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  constexpr Kinds mitPreis =
      AnyArtikel | FreePositionEntry | KonstruktionsEntry | KonstruktionsVarEntry | SumPosTabEntry | SumZubehoerEntry;
  if (!(kind & mitPreis)) return true;
  if (!entry.GetPosArt()) return false;
  if (entry.IsAlternativ() || entry.IsBedarf()) return true;
  const auto preis = entry.CreatePreisBearbeiter(m_ansicht, Y_PosTabEntryPreis::ExtLevel());
  if (!preis) return YFail(m_error, L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", {entry.GetKurzBez()});
  m_preis += preis->GetGesamtPreis();
  m_gewinn += preis->GetGpGewinn();
  m_deckungsbeitrag += preis->GetGpDeckungsBeitrag();
  return true;
}
