/*
 * Spreads an amount over the surcharges of totals lines and writes each new surcharge in the
 * currencies of both views. The shares go by the size of the present surcharges, and a second pass
 * moves what is still missing from the target sum, or too much, to the largest line. Target and
 * weights have to be read before the first line is written, since both come from the lines
 * themselves. When a step fails, the lines already written keep their new surcharges.
 */
#include "lumo/settlement/YSumTabPreisVerrechner.h"

#include "lumo/prices/YBetrag.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YSumTabEntry.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YPreis.h"

namespace {
constexpr Y_LStringW s_differenz = L"ERF_ERR_DIFF_VERRECH_KEY";
}

Y_SumTabPreisVerrechner::Y_SumTabPreisVerrechner(Y_LumoAnsicht ansicht, const Y_SumTab* sumTab)
    : m_ansicht(ansicht),
      m_waehrung(sumTab ? sumTab->GetWaehrung(ansicht) : nullptr),
      m_andere(sumTab ? sumTab->GetWaehrung(ansicht.Andere()) : nullptr) {}

Y_Currency Y_SumTabPreisVerrechner::BerechneGesamtSumme(const Y_SumTabEntryListe& zeilen) const {
  Y_Currency summe;
  for (const ISumTabEntry* const zeile : zeilen) summe += zeile->GetZuschlagBetrag(m_ansicht);
  return summe;
}
Y_Currency Y_SumTabPreisVerrechner::BerechneGesamtSummeAbsolut(const Y_SumTabEntryListe& zeilen) const {
  Y_Currency summe;
  for (const ISumTabEntry* const zeile : zeilen) summe += zeile->GetZuschlagBetrag(m_ansicht).Abs();
  return summe;
}

bool Y_SumTabPreisVerrechner::VerrechneBetrag(const Y_SumTabEntryListe& zeilen, const Y_Currency& betrag) {
  if (betrag.IsZero() || zeilen.IsEmpty()) return true;
  const Y_Currency ziel = BerechneGesamtSumme(zeilen) + betrag;
  const double absolut = BerechneGesamtSummeAbsolut(zeilen).ToDouble();
  for (ISumTabEntry* const zeile : zeilen) {
    const Y_Currency bisher = zeile->GetZuschlagBetrag(m_ansicht);
    // Surcharges of 30 and -10 that take 8 have an absolute sum of 40, so they get 6 and 2 and
    // become 36 and -8. A zero line among others has the share 0 and is left alone.
    const double anteil = absolut == 0 ? 1.0 / zeilen.Anzahl() : bisher.Abs().ToDouble() / absolut;
    if (anteil != 0 && !SetBetrag(*zeile, bisher + Y_Preis(betrag.ToDouble() * anteil, m_waehrung))) return false;
  }
  return AdaptZielwert(zeilen, ziel);
}

// A discount stays one when its amount gets the other sign: that on goods taken back is positive.
bool Y_SumTabPreisVerrechner::SetBetrag(ISumTabEntry& zeile, Y_Currency betrag) const {
  // Without both currencies the same number goes to both views.
  const std::optional<Y_Currency> anderer =
      m_waehrung && m_andere ? YUmgerechnet(betrag, m_waehrung, m_andere) : betrag;
  if (!anderer) return false;
  auto& eintrag = static_cast<Y_SumTabEntry&>(zeile);  // the base of all lines
  // The setter takes the amount of the Mandant view second, so the order depends on which view is
  // active.
  return m_ansicht.IsMandantActive() ? eintrag.SetZuschlagBetragTo(*anderer, betrag)
                                     : eintrag.SetZuschlagBetragTo(betrag, *anderer);
}

bool Y_SumTabPreisVerrechner::AdaptZielwert(const Y_SumTabEntryListe& zeilen, Y_Currency ziel) const {
  const Y_Currency zuViel = BerechneGesamtSumme(zeilen) - ziel;
  if (zuViel.IsZero()) return true;
  const auto betrag = [&](const ISumTabEntry* zeile) { return zeile->GetZuschlagBetrag(m_ansicht); };
  ISumTabEntry* groesste = zeilen.pElement(0);
  for (ISumTabEntry* const zeile : zeilen)
    if (betrag(zeile).Abs() >= betrag(groesste).Abs()) groesste = zeile;
  // The line must be larger than the difference, or the correction would bring it to zero or turn
  // its sign.
  if (betrag(groesste).Abs() <= zuViel.Abs()) return YReportError(s_differenz, {zuViel.Abs().ToString(L'.')});

  const Y_Currency soll = betrag(groesste) - zuViel;
  if (!SetBetrag(*groesste, soll)) return false;
  // Read back from the line, which may not hold exactly what was asked for.
  const Y_Currency rest = (soll - betrag(groesste)).Abs();
  // Unrounded: it may be less than the smallest coin.
  if (!rest.IsZero()) YGetActiveErrorHandler().HandleHint(s_differenz, {Y_Preis(rest, m_waehrung, nullptr).ToString()});
  return rest.IsZero();
}
