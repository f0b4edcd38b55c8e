/*
 * Splits an amount into rounded shares whose sum is exact. The usual way rounds each share by
 * itself and lets one of the largest take the difference. Where that one is too small for it, the
 * amount is spread again with running totals, which keeps each share close to its exact value. The
 * parts held by the object are the weights, so they must stay as they were until the shares have
 * been worked out.
 */
#include "lumo/settlement/YZielwertController.h"

#include <numeric>

#include "platform/trade/YPreis.h"
#include "platform/trade/YWaehrung.h"

namespace {
// By size, or evenly when all are zero; each is rounded together with those before it, so that they make up the amount.
// This is for where one of them cannot take what rounding leaves (five shares of 0.006 would be 0.05).
std::vector<Y_Currency> SpreadGenau(const Y_ZielwertController& teile, Y_Currency betrag) {
  const double summe = teile.GetSummeAbsolut().ToDouble();
  std::vector<Y_Currency> anteile;
  Y_Currency verteilt;
  double gewicht = 0;
  for (const Y_Currency teil : teile) {
    gewicht += summe != 0 ? teil.Abs().ToDouble() / summe : 1.0 / double(teile.size());
    // Rounding the running total keeps the error from adding up. 0.03 over five equal parts gives
    // totals of 0.006, 0.012, 0.018, 0.024 and 0.03, rounded to 0.01, 0.01, 0.02, 0.02 and 0.03,
    // so the shares are 0.01, 0, 0.01, 0 and 0.01.
    anteile.push_back(teile.Runde(betrag.ToDouble() * gewicht) - verteilt);
    verteilt += anteile.back();
  }
  // Takes fractions below the rounding step and what the floating-point weights miss. There must
  // be at least one part, which both callers check.
  anteile.back() += betrag - verteilt;
  return anteile;
}
}  // namespace

Y_ZielwertController::Y_ZielwertController(const Y_Waehrung* waehrung)
    : Y_ZielwertController(waehrung, waehrung ? waehrung->GetRunder() : nullptr) {}
Y_ZielwertController::Y_ZielwertController(const Y_Waehrung* waehrung, const IRunder* runder)
    : m_waehrung(waehrung), m_runder(runder) {}

bool Y_ZielwertController::VerteileBetrag(Y_Currency ziel) {
  Betraege anteile;
  // Collected apart from the own parts, which are still needed as weights.
  const bool verteilt = VerteileZahlungsBetrag(ziel, anteile);
  Betraege::operator=(std::move(anteile));
  return verteilt;
}

bool Y_ZielwertController::VerteileZahlungsBetrag(Y_Currency ziel, Betraege& anteile) {
  if (IsEmpty()) return false;
  if (Anzahl() == 1) {
    anteile.push_back(ziel);  // with its fractions of a cent
    return true;
  }
  Betraege neue = GetAnteile(ziel);
  if (!KorrigiereRundungsDifferenz(ziel, neue)) {
    // The refusal has been dealt with by the second way, so GetError must not report it.
    m_error = {};
    neue = SpreadGenau(*this, ziel);
  }
  anteile.insert(anteile.end(), neue.begin(), neue.end());
  return true;
}

bool Y_ZielwertController::VerrechneBetrag(Y_Currency betrag) {
  if (IsEmpty()) return betrag.IsZero();
  const Y_Currency ziel = GetSumme() + betrag;
  const Betraege vorher = *this;
  const auto addiere = [&](const Betraege& anteile) {
    for (std::size_t i = 0; i < size(); ++i) (*this)[i] += anteile[i];
  };
  addiere(GetAnteile(betrag));
  if (KorrigiereRundungsDifferenz(ziel)) return true;
  m_error = {};
  // The second way needs the old parts as weights, without the shares just added.
  Betraege::operator=(vorher);
  addiere(SpreadGenau(*this, betrag));
  return true;
}

bool Y_ZielwertController::KorrigiereRundungsDifferenz(Y_Currency ziel, Betraege& betraege) {
  Y_Currency groesster;
  int index = 0;
  const Y_Currency summe = ErmittleGroesstenTeil(betraege, groesster, index);
  const Y_Currency differenz = ziel - summe;
  if (differenz.IsZero()) return true;
  if (betraege.empty()) return false;
  // Shares may be rounded to the same, or to nothing. That of the largest part takes it, wherever it stands.
  if (betraege.size() == size())
    for (std::size_t i = 0; i < size(); ++i)
      if (betraege[i].Abs() == groesster.Abs() && (*this)[i].Abs() > (*this)[std::size_t(index)].Abs()) index = int(i);
  // Only a sum that is too large can be refused, as a missing amount makes the share grow. Five
  // shares of 0.006 round to 0.05 for a target of 0.03, and 0.01 cannot give up 0.02.
  if (summe.Abs() > ziel.Abs() && groesster.Abs() < differenz.Abs())
    return YFail(m_error, L"ERF_ERR_DIFF_VERRECH_KEY", {differenz.Abs().ToString(L'.')});
  betraege[std::size_t(index)] += differenz;
  return true;
}

Y_Currency Y_ZielwertController::Runde(double betrag) const { return Y_Preis(betrag, m_waehrung, m_runder); }
Y_Currency Y_ZielwertController::GetSumme() const { return std::accumulate(begin(), end(), Y_Currency()); }
Y_Currency Y_ZielwertController::GetSummeAbsolut() const {
  return std::accumulate(begin(), end(), Y_Currency(),
                         [](Y_Currency summe, Y_Currency teil) { return summe + teil.Abs(); });
}
bool Y_ZielwertController::IstZielwertErreicht(Y_Currency ziel, const Betraege& betraege) {
  return std::accumulate(betraege.begin(), betraege.end(), Y_Currency()) == ziel;
}

Y_Currency Y_ZielwertController::ErmittleGroesstenTeil(const Betraege& betraege, Y_Currency& groesster, int& index) {
  Y_Currency summe;
  groesster = {};
  index = 0;
  for (std::size_t i = 0; i < betraege.size(); ++i) {
    summe += betraege[i];
    // An equal size goes on, so the last of several equal parts wins. The part is handed back with
    // its sign.
    if (betraege[i].Abs() < groesster.Abs()) continue;
    groesster = betraege[i];
    index = int(i);
  }
  return summe;
}

bool Y_ZielwertController::IsAnteilig() const {
  const auto [kleinster, groesster] = std::ranges::minmax_element(*this);
  // The check for parts has to come before the iterators are read, which point to the end when
  // there are none.
  return m_prozent.GetValue() != 0 && !IsEmpty() && *kleinster < Y_Currency() && *groesster > Y_Currency();
}

// What a percentage is of other sums than these goes by size, as a fixed amount.
Y_ZielwertController::Betraege Y_ZielwertController::GetAnteile(Y_Currency betrag) const {
  const double summe = GetSummeAbsolut().ToDouble();
  const double faktor = IsAnteilig() ? m_prozent.GetValue() * 0.01 : 0;
  // Parts of 100 and -20 at 10 % account for 8. If the amount is 10, the other 2 are spread by
  // size, 1.67 and 0.33, and the shares become 11.67 and -1.67.
  const double weiteres = (betrag - Runde(GetSumme().ToDouble() * faktor)).ToDouble();
  const auto anteil = [&](double teil) {
    return teil * faktor + weiteres * (summe != 0 ? std::abs(teil / summe) : 1.0 / double(size()));
  };
  Betraege anteile;
  anteile.reserve(size());
  for (const Y_Currency teil : *this) anteile.push_back(Runde(anteil(teil.ToDouble())));
  return anteile;
}
