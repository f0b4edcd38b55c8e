/*
 * Derives set-up time, workplace, cost centre and assembly kind of an operation, and renews what
 * was copied from the workplace. The record keeps its own number, name, worker count, hourly rate
 * and set-up factor, so these remain when the master record is gone. Both update methods look the
 * workplace up first and change nothing until it is found.
 */
#include "platform/calc/YEinzelZeit.h"

#include "platform/appfw/YMaterial.h"
#include "platform/calc/IVorgabeZeiten.h"
#include "platform/core/YError.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

// 30 minutes with a factor of 1.5 give 45, of which GetReineRuestZeit leaves 15. With a null
// factor it leaves nothing.
Y_ArbeitsZeit Y_EinzelZeit::GetRuestZeitAbhVorgabeZeit() const {
  return m_RuestZeitFaktor.IsNull() ? m_VorgabeZeit
                                    : Y_ArbeitsZeit(m_VorgabeZeit.GetArbeitsMinuten() * m_RuestZeitFaktor.ToDouble());
}
Y_ArbeitsZeit Y_EinzelZeit::GetReineRuestZeit() const { return GetRuestZeitAbhVorgabeZeit() + m_VorgabeZeit * -1; }

const IVorgabeZeiten* Y_EinzelZeit::GetArbeitsPlatz() const {
  const IVorgabeZeiten* const arbeitsPlatz = YGetVorgabeZeitenServer().GetEntry(m_ArbeitsPlatzId);
  // The number may lead to another record than the one the data was copied from.
  return arbeitsPlatz ? arbeitsPlatz : YGetVorgabeZeitenServer().GetVorgabeZeiten(m_ArbeitsPlatzNr);
}

// Once that is deleted, its workplace belongs to another, which says what kind of time it is.
const IKostenStelle* Y_EinzelZeit::GetKostenStelle() const {
  if (const IKostenStelle* const kostenStelle = YGetKostenStellenServer().GetEntry(m_KostenStelleId))
    return kostenStelle;
  // An operation without a valid cost centre id gets none, even if its workplace has one. The way
  // through the workplace is only for an id whose record is gone.
  const IVorgabeZeiten* const arbeitsPlatz = m_KostenStelleId.IsValid() ? GetArbeitsPlatz() : nullptr;
  return arbeitsPlatz ? arbeitsPlatz->GetKostenStelle() : nullptr;
}
Y_LStringW Y_EinzelZeit::GetKostenStelleNr() const {
  const IKostenStelle* const kostenStelle = GetKostenStelle();
  return YGetKurzBez(kostenStelle).GetValue();
}
Y_LStringW Y_EinzelZeit::GetKostenStelleBez() const {
  const IKostenStelle* const kostenStelle = GetKostenStelle();
  return kostenStelle ? kostenStelle->GetLangBez() : Y_LStringW();
}
Y_AtMontageArt Y_EinzelZeit::GetMontageArt() const {
  const IKostenStelle* const kostenStelle = GetKostenStelle();
  return kostenStelle ? kostenStelle->GetMontageArt() : Y_AtMontageArt();
}
bool Y_EinzelZeit::IsMontageZeit() const { return Y_Material::IsMontageMaterial(GetMontageArt()); }

const IVorgabeZeiten* Y_EinzelZeit::FindArbeitsPlatz(Y_Error& error) const {
  const IVorgabeZeiten* const arbeitsPlatz = GetArbeitsPlatz();
  if (!arbeitsPlatz)
    error.AddTailErrKey(L"YCALC_ERR_ARBEITSPLATZ_FEHLT", {MakeString(m_ArbeitsPlatzNr), m_ArbeitsPlatzBez});
  return arbeitsPlatz;
}

bool Y_EinzelZeit::AktualisiereRuestZeitDaten(bool useRuestZeiten, int menge, Y_Error& error) {
  const IVorgabeZeiten* const arbeitsPlatz = FindArbeitsPlatz(error);
  if (!arbeitsPlatz) return false;
  // Null, not 1, stands for "no set-up time", and the standard time is then used as it is.
  m_RuestZeitFaktor = useRuestZeiten ? arbeitsPlatz->GetRuestZeitFaktor(menge) : X_Double();
  return true;
}

bool Y_EinzelZeit::AktualisiereArbeitsplatzDaten(bool useRuestZeiten, int menge, Y_Error& error) {
  const IVorgabeZeiten* const arbeitsPlatz = FindArbeitsPlatz(error);
  if (!arbeitsPlatz) return false;
  // The id is renewed too, so a workplace that was found by its number is found by id from now on.
  // The standard time and the origin flag belong to the operation and stay untouched.
  m_ArbeitsPlatzId = arbeitsPlatz->GetKid();
  m_ArbeitsPlatzNr = arbeitsPlatz->GetNummer();
  m_ArbeitsPlatzBez = arbeitsPlatz->GetLangBez();
  m_ArbeiterAnzahl = arbeitsPlatz->GetArbeiterAnzahl();
  m_KostenStelleId = arbeitsPlatz->GetKostenStelleId();
  m_StundenSatz = Y_Currency::FromDouble(arbeitsPlatz->GetStundenSatz());
  m_RuestZeitFaktor = useRuestZeiten ? arbeitsPlatz->GetRuestZeitFaktor(menge) : X_Double();
  return true;
}

void Y_EinzelZeit::Fields(Y_Fields& f) {
  // The time is stored as plain minutes through this local. It is filled before the walk because
  // storing reads it there, and copied back only after loading.
  double minuten = m_VorgabeZeit.GetArbeitsMinuten();
  f.Version(L"Y_EinzelZeit", 1);
  f(L"id", m_Id);
  f(L"austechnik", m_AusTechnik);
  f(L"arbeitsplatzid", m_ArbeitsPlatzId);
  f(L"arbeitsplatznr", m_ArbeitsPlatzNr);
  f(L"arbeitsplatzbez", m_ArbeitsPlatzBez);
  f(L"vorgabezeit", minuten);
  f(L"arbeiteranzahl", m_ArbeiterAnzahl);
  f(L"ruestzeitfaktor", m_RuestZeitFaktor);
  f(L"kostenstelleid", m_KostenStelleId);
  f(L"stundensatz", m_StundenSatz);
  if (f.IsLoading()) m_VorgabeZeit.SetArbeitsMinuten(minuten);
}
