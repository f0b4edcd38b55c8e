#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/calc/YArtikelBAnweisung.h"
#include "platform/trade/YVisitor.h"

// Those that an entry carries. Null: its kind has none.
const Y_ArtikelBAnweisungListe* YFindBAnweisungen(const IPosTabEntry& entry);

// Moves processing instructions between a table of rows and the entries that carry them: a construction, its
// accessories and their parts-list lines. A row is: entry id, article number, key, designation, field, side, measures.
// One that ends behind the number stands for an entry without instructions.
class Y_BAnweisungsVisitor : public Y_Visitor, public Y_AnyEntryVisitor {
  Y_CLASSNAME(Y_BAnweisungsVisitor)

 protected:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  enum AT_Spalte { SpalteEntry, SpalteArtikelNr, SpalteKey };
  explicit Y_BAnweisungsVisitor(int mode = 0) : Y_Visitor(nullptr, mode) {}

  bool Walk(Y_KonstruktionsEntry* konstruktion, Y_ViewContainerSequenz& rows);
  // What a worker does with one entry and its list
  virtual void Edit(const IPosTabEntry& entry, Y_ArtikelBAnweisungListe& anweisungen, Y_ViewContainerSequenz& rows) = 0;

  static Y_ArtikelBAnweisung AusRow(const Y_ViewContainer& row, int keySpalte = SpalteKey);  // with a new id
  // Moves the rows of an entry out of the table and behind the list; with a number only those that have it.
  static void GetBAnweisungen(Y_ViewContainerSequenz& rows, const Y_ID& entry, Y_ArtikelBAnweisungListe& anweisungen,
                              const Y_LStringW* artikelNr = nullptr);

 private:
  Y_ViewContainerSequenz* m_rows = nullptr;  // during a run
};
