/*
 * Walks a construction and its children and hands each entry that can carry processing
 * instructions to Edit, which a derived class supplies. Walk lends the table of rows for one run,
 * and VisitEntry finds the list that belongs to the kind of entry and passes both on.
 * GetBAnweisungen and AusRow serve an Edit that turns rows back into instructions.
 */
#include "lumo/production/YBAnweisungsVisitor.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "platform/core/YKidFactory.h"

const Y_ArtikelBAnweisungListe* YFindBAnweisungen(const IPosTabEntry& entry) {
  if (const auto* konstruktion = dynamic_cast<const Y_KonstruktionsEntry*>(&entry))
    return &konstruktion->GetBearbeitungsListe();
  if (const auto* zubehoer = dynamic_cast<const Y_ZubehoerEntry*>(&entry)) return &zubehoer->GetBearbeitungsListe();
  if (const auto* teil = dynamic_cast<const Y_StueckListEntry*>(&entry)) return &teil->GetBearbeitungsListe();
  return nullptr;
}

bool Y_BAnweisungsVisitor::Walk(Y_KonstruktionsEntry* konstruktion, Y_ViewContainerSequenz& rows) {
  m_rows = &rows;
  const bool ok = VisitKonstruktionsEntry(konstruktion);
  // The rows belong to the caller. Without them VisitEntry refuses to work.
  m_rows = nullptr;
  return ok;
}

bool Y_BAnweisungsVisitor::VisitEntry(IPosTabEntry& entry, Kinds) {
  if (!m_rows) return false;
  auto* const anweisungen = const_cast<Y_ArtikelBAnweisungListe*>(YFindBAnweisungen(entry));  // of this very entry
  // A kind without a list counts as success, but its children are not visited.
  if (!anweisungen) return true;
  Edit(entry, *anweisungen, *m_rows);
  return VisitChildren(entry, GetError());
}

Y_ArtikelBAnweisung Y_BAnweisungsVisitor::AusRow(const Y_ViewContainer& row, int keySpalte) {
  Y_ArtikelBAnweisung anweisung;
  anweisung.SetId(Y_KidFactory::GetNewKid());
  // Columns count from keySpalte: with the default 2, the key is in column 2 and the measures are
  // in column 6.
  anweisung.SetKey(row.ValueAt<Y_LStringW>(keySpalte));
  anweisung.SetBezeichnung(row.ValueAt<Y_LStringW>(keySpalte + 1));
  anweisung.SetFeld(row.ValueAt<Y_LStringW>(keySpalte + 2));
  anweisung.SetSeite(row.ValueAt<Y_LStringW>(keySpalte + 3));
  anweisung.SetMasse(row.ValueAt<Y_LStringW>(keySpalte + 4));
  return anweisung;
}

void Y_BAnweisungsVisitor::GetBAnweisungen(Y_ViewContainerSequenz& rows, const Y_ID& entry,
                                           Y_ArtikelBAnweisungListe& anweisungen, const Y_LStringW* artikelNr) {
  // The head does not count on: after a removal the next row has the same index, so only a skipped
  // row advances it.
  for (int index = 0; const Y_ViewContainer* row = rows.pElement(index);) {
    if (row->ValueAt<Y_ID>(SpalteEntry) != entry ||
        (artikelNr && row->ValueAt<Y_LStringW>(SpalteArtikelNr) != *artikelNr)) {
      ++index;
      continue;
    }
    // A row of just id and number has a count of 2 and adds nothing, yet it is removed as well.
    if (row->GetCount() > SpalteKey) anweisungen.AddTail(AusRow(*row));
    rows.RemoveAt(Y_ListPos(index));
  }
}
