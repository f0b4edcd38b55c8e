/*
 * Works out what one entry costs within the bid. A part of a split item is led back to that item,
 * whose price is found first and then shared out. For the others the table is walked from the top,
 * with the discounts of the open sections applied and a running sum kept, up to the entry asked
 * for.
 */
#include "lumo/boq/YGebotsPreis.h"

#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YMainItemEntry.h"
#include "platform/core/YContains.h"
#include "platform/trade/YPreis.h"

namespace {
// What the discounts of the sections that are open at a place of the table leave of an amount
class OffeneAbschnitte {
 public:
  void Add(const Y_CategoryEntry& category, Y_LumoAnsicht ansicht) {
    // A heading closes those of its own level and deeper: one of level 2 ends levels 2 and 3,
    // while level 1 stays open.
    m_anteile.erase(m_anteile.lower_bound(category.GetGliederungsLevel()), m_anteile.end());
    const Y_Currency summe = category.GetGrundPreis(ansicht);
    // A section of 1000 that costs 900 leaves 0.9; an empty sum leaves 1, as nothing can be
    // divided by it.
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
  if (gefragter.IsPreisDarstNEP()) return gefragter.GetGesamtPreis(ansicht);
  OffeneAbschnitte offene;
  const ILvTabEntry* const ersterAbschnitt = table.pFind(&ILvTabEntry::IsCategoryEntry, true);
  if (ersterAbschnitt) offene.Add(*ersterAbschnitt->GetCategoryEntry(), ansicht);  // what stands before it counts there
  double bisher = 0;  // rounded by what all up to an entry cost, their shares add up
  const auto runde = [&] { return Y_Preis(bisher, table.GetWaehrung(ansicht)).GetValue(); };
  for (const ILvTabEntry* const entry : table) {
    // The first section comes by a second time here; it replaces its own share, so its discount is
    // not taken twice.
    if (const Y_CategoryEntry* const category = entry->GetCategoryEntry()) offene.Add(*category, ansicht);
    if (entry->IsCategoryEntry() || !entry->SupportsPreise() || entry->IsSubItemEntry() || entry->IsPreisDarstNEP())
      continue;
    const double preis = entry->GetGesamtPreis(ansicht).ToDouble() * offene.GetAnteil();
    if (entry == &gefragter) {
      // The price is the difference of two rounded sums. Three entries of 0.333 each cost 0.33,
      // 0.34 and 0.33, together 1.00.
      const Y_Currency vorher = runde();
      bisher += preis;
      return runde() - vorher;
    }
    bisher += preis;
  }
  // Reached by entries that the loop passes over, such as headings.
  return gefragter.GetGesamtPreis(ansicht);
}
}  // namespace

Y_Currency YGetGebotsPreis(const ILvTabEntry& entry, Y_LumoAnsicht ansicht) {
  if (!entry.GetLvTab()) return entry.GetGesamtPreis(ansicht);
  for (const ILvTabEntry* const kopf : *entry.GetLvTab()) {
    const Y_MainItemEntry* const item = entry.IsSubItemEntry() ? kopf->GetMainItemEntry() : nullptr;
    if (item && YContains(item->GetSubItemIds(), entry.GetKid()))
      return item->GetAnteilVon(entry, GetPreisImAbschnitt(*item, ansicht), ansicht);
  }
  // Also for a part that no split item lists; it keeps its own total.
  return GetPreisImAbschnitt(entry, ansicht);
}
