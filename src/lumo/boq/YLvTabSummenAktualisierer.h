#pragma once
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
  bool SchliesseAb(int level);  // the open categories of that level and below it
  static void Aktualisiere(Y_MarkupItemEntry& markup);

  Y_Error m_error;
  std::vector<Abschnitt> m_offene;  // the innermost last
};
