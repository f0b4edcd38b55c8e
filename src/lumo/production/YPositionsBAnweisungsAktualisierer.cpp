/*
 * Refills the instructions of each entry that the walk of the base class hands to Edit. A first
 * matching row is searched, and the rows of the entry named in it become the new instructions.
 * Because used rows leave the table, the order of the walk decides which entry gets which rows
 * when article numbers repeat.
 */
#include "lumo/production/YPositionsBAnweisungsAktualisierer.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YStueckzahl.h"

void Y_PositionsBAnweisungsAktualisierer::Edit(const IPosTabEntry& entry, Y_ArtikelBAnweisungListe& anweisungen,
                                               Y_ViewContainerSequenz& rows) {
  // Comes first, so an entry without a matching row ends up with no instructions.
  anweisungen.RemoveAll();
  GetMatchingBAnweisungen(rows, entry, anweisungen);
}

const Y_ViewContainer* Y_PositionsBAnweisungsAktualisierer::FindMatchingViewContainer(
    const Y_ViewContainerSequenz& rows, const IPosTabEntry& entry, Y_ListPos& pos) const {
  if (!(m_mode & NachArtikelNr)) return rows.pFind(entry.GetKid(), SpalteEntry, pos);
  const auto find = [&](const auto& gehoertDazu) {
    return rows.Y_PtrArray::pFind(
        [&](const Y_ViewContainer& row) {
          return row.ValueAt<Y_LStringW>(SpalteArtikelNr) == entry.GetArtikelNr() &&
                 gehoertDazu(row.ValueAt<Y_ID>(SpalteEntry));
        },
        true, pos);
  };
  // An entry that both constructions have keeps its own, and leaves those of the others to them.
  const IPositionEntry* const position = YPositionVon(entry);
  const Y_ViewContainer* const eigene = find([&](const Y_ID& kid) { return kid == entry.GetKid(); });
  // Falls back to the first row with this article number whose entry is not part of this position;
  // without a position the first row with the number will do.
  return eigene ? eigene : find([&](const Y_ID& kid) { return !position || !position->ElementKid(kid); });
}

void Y_PositionsBAnweisungsAktualisierer::GetMatchingBAnweisungen(Y_ViewContainerSequenz& rows,
                                                                  const IPosTabEntry& entry,
                                                                  Y_ArtikelBAnweisungListe& anweisungen) const {
  Y_ListPos pos;
  const Y_ViewContainer* erste = FindMatchingViewContainer(rows, entry, pos);
  if (!erste) return;
  const Y_LStringW artikelNr = entry.GetArtikelNr();
  // Takes the id from the row, which can be that of a foreign entry. If two entries share an
  // article number, the first uses up one foreign entry's rows and the second finds the next
  // one's.
  GetBAnweisungen(rows, erste->ValueAt<Y_ID>(SpalteEntry), anweisungen, m_mode & NachArtikelNr ? &artikelNr : nullptr);
}
