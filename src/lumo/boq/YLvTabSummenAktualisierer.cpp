#include "lumo/boq/YLvTabSummenAktualisierer.h"

#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YMarkupItemEntry.h"

bool Y_LvTabSummenAktualisierer::DoWork(Y_LvTab* table) {
  Y_LvSummen vorspann;
  m_offene.clear();
  m_fertige.clear();
  if (!table || !vorspann.Begin(*table, m_error)) return false;
  for (ILvTabEntry* const entry : *table) {
    if (Y_CategoryEntry* const category = entry->GetCategoryEntry()) {
      if (!Close(category->GetGliederungsLevel())) return false;
      m_offene.push_back({category, vorspann.TakeOut()});
      continue;
    }
    if (Y_MarkupItemEntry* const markup = entry->GetMarkupItemEntry()) Aktualisiere(*markup);
    (m_offene.empty() ? vorspann : m_offene.back().summen).AddPosition(*entry);
  }
  return Close(0);
}

bool Y_LvTabSummenAktualisierer::Close(int level) {
  while (!m_offene.empty() && m_offene.back().category->GetGliederungsLevel() >= level) {
    const Abschnitt fertig = std::move(m_offene.back());
    m_offene.pop_back();
    fertig.category->SetPositionsNettoSummen(fertig.summen.GetEigeneGpSummen(),
                                             fertig.summen.Get(Y_LumoAnsicht::Mandant()));
    m_fertige.insert(fertig.category);
    if (!m_offene.empty() && !m_offene.back().summen.AddCategory(*fertig.category, m_error)) return false;
  }
  return true;
}

std::unordered_set<ILvTabEntry*> Y_LvTabSummenAktualisierer::GetBasis(const Y_MarkupItemEntry& markup) const {
  Y_LvTabEntryListe genannte;
  markup.GetRefPosListe(genannte);
  std::unordered_set<ILvTabEntry*> basis;
  for (ILvTabEntry* const entry : genannte) {
    const Y_LvTab& table = *markup.GetLvTab();
    Y_ListPos pos;
    int ende = 0;
    if (!entry->IsCategoryEntry() || m_fertige.contains(entry)) basis.insert(entry);
    else if (table.pFindKey(entry->GetKid(), pos) && table.GetGroupedEndIdx(pos, ende))
      for (int i = pos.GetIndex() + 1; i <= ende; ++i)
        if (ILvTabEntry* const teil = table.pElement(i); teil->SupportsPreise() && !teil->IsSubItemEntry())
          basis.insert(teil);
  }
  return basis;
}

bool Y_LvTabSummenAktualisierer::Aktualisiere(Y_MarkupItemEntry& markup) {
  constexpr int laengste = 100;  // chain of markups on markups
  if (m_fertige.contains(&markup)) return true;
  if (std::ranges::count(m_kette, &markup) > 0 || std::ssize(m_kette) == laengste) return false;
  m_kette.push_back(&markup);
  Y_JeAnsicht<Y_Currency> summe;
  for (ILvTabEntry* const entry : GetBasis(markup)) {
    if (entry->IsPreisDarstNEP()) continue;
    if (Y_MarkupItemEntry* const anderer = entry->GetMarkupItemEntry(); anderer && !Aktualisiere(*anderer)) continue;
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) summe[ansicht] += entry->GetGesamtPreis(ansicht);
  }
  m_kette.pop_back();
  markup.SetRefPosNettoSummen(summe.Gp, summe.Mandant);
  return m_fertige.insert(&markup).second;
}
