/*
 * Turns net into gross and back, for a single rate or for the net sums of a document with its VAT
 * settings. The variants that take settings find the rate by GetGesamtSatz and leave the
 * arithmetic to those that take a rate, so rounding happens in Y_Preis with the currency held
 * here. The variants for Y_Preis wrap those for Y_Currency. The profit rate at the end stands
 * apart and needs no currency.
 */
#include "lumo/totals/YMwstBerechner.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/totals/YNettoSummenListe.h"
#include "platform/core/YException.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YPreis.h"

namespace {
// Null at any step of the way gives null, which the constructor answers with its exception.
const Y_Waehrung* GetMandantenWaehrung() {
  const IMandant* mandant = YGetMandantenServer().GetMandant();
  const IRegionalschema* region = mandant ? mandant->GetRegionalschema() : nullptr;
  return region ? region->GetStdWaehrung() : nullptr;
}

// The amount is local and written whatever the answer, so a failed calculation replaces the old
// price, while the variants for Y_Currency leave their target alone.
bool AlsPreis(Y_Preis& preis, const std::function<bool(Y_Currency&)>& berechne) {
  Y_Currency betrag;
  const bool berechnet = berechne(betrag);
  preis.SetValue(betrag);
  return berechnet;
}
}  // namespace

Y_MwstBerechner::Y_MwstBerechner() : Y_MwstBerechner(GetMandantenWaehrung()) {}

Y_MwstBerechner::Y_MwstBerechner(const Y_Waehrung* waehrung) : m_waehrung(waehrung) {
  if (waehrung) return;
  Y_Error error;
  error.AddTailErrKey(L"FEHLER_KEINE_WAEHRUNG");
  throw Y_InfoException(error);
}

Y_Currency Y_MwstBerechner::GetMwstBetrag(Y_Currency netto, const Y_Prozent& satz) const {
  return Y_Preis(satz.GetValue() * 0.01 * netto.ToDouble(), m_waehrung);
}

Y_Currency Y_MwstBerechner::GetEnthaltenenMwstBetrag(Y_Currency brutto, const Y_Prozent& satz) const {
  const double anteil = satz.GetValue() * 0.01, faktor = anteil + 1;
  return std::abs(faktor) > 1e-13 ? Y_Preis(anteil * (brutto.ToDouble() / faktor), m_waehrung).GetValue()
                                  : Y_Currency();  // at -100 % nothing tells the net amount
}

Y_Currency Y_MwstBerechner::GetBruttoBetrag(Y_Currency netto, const Y_Prozent& satz) const {
  return netto + GetMwstBetrag(netto, satz);
}
// Subtracts the rounded VAT and does not divide again, so net amount and contained VAT add up to
// the gross amount.
Y_Currency Y_MwstBerechner::GetNettoBetrag(Y_Currency brutto, const Y_Prozent& satz) const {
  return brutto - GetEnthaltenenMwstBetrag(brutto, satz);
}

// ---- By the settings of a document

Y_Currency Y_MwstBerechner::GetMwstBetrag(const Y_NettoSummenListe& netto, const Y_MwstSettings& settings) const {
  // Goes over the first keys and, under double taxation, again over the second ones. Both taxes
  // are rounded apart here: in cents, 0.20 at 2 % and 2 % gives 0.004 twice and so nothing, where
  // GetBruttoBetrag takes 4 % at once and gets 0.01.
  Y_Currency mwst;
  for (const bool doppel : {false, true}) {
    Y_Kid_Set keys;
    if (!doppel) netto.GetContainedMwstKeys(keys);
    else if (settings.IsDoppelBerechnungAktiv()) netto.GetContainedMwst2Keys(keys);
    for (const Y_ID& key : keys) {
      // Declared inside the loop so that no rate carries over from the key before.
      Y_Prozent satz;
      settings.GetBerechnetenMwstProzent(satz, key);
      mwst += GetMwstBetrag(netto.GetMwstFaehigeNettoSumme(key, doppel), satz);
    }
  }
  return mwst;
}

