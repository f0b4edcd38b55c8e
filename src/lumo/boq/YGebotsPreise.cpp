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

// It counts in the bid, whether or not anybody has said how many.
bool Zaehlt(const ILvTabEntry& entry) {
  return entry.SupportsPreise() && !entry.IsSubItemEntry() && !entry.IsPreisDarstNEP();
}

// What the discounts of the sections that are open at a place of the table leave of an amount
class OffeneAbschnitte {
 public:
  OffeneAbschnitte(const Y_LvTab& table, Y_LumoAnsicht ansicht) : m_table(table), m_ansicht(ansicht) {}

  void Add(int index, int anfang) {  // its positions begin there
    const Y_CategoryEntry& category = *m_table.pElement(index)->GetCategoryEntry();
    m_anteile.erase(m_anteile.lower_bound(category.GetGliederungsLevel()), m_anteile.end());
    const double summe = category.GetGrundPreis(m_ansicht).ToDouble(),
                 gesamt = category.GetGesamtPreis(m_ansicht).ToDouble();
    if (summe == 0 && gesamt > 0) m_pauschalen[FindTraeger(index, anfang)] += gesamt * GetAnteil(true);
    m_anteile[category.GetGliederungsLevel()] = {.gezaehlt = summe == 0 ? 1 : gesamt / summe,
                                                 .angeboten = GetAnteilOhneProzente(category, m_ansicht)};
  }
  double GetAnteil(bool zaehlt) const {
    double anteil = 1;
    for (const auto& [level, davon] : m_anteile) anteil *= zaehlt ? davon.gezaehlt : davon.angeboten;
    return anteil;
  }
  double GetPauschale(const ILvTabEntry& entry) const {  // for a section whose positions have no prices
    const auto pauschale = m_pauschalen.find(&entry);
    return pauschale == m_pauschalen.end() ? 0 : pauschale->second;
  }

 private:
  // One position has all of it: the first whose quantity is known, else the first.
  const ILvTabEntry* FindTraeger(int category, int anfang) const {
    int ende = category;
    m_table.GetGroupedEndIdx(Y_ListPos(category), ende);
    const ILvTabEntry* erster = nullptr;
    for (int i = anfang; i <= ende; ++i) {
      const ILvTabEntry* const entry = m_table.pElement(i);
      if (!Zaehlt(*entry)) continue;
      if (entry->GetMenge().GetValue() != 0) return entry;
      if (!erster) erster = entry;
    }
    return erster;
  }

  struct Anteil {
    double gezaehlt, angeboten;  // of what counts, and of what does not, which has only the percentages
  };
  const Y_LvTab& m_table;
  const Y_LumoAnsicht m_ansicht;
  std::map<int, Anteil> m_anteile;  // by their level
  std::unordered_map<const ILvTabEntry*, double> m_pauschalen;
};
}  // namespace

std::unordered_map<Y_ID, Y_GebotsPreis> YGetGebotsPreise(const Y_LvTab& table, Y_LumoAnsicht ansicht) {
  std::unordered_map<Y_ID, Y_GebotsPreis> preise;
  OffeneAbschnitte offene(table, ansicht);
  Y_ListPos ersterAbschnitt;  // what stands before it counts there
  if (table.pFind(&ILvTabEntry::IsCategoryEntry, true, ersterAbschnitt)) offene.Add(ersterAbschnitt.GetIndex(), 0);
  double bisher = 0;  // rounded by what all up to an entry cost, their shares add up
  const auto runde = [&](double betrag) { return Y_Preis(betrag, table.GetWaehrung(ansicht)).GetValue(); };
  for (int i = 0; i < table.Anzahl(); ++i) {
    const ILvTabEntry* const entry = table.pElement(i);
    auto& [preis, fuerEines] = preise[entry->GetKid()];
    preis = entry->GetGesamtPreis(ansicht);
    if (entry->IsCategoryEntry() && i != ersterAbschnitt.GetIndex()) offene.Add(i, i);
    if (!entry->SupportsPreise() || entry->IsSubItemEntry()) continue;
    const double pauschale = offene.GetPauschale(*entry);
    fuerEines = preis.IsZero() && pauschale == 0 && entry->GetMenge().GetValue() == 0;
    if (fuerEines) {
      preis = GetPreisFuerEines(*entry, offene.GetAnteil(false), ansicht);
      continue;
    }
    const bool zaehlt = Zaehlt(*entry);
    const double betrag = preis.ToDouble() * offene.GetAnteil(zaehlt) + pauschale;
    const double vorher = zaehlt ? std::exchange(bisher, bisher + betrag) : 0;
    preis = runde(vorher + betrag) - runde(vorher);
  }
  for (const ILvTabEntry* const entry : table)
    if (const Y_MainItemEntry* const item = entry->GetMainItemEntry()) {
      const Y_GebotsPreis ganzes = preise[item->GetKid()];
      for (const Y_ID& kid : item->GetSubItemIds())
        if (const ILvTabEntry* const teil = table.pFindKey(kid))
          preise[kid] = {item->GetAnteilVon(*teil, ganzes.Betrag, ansicht), ganzes.FuerEines};
    }
  return preise;
}
