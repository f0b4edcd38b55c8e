#include "lumo/boq/YGebotsPreis.h"

#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YMainItemEntry.h"
#include "platform/trade/YPreis.h"

namespace {
// What the discounts of the sections that are open at a place of the table leave of an amount
class OffeneAbschnitte {
 public:
  void Add(const Y_CategoryEntry& category, Y_LumoAnsicht ansicht) {
    m_anteile.erase(m_anteile.lower_bound(category.GetGliederungsLevel()), m_anteile.end());
    const Y_Currency summe = category.GetGrundPreis(ansicht);
    m_anteile[category.GetGliederungsLevel()] =
        summe.IsZero() ? 1 : category.GetGesamtPreis(ansicht).ToDouble() / summe.ToDouble();
  }
  double GetAnteil() const {
    double anteil = 1;
    for (const auto& [level, davon] : m_anteile) anteil *= davon;
    return anteil;
  }

 private:
  std::map<int, double> m_anteile;  // by their level
};

Y_Currency GetPreisImAbschnitt(const ILvTabEntry& gefragter, Y_LumoAnsicht ansicht) {
  const Y_LvTab& table = *gefragter.GetLvTab();
  OffeneAbschnitte offene;
  double bisher = 0;  // rounded by what all up to an entry cost, their shares add up
  const auto runde = [&] { return Y_Preis(bisher, table.GetWaehrung(ansicht)).GetValue(); };
  for (const ILvTabEntry* const entry : table) {
    if (const Y_CategoryEntry* const category = entry->GetCategoryEntry()) offene.Add(*category, ansicht);
    if (entry->IsCategoryEntry() || !entry->SupportsPreise() || entry->IsSubItemEntry() || entry->IsPreisDarstNEP())
      continue;
    const Y_Currency vorher = runde();
    bisher += entry->GetGesamtPreis(ansicht).ToDouble() * offene.GetAnteil();
    if (entry == &gefragter) return runde() - vorher;
  }
  return gefragter.GetGesamtPreis(ansicht);
}
}  // namespace

Y_Currency YGetGebotsPreis(const ILvTabEntry& entry, Y_LumoAnsicht ansicht) {
  if (!entry.GetLvTab()) return entry.GetGesamtPreis(ansicht);
  if (entry.IsSubItemEntry())
    for (const ILvTabEntry* const item : *entry.GetLvTab())
      if (item->IsMainItemEntry())
        if (const auto anteil =
                item->GetMainItemEntry()->GetAnteilVon(entry, GetPreisImAbschnitt(*item, ansicht), ansicht))
          return *anteil;
  return GetPreisImAbschnitt(entry, ansicht);
}
