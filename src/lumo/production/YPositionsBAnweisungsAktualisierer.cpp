#include "lumo/production/YPositionsBAnweisungsAktualisierer.h"

#include "lumo/postab/IPosTabEntry.h"

void Y_PositionsBAnweisungsAktualisierer::Edit(const IPosTabEntry& entry, Y_ArtikelBAnweisungListe& anweisungen,
                                               Y_ViewContainerSequenz& rows) {
  anweisungen.RemoveAll();
  GetMatchingBAnweisungen(rows, entry, anweisungen);
}

const Y_ViewContainer* Y_PositionsBAnweisungsAktualisierer::FindMatchingViewContainer(
    const Y_ViewContainerSequenz& rows, const IPosTabEntry& entry, Y_ListPos& pos) const {
  return m_mode & NachArtikelNr ? rows.pFind(entry.GetArtikelNr(), SpalteArtikelNr, pos)
                                : rows.pFind(entry.GetKid(), SpalteEntry, pos);
}

void Y_PositionsBAnweisungsAktualisierer::GetMatchingBAnweisungen(Y_ViewContainerSequenz& rows,
                                                                  const IPosTabEntry& entry,
                                                                  Y_ArtikelBAnweisungListe& anweisungen) const {
  Y_ListPos pos;
  const Y_ViewContainer* erste = FindMatchingViewContainer(rows, entry, pos);
  if (!erste) return;
  const Y_LStringW artikelNr = entry.GetArtikelNr();
  GetBAnweisungen(rows, erste->ValueAt<Y_ID>(SpalteEntry), anweisungen, m_mode & NachArtikelNr ? &artikelNr : nullptr);
}
