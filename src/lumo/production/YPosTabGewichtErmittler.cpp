/*
 * Lists the counted entries with their quantity and weight and sums the list on demand. DoWork
 * sets the filter and then walks the document; the entries that count arrive in Zaehle with their
 * number of pieces, and each becomes a row.
 */
#include "lumo/production/YPosTabGewichtErmittler.h"

#include "lumo/postab/IPosTabEntry.h"
#include "lumo/production/YArtikelGewicht.h"

bool Y_PosTabGewichtErmittler::DoWork(Y_PosTab* posTab, const Y_PosTabEntryListe* filter) {
  SetFilter(filter);
  return VisitPosTab(posTab);
}

bool Y_PosTabGewichtErmittler::AddGewicht(IPosTabEntry* entry, int faktor) {
  if (!entry) return false;
  m_gewichtListe.AddTail(Y_PosTabGewichtsEntry{.kid = entry->GetKid(),
                                               .artikelNr = entry->GetArtikelNr(),
                                               .bezeichnung = {},
                                               .menge = Y_Menge(faktor * entry->GetMenge().GetValue()),
                                               .einzelGewicht = entry->GetGewicht().GetValue()});
  return true;
}

Y_Menge Y_PosTabGewichtErmittler::GetGesamtGewicht() const {
  double summe = 0;
  // 3 pieces of a quantity of 2 make 6 in the row; at 1.5 for each unit it adds 9.
  for (const Y_PosTabGewichtsEntry* zeile : m_gewichtListe) summe += zeile->menge.GetValue() * zeile->einzelGewicht;
  return Y_Menge(summe, Y_ArtikelGewicht::GetGewichtsEinheit());
}
