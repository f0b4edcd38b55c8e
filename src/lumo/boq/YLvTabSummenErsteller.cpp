/*
 * Sums a table in one pass, by its outermost categories or, without any, by its entries.
 */
#include "lumo/boq/YLvTabSummenErsteller.h"

#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YLvTab.h"

bool Y_LvTabSummenErsteller::DoWork(const Y_LvTab* table) {
  if (!table || !m_summen.Begin(*table, GetError())) return false;
  const bool gegliedert = table->ContainsCategoryEntry();
  int aussen = std::numeric_limits<int>::max();  // the level of the outermost category that is open
  for (const ILvTabEntry* const entry : *table) {
    if (!gegliedert) m_summen.AddPosition(*entry);
    const Y_CategoryEntry* const category = entry->GetCategoryEntry();
    // Levels 2, 3, 1, 2 add the first and third; a deeper category already counts in the open one.
    if (!category || category->GetGliederungsLevel() > aussen) continue;
    aussen = category->GetGliederungsLevel();
    if (!m_summen.AddCategory(*category, GetError())) return false;
  }
  return true;
}
