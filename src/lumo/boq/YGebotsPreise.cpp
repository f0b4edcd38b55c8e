#include "lumo/boq/YGebotsPreise.h"

#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YMainItemEntry.h"
#include "platform/trade/YPreis.h"

namespace {
double GetAnteilOhneProzente(const ILvTabEntry& entry, Y_LumoAnsicht ansicht) {
  return entry.GetArtikelPreis().GetRabattBasis().IsArtikelRabatt() ? 1 - entry.GetRabattProzent(ansicht) / 100 : 1;
}
Y_Currency GetPreisFuerEines(const ILvTabEntry& entry, double anteil, Y_LumoAnsicht ansicht) {
  return Y_Currency::FromDouble(entry.GetEinzelPreis(ansicht).ToDouble() * GetAnteilOhneProzente(entry, ansicht) *
                                anteil);  // not in cents: thousands of them may follow
}

// What the discounts of the sections that are open at a place of the table leave of an amount
class OffeneAbschnitte {
 public:
  void Add(const Y_CategoryEntry& category, Y_LumoAnsicht ansicht) {
    m_anteile.erase(m_anteile.lower_bound(category.GetGliederungsLevel()), m_anteile.end());
    const double summe = category.GetGrundPreis(ansicht).ToDouble(),
                 gesamt = category.GetGesamtPreis(ansicht).ToDouble();
    const double darueber = GetAnteil(true);
    m_anteile[category.GetGliederungsLevel()] = {.gezaehlt = summe == 0 ? 1 : gesamt / summe,
                                                 .angeboten = GetAnteilOhneProzente(category, ansicht),
                                                 .ohnePreise = summe == 0 ? gesamt * darueber : 0};
  }
  double GetAnteil(bool zaehlt) const {
    double anteil = 1;
    for (const auto& [level, davon] : m_anteile) anteil *= zaehlt ? davon.gezaehlt : davon.angeboten;
    return anteil;
  }
  double TakePauschale() {  // for a section whose positions have no prices: its first one has all of it
    double summe = 0;
    for (auto& [level, davon] : m_anteile) summe += std::exchange(davon.ohnePreise, 0);
    return summe;
  }

 private:
  struct Anteil {
    double gezaehlt, angeboten;  // of what counts, and of what does not, which has only the percentages
    double ohnePreise;
  };
  std::map<int, Anteil> m_anteile;  // by their level
};
}  // namespace

std::unordered_map<Y_ID, Y_Currency> YGetGebotsPreise(const Y_LvTab& table, Y_LumoAnsicht ansicht) {
  std::unordered_map<Y_ID, Y_Currency> preise;
  OffeneAbschnitte offene;
  const ILvTabEntry* const ersterAbschnitt = table.pFind(&ILvTabEntry::IsCategoryEntry, true);
  if (ersterAbschnitt) offene.Add(*ersterAbschnitt->GetCategoryEntry(), ansicht);  // what stands before it counts there
  double bisher = 0;  // rounded by what all up to an entry cost, their shares add up
  const auto runde = [&](double betrag) { return Y_Preis(betrag, table.GetWaehrung(ansicht)).GetValue(); };
  for (const ILvTabEntry* const entry : table) {
    Y_Currency& preis = preise[entry->GetKid()] = entry->GetGesamtPreis(ansicht);
    if (entry->IsCategoryEntry() && entry != ersterAbschnitt) offene.Add(*entry->GetCategoryEntry(), ansicht);
    if (!entry->SupportsPreise() || entry->IsSubItemEntry()) continue;
    const bool ohneMenge = preis.IsZero() && entry->GetMenge().GetValue() == 0;
    if (ohneMenge) {
      preis = GetPreisFuerEines(*entry, offene.GetAnteil(false), ansicht);
      continue;
    }
    const bool zaehlt = !entry->IsPreisDarstNEP();
    const double betrag = preis.ToDouble() * offene.GetAnteil(zaehlt) + (zaehlt ? offene.TakePauschale() : 0);
    const double vorher = zaehlt ? std::exchange(bisher, bisher + betrag) : 0;
    preis = runde(vorher + betrag) - runde(vorher);
  }
  for (const ILvTabEntry* const entry : table)
    if (const Y_MainItemEntry* const item = entry->GetMainItemEntry())
      for (const Y_ID& kid : item->GetSubItemIds())
        if (const ILvTabEntry* const teil = table.pFindKey(kid))
          preise[kid] = item->GetAnteilVon(*teil, preise[item->GetKid()], ansicht);
  return preise;
}
