/*
 * Computes the working time of an entry from the time for each unit of its article and the minutes
 * of the entries below, which are kept apart by price scope. Both are cached and renewed together
 * by AktualisiereZeit when a reading finds m_dirty set; the quantity and the number of pieces are
 * applied at each reading.
 */
#include "lumo/production/YPosTabEntryZeit.h"

#include <numeric>

#include "platform/calc/YArtikelZeitBerechner.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YMenge.h"

namespace {
bool AddGesamtZeit(IPosTabEntry& entry, double& summe) {
  const auto zeit = entry.CreateZeitenBearbeiter();
  if (zeit) summe += zeit->GetGesamtZeit().GetArbeitsMinuten();
  return zeit != nullptr;
}
}  // namespace

bool Y_PosTabEntryZeit::AktualisiereZeit() const {
  Y_KalkSchema schema;
  // Leaving here touches neither the cached times nor m_dirty.
  if (!m_entry || !m_entry->GetKalkulationsSchema(schema)) return false;
  Y_ArtikelZeitBerechner rechner;
  m_jeEinheit = m_zeit.GetVorgabeZeit(rechner, schema);
  const Y_UnterPositionen unterPositionen(AddGesamtZeit, L"ERF_ERR_ZEITENBEARBEITER_CREATION_FAILED");
  m_unterPositionen = {};
  m_dirty = !unterPositionen.AddTo(m_unterPositionen, *m_entry);
  return !m_dirty;
}

Y_ArbeitsZeit Y_PosTabEntryZeit::GetEinzelZeit() const {
  const Y_ArbeitsZeit artikel = GetEinzelZeitAnteilArtikel();  // first: it renews both
  // With 3 minutes for each unit, a quantity of 4 and scopes that add 5 and 2, one piece takes 12
  // + 7 = 19 minutes.
  return artikel + Y_ArbeitsZeit(std::accumulate(m_unterPositionen.begin(), m_unterPositionen.end(), 0.0));
}
Y_ArbeitsZeit Y_PosTabEntryZeit::GetGesamtZeit() const { return GetEinzelZeit() * GetStueck(); }

Y_ArbeitsZeit Y_PosTabEntryZeit::GetEinzelZeitAnteilArtikel() const {
  if (m_dirty) AktualisiereZeit();
  return Y_ArbeitsZeit(m_jeEinheit.GetArbeitsMinuten() * GetArtikelMenge().GetValue());
}
Y_ArbeitsZeit Y_PosTabEntryZeit::GetGesamtZeitAnteilArtikel() const {
  return GetEinzelZeitAnteilArtikel() * GetStueck();
}

Y_ArbeitsZeit Y_PosTabEntryZeit::GetEinzelZeitAnteil(Y_PreisBereich bereich) const {
  if (m_dirty) AktualisiereZeit();
  return Y_ArbeitsZeit(m_unterPositionen[std::size_t(bereich)]);
}

// Without its calculation scheme, a line keeps the price that was calculated, whatever working time is typed.
Y_ArtikelZeit& Y_PosTabEntryZeit::Change() {
  Y_KalkSchema schema;
  // Only a scheme that can be read and is empty brings the hint; the change goes ahead all the
  // same.
  if (m_entry && m_entry->DependsOnKalkSchema() && m_entry->GetKalkulationsSchema(schema) && schema.IsEmpty())
    YGetActiveErrorHandler().HandleHint(L"ERF_ERR_KALKSCHEMA_MISSING");
  return m_zeit;
}
