#include "lumo/settlement/YPositionsPreisVerrechner.h"

#include "lumo/prices/YPreisAufbau.h"

bool Y_PositionsPreisVerrechner::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (KeepsPreis(entry, kind)) return true;
  return Scale(entry) && (!(kind & AnyZubehoer) || VisitChildren(entry, m_error));
}

bool Y_PositionsPreisVerrechner::KeepsPreis(const IPosTabEntry& entry, Kinds kind) const {
  if (!(kind & (AnyZubehoer | AnyStueckListe | ZuschlagFaktorEntry | AnbauEntry))) return true;
  if (entry.IsUnterdrueckt() || entry.IsVerborgen() || (m_ohneAusgewiesene && entry.IsAusgewiesen())) return true;
  if (kind == ZuschlagFaktorEntry) return entry.IsAlternativ() || entry.IsBedarf();
  return kind != FreeZubehoerEntry && entry.IsSummiertesZubehoer();  // a free one never has its price elsewhere
}

// An entry that cannot take a price, as one without quantity, is no failure: the entry above it takes what remains.
bool Y_PositionsPreisVerrechner::Scale(IPosTabEntry& entry) {
  const auto bearbeiter = entry.CreatePreisBearbeiter(m_ansicht, Y_PosTabEntryPreis::Default());
  auto* const preis = dynamic_cast<Y_SubEntryPreis*>(bearbeiter.get());
  if (!preis) return YFail(m_error, L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", {entry.GetKurzBez()});
  preis->SetAnteilig();
  bool changed = false;
  preis->ChangeArtikelStueckPreisTo(preis->GetArtikelStueckPreis().ToDouble() * m_faktor, changed);
  return true;
}
