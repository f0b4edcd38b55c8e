#pragma once
#include <set>

#include "lumo/boq/YLvSummen.h"

// Hands every category the net sums of what it covers, and every markup item the sum that it refers to. Entries before
// the first category count into that one. False: see GetError. Inside, entries go by their index in the table.
class Y_LvTabSummenAktualisierer {
 public:
  bool DoWork(Y_LvTab* table);
  Y_Error& GetError() { return m_error; }

 private:
  Y_CategoryEntry* GetCategory(int index) const;
  int GetAnfang(int category) const { return category == m_ersteCategory ? 0 : category; }
  int GetEnde(int category) const;  // the last entry that it covers
  bool Summiere(int category);      // once
  void Add(Y_LvSummen& summen, int entry);

  // After those that it is charged on, wherever they stand. Never on itself, by a detour neither: it would grow with
  // every update. False: one of the chain asks for its beginning.
  bool Aktualisiere(int markup);
  // A category counts as a whole, less its discount. One that holds the markup has no sum yet: what it covers counts.
  std::set<int> GetBasis(int markup);
  void AddCategory(std::set<int>& basis, int category);
  bool HoldsKette(int category) const;

  Y_LvTab* m_table = nullptr;
  Y_Error m_error;
  Y_LvSummen m_vorspann;  // of the entries before the first category
  int m_ersteCategory = 0;
  std::vector<int> m_kette;  // markups that wait for each other, the latest at the end
  std::set<int> m_fertige;   // categories and markups
};
