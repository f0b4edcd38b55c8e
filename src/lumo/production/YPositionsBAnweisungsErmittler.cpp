/*
 * Turns the instructions of each entry in a construction into table rows, one row per instruction.
 * The list variant of DoWork first builds such a table and then reads instructions back from it,
 * so the writing in AddBAnweisung and the reading there depend on the same column order. The view
 * mode puts two more cells in front, which shifts the columns behind them.
 */
#include "lumo/production/YPositionsBAnweisungsErmittler.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "platform/core/YKidFactory.h"

bool Y_PositionsBAnweisungsErmittler::DoWork(Y_KonstruktionsEntry* konstruktion, Y_ViewContainerSequenz& rows) {
  // Numbers start at 1 in each run and go on across entries: two entries with 2 and 3 instructions
  // get 1 to 5.
  m_nummer = 1;
  return Walk(konstruktion, rows);
}

bool Y_PositionsBAnweisungsErmittler::DoWork(Y_KonstruktionsEntry* konstruktion,
                                             Y_ArtikelBAnweisungListe& anweisungen) {
  Y_ViewContainerSequenz rows;
  // The rows go to a local table, so the caller's list is not cleared when the walk fails.
  if (!DoWork(konstruktion, rows)) return false;
  anweisungen.RemoveAll();
  const int keySpalte = SpalteKey + (m_mode & FuerAnsicht ? 2 : 0);  // behind the number and the id
  // Rows that end before the key column stand for entries without instructions and are passed
  // over.
  for (const Y_ViewContainer* row : rows)
    if (row->GetCount() > keySpalte) anweisungen.AddTail(AusRow(*row, keySpalte));
  return true;
}

void Y_PositionsBAnweisungsErmittler::Edit(const IPosTabEntry& entry, Y_ArtikelBAnweisungListe& anweisungen,
                                           Y_ViewContainerSequenz& rows) {
  if (m_mode & MitLeeren && anweisungen.IsEmpty()) {
    Y_ViewContainer& leer = *rows.AddTail(Y_ViewContainer(entry.GetArtikelNr()));
    leer.Add(entry.GetKid());
    leer.Add(entry.GetArtikelNr());
  }
  for (const Y_ArtikelBAnweisung& anweisung : anweisungen)
    AddBAnweisung(&rows, m_nummer++, entry.GetKid(), entry.GetArtikelNr(), &anweisung);
}

bool Y_PositionsBAnweisungsErmittler::AddBAnweisung(Y_ViewContainerSequenz* rows, int nummer, const Y_ID& entry,
                                                    const Y_LStringW& artikelNr,
                                                    const Y_ArtikelBAnweisung* anweisung) const {
  if (!rows || !anweisung) return false;
  Y_ViewContainer& row = *rows->AddTail(Y_ViewContainer(artikelNr));
  // These two cells go in together, as the list variant of DoWork moves its key column by exactly
  // two in this mode.
  if (m_mode & FuerAnsicht) {
    row.Add(nummer);
    row.Add(anweisung->GetId());
  }
  row.Add(entry);
  for (const Y_LStringW& text : {artikelNr, anweisung->GetKey(), anweisung->GetBezeichnung(), anweisung->GetFeld(),
                                 anweisung->GetSeite(), anweisung->GetMasse()})
    row.Add(text);
  return true;
}

// Fills in the nine cells of a view row: number, id, entry and six texts. They are appended, so
// the row should come in empty; without a construction it stays untouched.
bool Y_PositionsBAnweisungsErmittler::GetEmptyBearbeitungsDatenForView(const Y_KonstruktionsEntry* konstruktion,
                                                                       Y_ViewContainer& row) {
  if (!konstruktion) return false;
  row.Add(-1);  // no number yet
  row.Add(Y_KidFactory::GetNewKid());
  row.Add(konstruktion->GetKid());
  for (int text = 0; text < 6; ++text) row.Add(Y_LStringW());  // as many as AddBAnweisung adds
  return true;
}
