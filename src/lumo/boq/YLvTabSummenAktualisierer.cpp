#include "lumo/boq/YLvTabSummenAktualisierer.h"

#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YMarkupItemEntry.h"

bool Y_LvTabSummenAktualisierer::DoWork(Y_LvTab* table) {
  Y_LvSummen vorspann;
  m_offene.clear();
  m_fertige.clear();
  if (!table || !vorspann.Beginne(*table, m_error)) return false;
  for (ILvTabEntry* const entry : *table) {
    if (Y_CategoryEntry* const category = entry->GetCategoryEntry()) {
      if (!SchliesseAb(category->GetGliederungsLevel())) return false;
      m_offene.push_back({category, vorspann.Entnehme()});
      continue;
    }
    if (Y_MarkupItemEntry* const markup = entry->GetMarkupItemEntry()) Aktualisiere(*markup);
    (m_offene.empty() ? vorspann : m_offene.back().summen).AddPosition(*entry);
  }
  return SchliesseAb(0);
}

bool Y_LvTabSummenAktualisierer::SchliesseAb(int level) {
  while (!m_offene.empty() && m_offene.back().category->GetGliederungsLevel() >= level) {
    const Abschnitt fertig = std::move(m_offene.back());
    m_offene.pop_back();
    fertig.category->SetPositionsNettoSummen(fertig.summen.GetEigeneGpSummen(),
                                             fertig.summen.Get(Y_LumoAnsicht::Mandant()));
    if (!m_offene.empty() && !m_offene.back().summen.AddCategory(*fertig.category, m_error)) return false;
  }
  return true;
}

bool Y_LvTabSummenAktualisierer::Aktualisiere(Y_MarkupItemEntry& markup) {
  constexpr int laengste = 100;  // chain of markups on markups
  if (m_fertige.contains(&markup)) return true;
  if (std::ranges::count(m_kette, &markup) > 0 || std::ssize(m_kette) == laengste) return false;
  Y_LvTabEntryListe positionen;
  if (!markup.GetRefPosListe(positionen)) return false;
  m_kette.push_back(&markup);
  Y_JeAnsicht<Y_Currency> summe;
  for (ILvTabEntry* const position : positionen) {
    if (position->IsPreisDarstNEP() || position->IsCategoryEntry()) continue;
    if (Y_MarkupItemEntry* const anderer = position->GetMarkupItemEntry(); anderer && !Aktualisiere(*anderer)) continue;
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) summe[ansicht] += position->GetGesamtPreis(ansicht);
  }
  m_kette.pop_back();
  markup.SetRefPosNettoSummen(summe.Gp, summe.Mandant);
  return m_fertige.insert(&markup).second;
}
