#pragma once
#include <unordered_set>

#include "lumo/boq/YLvSummen.h"

// Hands every category the net sums of what it covers, and every markup item the sum that it refers to. Entries before
// the first category count into that one. False: see GetError.
class Y_LvTabSummenAktualisierer {
 public:
  bool DoWork(Y_LvTab* table);
  Y_Error& GetError() { return m_error; }

 private:
  struct Abschnitt {
    Y_CategoryEntry* category;
    Y_LvSummen summen;
  };
  bool Close(int level);  // the open categories of that level and below it
  // A category counts as a whole once it is added up. Before that it may hold the markup, and its entries count.
  std::unordered_set<ILvTabEntry*> GetBasis(const Y_MarkupItemEntry& markup) const;
  // After those that it is charged on, wherever they stand. Never on itself, by a detour neither: it would grow with
  // every update. False: one of the chain asks for its beginning.
  bool Aktualisiere(Y_MarkupItemEntry& markup);

  Y_Error m_error;
  std::vector<Abschnitt> m_offene;  // the innermost last
  std::vector<const Y_MarkupItemEntry*> m_kette;
  std::unordered_set<const ILvTabEntry*> m_fertige;
};
