/*
 * Finds workplaces by number and, for one workplace, its cost centre and the set-up factor for a
 * quantity. The workplace holds only the short name of its set-up table, so the factor is looked
 * up through the table server on each call. Both Fields methods name the stored members under a
 * version.
 */
#include "platform/calc/IVorgabeZeiten.h"

#include "platform/trade/YStammdaten.h"

Y_STAMMDATEN_SERVER_BODY(YGetVorgabeZeitenServer, Y_UC_VorgabeZeiten, L"VORGABEZEITEN")
Y_STAMMDATEN_SERVER_BODY(YGetRuestZeitenServer, Y_UC_RuestZeiten, L"RUESTZEITEN")

const IVorgabeZeiten* Y_UC_VorgabeZeiten::GetVorgabeZeiten(int nummer) const {
  return Search([&](const IVorgabeZeiten& arbeitsPlatz) { return arbeitsPlatz.GetNummer() == nummer; });
}

const IKostenStelle* IVorgabeZeiten::GetKostenStelle() const {
  return YGetKostenStellenServer().GetEntry(m_KostenStelleId);
}

X_Double IVorgabeZeiten::GetRuestZeitFaktor(int menge) const {
  const Y_RuestZeitTabelle* const tabelle = YGetRuestZeitenServer().GetEntryByKurzBez(m_RuestZeitTabelle);
  if (!tabelle || menge < 1) return {};  // -1: the quantity is not set
  // upper_bound gives the first step above the quantity, so the one before it applies. With steps
  // 5 → 1.0 and 10 → 0.8, a quantity of 9 gives 1.0 and 10 gives 0.8; 3 lands on begin(), which
  // has no predecessor, and gives null.
  const auto naechste = tabelle->GetFaktoren().upper_bound(menge);
  return naechste == tabelle->GetFaktoren().begin() ? X_Double() : X_Double(std::prev(naechste)->second);
}

void Y_RuestZeitTabelle::Fields(Y_Fields& f) {
  f.Version(L"Y_RuestZeitTabelle", 1);
  f(L"faktoren", m_Faktoren);
}

void IVorgabeZeiten::Fields(Y_Fields& f) {
  f.Version(L"IVorgabeZeiten", 1);
  f(L"nummer", m_Nummer);
  f(L"bemerkung", m_Bemerkung);
  f(L"stundensatz", m_StundenSatz);
  f(L"arbeiteranzahl", m_ArbeiterAnzahl);
  f(L"kostenstelleid", m_KostenStelleId);
  f(L"ruestzeittabelle", m_RuestZeitTabelle);
  f(L"ruestzeit", m_RuestZeit);
}
