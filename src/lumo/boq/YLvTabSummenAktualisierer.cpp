/*
 * Computes the net sums of the categories and the sums on which markup items are based, by
 * recursion over row indices. A category adds up its own rows and the finished sums of its
 * subcategories; a markup is computed when first met, which may first require other categories and
 * markups. Finished rows of both kinds are noted in m_fertige, and the markups still being
 * computed in m_kette. Both hold indices, so no row may move during a run.
 */
#include "lumo/boq/YLvTabSummenAktualisierer.h"

#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YMainItemEntry.h"
#include "lumo/boq/YMarkupItemEntry.h"
#include "platform/core/YContains.h"

bool Y_LvTabSummenAktualisierer::DoWork(Y_LvTab* table) {
  m_table = table;
  m_kette.clear();
  m_fertige.clear();
  if (!table || !m_vorspann.Begin(*table, m_error)) return false;
  // Rows ahead of the first category are gathered in m_vorspann, with which that category then
  // starts. With categories at 2 (to 5) and 6, rows 0 and 1 go there and the second loop visits 2
  // and 6. Without a category it visits none.
  for (m_ersteCategory = 0; m_ersteCategory < table->Anzahl() && !GetCategory(m_ersteCategory);) ++m_ersteCategory;
  for (int i = 0; i < m_ersteCategory; ++i) Add(m_vorspann, i);
  for (int i = m_ersteCategory; i < table->Anzahl(); i = GetEnde(i) + 1)
    if (!Summiere(i)) return false;
  return true;
}

Y_CategoryEntry* Y_LvTabSummenAktualisierer::GetCategory(int index) const {
  return m_table->pElement(index)->GetCategoryEntry();
}

int Y_LvTabSummenAktualisierer::GetEnde(int category) const {
  int ende = category;
  m_table->GetGroupedEndIdx(Y_ListPos(category), ende);
  return ende;
}

bool Y_LvTabSummenAktualisierer::Summiere(int index) {
  if (m_fertige.contains(index)) return true;
  Y_LvSummen summen = m_vorspann;
  if (index != m_ersteCategory) summen.TakeOut();  // only its currencies stay
  for (int i = index + 1, ende = GetEnde(index); i <= ende; ++i) {
    if (!GetCategory(i)) {
      Add(summen, i);
      continue;
    }
    if (!Summiere(i) || !summen.AddCategory(*GetCategory(i), m_error)) return false;
    // The subcategory's sums already contain its rows: if it spans 4 to 6, the loop goes on at 7.
    i = GetEnde(i);
  }
  GetCategory(index)->SetPositionsNettoSummen(summen.GetEigeneGpSummen(), summen.Get(Y_LumoAnsicht::Mandant()));
  return m_fertige.insert(index).second;
}

void Y_LvTabSummenAktualisierer::Add(Y_LvSummen& summen, int index) {
  ILvTabEntry& entry = *m_table->pElement(index);
  // Renewed first, since the row is about to enter the sums.
  if (entry.GetMarkupItemEntry()) Aktualisiere(index);
  if (Y_MainItemEntry* const kopf = entry.GetMainItemEntry()) kopf->GibTeilenFreieMenge();
  summen.AddPosition(entry);
}

bool Y_LvTabSummenAktualisierer::HoldsKette(int category) const {
  const int anfang = GetAnfang(category), ende = GetEnde(category);
  return std::ranges::any_of(m_kette, [&](int markup) { return anfang <= markup && markup <= ende; });
}

void Y_LvTabSummenAktualisierer::AddCategory(std::set<int>& basis, int category) {
  // A category is taken whole only if no markup in progress lies in it. This also keeps a category
  // from being summed again while its own summation is running. Otherwise its rows count singly:
  // for a markup at 7 on a category from 4 to 9, rows 5 to 9 are looked at, and Aktualisiere later
  // drops 7 itself.
  if (!HoldsKette(category) && Summiere(category)) {
    basis.insert(category);
    return;
  }
  for (int i = GetAnfang(category), ende = GetEnde(category); i <= ende; ++i) {
    const ILvTabEntry& entry = *m_table->pElement(i);
    // Without this the category would call itself without end.
    if (i == category) continue;
    if (entry.IsCategoryEntry()) {
      AddCategory(basis, i);
      i = GetEnde(i);
    } else if (entry.SupportsPreise() && !entry.IsSubItemEntry()) {
      basis.insert(i);
    }
  }
}

std::set<int> Y_LvTabSummenAktualisierer::GetBasis(int markup) {
  Y_LvTabEntryListe genannte;
  m_table->pElement(markup)->GetMarkupItemEntry()->GetRefPosListe(genannte);
  // A set, so that a row named twice counts once.
  std::set<int> basis;
  for (const ILvTabEntry* const entry : genannte) {
    Y_ListPos pos;
    m_table->pFindKey(entry->GetKid(), pos);
    if (entry->IsCategoryEntry()) AddCategory(basis, pos.GetIndex());
    else basis.insert(pos.GetIndex());
  }
  return basis;
}

bool Y_LvTabSummenAktualisierer::Aktualisiere(int markup) {
  constexpr int laengste = 100;  // chain of markups on markups: each is a call within the one before
  if (m_fertige.contains(markup)) return true;
  // A markup that leads back to itself, or a chain beyond 100, ends here; the markup that asked
  // leaves this one out of its sum.
  if (YContains(m_kette, markup) || std::ssize(m_kette) == laengste) return false;
  // Must precede GetBasis, which relies on the chain to recognise categories around this markup.
  m_kette.push_back(markup);
  Y_JeAnsicht<Y_Currency> summe;
  for (const int index : GetBasis(markup)) {
    const ILvTabEntry& entry = *m_table->pElement(index);
    if (entry.IsPreisDarstNEP() || (entry.GetMarkupItemEntry() && !Aktualisiere(index))) continue;
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) summe[ansicht] += entry.GetGesamtPreis(ansicht);
  }
  m_kette.pop_back();
  m_table->pElement(markup)->GetMarkupItemEntry()->SetRefPosNettoSummen(summe.Gp, summe.Mandant);
  return m_fertige.insert(markup).second;
}
