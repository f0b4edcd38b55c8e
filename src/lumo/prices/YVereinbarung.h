#pragma once
#include "lumo/pricebases/YAuswerteBasis.h"
#include "lumo/prices/YArtikelPreis.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/core/YDouble.h"

inline bool YIsGleich(const Y_PreisKette& a, const Y_PreisWerte& b) {  // all that the other amounts follow from
  return a.VkBasisPreis == b.VkBasisPreis && a.GrundPreis == b.GrundPreis && a.HasRabatteVon(b) &&
         AreDoublesEqual(a.KorrArtikelPreis, b.KorrArtikelPreis) &&
         AreDoublesEqual(a.GetKorrGrundPreis(), b.GetKorrGrundPreis());
}

// For want of a price in the list, what the price basis yields was typed.
inline bool YIsNurGetippt(const Y_ArtikelPreis& preis) {
  const IPreisBasis* const basis = preis.GetPreisBasis();
  return basis && (basis->IsVerkaufsPreisBasis() || basis->IsHandeingabePreisBasis()) &&
         YIsAufAnfrage(preis.GetAuswerteBasis());
}

// A price that was agreed, and no mere discount: the next price has that, too. Only by chance does a typed price leave
// a discount of at most two decimals.
inline std::optional<Y_ArtikelPreis::Vereinbarung> YGetVereinbartenPreis(const Y_ArtikelPreis& preis) {
  const auto vereinbart = preis.GetVereinbarung();
  if (!vereinbart) return std::nullopt;
  const Y_PreisKette kette{vereinbart->Mandant, preis.GetWaehrung(Y_LumoAnsicht::Mandant())};
  const double rabatt = kette.RabattProzentIntern;
  const bool nurRabatt = kette.VkBasisPreis == preis.GetSichtbarenVkPreis() && kette.FolgtAusProzenten() &&
                         AreDoublesEqual(rabatt, RoundToWhole(rabatt * 100) / 100);
  return nurRabatt ? std::nullopt : vereinbart;
}

// A step that applies the document's scheme, but not because the user wants another price. The next one that he has
// calculated differs from the basis by as much as the agreed one does after the step, not before.
bool YKeepVereinbartenPreis(Y_ArtikelPreis& preis, const auto& schritt) {
  auto vereinbart = YGetVereinbartenPreis(preis);
  const Y_Currency bisher = preis.GetSichtbarenVkPreis();
  const bool ok = schritt();
  const Y_Currency neuer = preis.GetSichtbarenVkPreis();
  if (vereinbart && vereinbart->Mandant.VkBasisPreis == bisher && neuer != bisher)
    for (const auto& [ansicht, werte] :
         {std::pair{Y_LumoAnsicht::Mandant(), &vereinbart->Mandant}, std::pair{Y_LumoAnsicht::Gp(), &vereinbart->Gp}}) {
      Y_PreisKette kette{*werte, preis.GetWaehrung(ansicht)};
      kette.ChangeVerkaufsPreisTo(preis.InAnsicht(ansicht, neuer), true);
      *werte = kette;
    }
  preis.SetVereinbarung(vereinbart);
  return ok;
}

// A step that renews the price basis. What was agreed stays while that yields the same as before, shown or hidden.
bool YKeepVereinbarung(Y_ArtikelPreis& preis, const auto& schritt) {
  const auto vereinbart = preis.GetVereinbarung();
  const Y_Currency bisher = preis.GetSichtbarenVkPreis();
  const bool ok = schritt();
  if (preis.GetSichtbarenVkPreis() == bisher) preis.SetVereinbarung(vereinbart);
  return ok;
}

// A step that ends what was agreed. Where no price is found that stays: it was typed for want of one, and is better
// than the old price, or none. Only a variant may cost nothing.
bool YRenewPreis(Y_ArtikelPreis& preis, bool variante, const auto& schritt) {
  const auto vereinbart = preis.GetVereinbarung();
  if (!schritt()) return false;
  const bool ohnePreis = preis.GetSichtbarenVkPreis().IsZero() || YIsNurGetippt(preis);
  if (preis.GetPreisBasis()->HasError() || (!variante && ohnePreis)) preis.SetVereinbarung(vereinbart);
  return true;
}

// A step that puts the own price in the place of a partner's. That was a list price in whole cents: the fractions that
// he has sent beyond them are no agreement. A price by hand or of another program is his own until it changes, and so
// is the only one.
bool YReplacePartnerPreis(Y_ArtikelPreis& preis, const auto& schritt) {
  const auto gesendeter = preis.GetVereinbarung(true);
  if (!schritt()) return false;
  const IPreisBasis* const basis = preis.GetPreisBasis();
  const IAuswerteBasis* const auswertung = preis.GetAuswerteBasis();
  const bool seiner = basis->IsHandeingabePreisBasis() || (auswertung && auswertung->IsFremdAuswertung());
  auto eigener = preis.GetVereinbarung(true);
  if (!gesendeter || !gesendeter->Mandant.RabattBetragIntern.IsZero() || !eigener || basis->HasError() ||
      preis.GetSichtbarenVkPreis().IsZero() ||
      (seiner && eigener->Mandant.VkBasisPreis == gesendeter->Mandant.VkBasisPreis))
    return true;
  Y_PreisKette kette{eigener->Mandant, preis.GetWaehrung(Y_LumoAnsicht::Mandant())};
  kette.RabattProzentIntern = 0;
  kette.ComputeFrom(kette.VkBasisPreis);
  eigener->Mandant = kette;
  preis.SetVereinbarung(eigener);
  return preis.RecalcGpPreis();
}

// A step that calculates anew. What was agreed gives way to the price, but not where only the costs are calculated.
bool YCalculateAnew(Y_ArtikelPreis& preis, const auto& schritt) {
  const bool nurKosten = !preis.GetPreisBasis()->GetAtPreisBasis().IstArtikelKalkulation();
  return nurKosten ? YKeepVereinbartenPreis(preis, schritt) : schritt();
}
