/*
 * Adds up the weight of an entry and of the entries below it. The share from below is kept in
 * m_unterPositionen and renewed at a reading while m_dirty is set; the article's own share is
 * computed at each reading, so a changed article weight or quantity shows at once.
 */
#include "lumo/production/YPosTabEntryGewicht.h"

#include "lumo/production/YArtikelGewicht.h"
#include "lumo/production/YUnterPositionen.h"

namespace {
bool AddGesamtGewicht(IPosTabEntry& entry, double& summe) {
  if (entry.IsZuschlagFaktorEntry()) return true;  // weighs nothing
  const auto gewicht = entry.CreateGewichtBearbeiter();
  if (gewicht) summe += gewicht->GetGesamtGewicht().GetValue();
  return gewicht != nullptr;
}
}  // namespace

bool Y_PosTabEntryGewicht::AktualisiereGewicht() const {
  if (!m_entry) return false;
  const Y_UnterPositionen unterPositionen(AddGesamtGewicht, L"ERF_ERR_GEWICHTBEARBEITER_CREATION_FAILED");
  // The callback adds onto the sum, so it has to start from 0 at each run.
  m_unterPositionen = 0;
  m_dirty = !unterPositionen.AddTo(m_unterPositionen, *m_entry);
  return !m_dirty;
}

Y_Menge Y_PosTabEntryGewicht::GetEinzelGewicht() const {
  if (m_dirty) AktualisiereGewicht();
  return GetEinzelGewichtAnteilArtikel() += m_unterPositionen;
}
Y_Menge Y_PosTabEntryGewicht::GetGesamtGewicht() const { return GetEinzelGewicht() * GetStueck(); }

Y_Menge Y_PosTabEntryGewicht::GetEinzelGewichtAnteilArtikel() const {
  // 2.5 for each unit and a quantity of 4 make 10 for one piece.
  const double gewicht = m_gewicht.GetGewicht().GetValue() * GetArtikelMenge().GetValue();
  return Y_Menge(gewicht, Y_ArtikelGewicht::GetGewichtsEinheit());
}
Y_Menge Y_PosTabEntryGewicht::GetGesamtGewichtAnteilArtikel() const {
  return GetEinzelGewichtAnteilArtikel() * GetStueck();
}

Y_Menge Y_PosTabEntryGewicht::GetArtikelGewicht() const { return m_gewicht.GetGewicht(); }
bool Y_PosTabEntryGewicht::ChangeArtikelGewichtTo(double wert, bool& changed) {
  return m_gewicht.ChangeGewichtTo(wert, changed);
}