std::optional<Y_Prozent> Y_MwstBerechner::GetGesamtSatz(const Y_MwstSettings* settings, const Y_ID& key,
                                                        const Y_ID& key2) {
  if (!settings) return std::nullopt;
  Y_Prozent satz, zweiter;
  if (!Y_BelegManager::GetResultingMwstProzent(settings, key, satz)) return std::nullopt;
  // The ignored key is not looked up, so it cannot make the whole fail; the second rate then adds
  // nothing. With rates of 5 and 7 the result is 12 under double taxation and 5 without it.
  if (settings->IsDoppelBerechnungAktiv() && key2 != Y_KidFactory::GetKidIgnoreEintrag() &&
      !Y_BelegManager::GetResultingMwstProzent(settings, key2, zweiter))
    return std::nullopt;
  return Y_Prozent(satz.GetValue() + zweiter.GetValue());
}

bool Y_MwstBerechner::GetBruttoBetrag(const Y_NettoSummenListe& netto, const Y_MwstSettings* settings,
                                      Y_Currency& brutto) const {
  if (!settings) return false;
  std::map<std::pair<Y_ID, Y_ID>, Y_Currency> jeKeys;
  // Without double taxation both halves of the pair are the first key, so entries that differ only
  // in their second key are added up before they are rounded.
  for (const Y_NettoSummenListEntry& entry : netto)
    jeKeys[{entry.IdMwst, entry.GetMwstKey(settings->IsDoppelBerechnungAktiv())}] += entry.NettoSumme;
  // Summed up apart from the result, as a later key may still fail and the caller's amount must
  // then be unchanged.
  Y_Currency summe;
  for (const auto& [keys, betrag] : jeKeys) {
    const auto satz = GetGesamtSatz(settings, keys.first, keys.second);
    if (!satz) return false;
    summe += GetBruttoBetrag(betrag, *satz);
  }
  brutto = summe;
  return true;
}

bool Y_MwstBerechner::GetSkontofaehigenBruttoBetrag(const Y_NettoSummenListe& netto, const Y_MwstSettings* settings,
                                                    Y_Currency& brutto) const {
  Y_NettoSummenListe skontoFaehig = netto;
  // Other entries are set to zero and not removed: their keys are still looked up, so one without
  // a rate makes this fail just as it does for the whole gross amount.
  for (Y_NettoSummenListEntry& entry : skontoFaehig)
    if (!entry.SkontoFaehig) entry.NettoSumme = {};
  return GetBruttoBetrag(skontoFaehig, settings, brutto);
}

bool Y_MwstBerechner::GetNettoBetrag(Y_Currency brutto, const Y_MwstSettings* settings, const Y_ID& key,
                                     const Y_ID& key2, Y_Currency& netto) const {
  const auto satz = GetGesamtSatz(settings, key, key2);
  if (satz) netto = GetNettoBetrag(brutto, *satz);
  return satz.has_value();
}

bool Y_MwstBerechner::GetBruttoBetrag(const Y_NettoSummenListe& netto, const Y_MwstSettings* settings,
                                      Y_Preis& brutto) const {
  return AlsPreis(brutto, [&](Y_Currency& betrag) { return GetBruttoBetrag(netto, settings, betrag); });
}

bool Y_MwstBerechner::GetSkontofaehigenBruttoBetrag(const Y_NettoSummenListe& netto, const Y_MwstSettings* settings,
                                                    Y_Preis& brutto) const {
  return AlsPreis(brutto, [&](Y_Currency& betrag) { return GetSkontofaehigenBruttoBetrag(netto, settings, betrag); });
}

bool Y_MwstBerechner::GetNettoBetrag(Y_Currency brutto, const Y_MwstSettings* settings, const Y_ID& key,
                                     const Y_ID& key2, Y_Preis& netto) const {
  return AlsPreis(netto, [&](Y_Currency& betrag) { return GetNettoBetrag(brutto, settings, key, key2, betrag); });
}

// A sale of 120 with a profit of 20 has costs of 100 and gives 20 %. Without costs the division is
// impossible: a sale of 50 is then infinite profit, no sale at all gives an empty percentage.
Y_Prozent Y_GewinnSatzBerechner::CalcGewinnSatz(Y_Currency verkauf, Y_Currency gewinn) {
  const Y_Currency kosten = verkauf - gewinn;
  if (!kosten.IsZero()) return gewinn.ToDouble() / kosten.ToDouble() * 100;
  return verkauf.IsZero() ? Y_Prozent() : Y_Prozent(Y_Percent::Infinite);
}
