/*
 * Deducts down payments from a document's totals, with billed and received amounts kept apart for
 * each view. The mode flag decides which of the two Gueltig hands out, so it has to be right
 * before valid amounts are read or changed. Besteuere works out gross amounts from net sums,
 * Adjust fits the net sums to a new gross amount, and SetAbzug takes the gross as the line's
 * deduction. The document of the down payment supplies the VAT rates and the deductions before it,
 * so that a chain can be added up or taken apart.
 */
#include "lumo/totalstable/YAbschlagZahlungsEntry.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/settlement/YBruttoZielwertController.h"
#include "lumo/settlement/YZielwertController.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YSumTabEntryTextManager.h"
#include "platform/trade/YPreis.h"
#include "platform/trade/YQuendPrinting.h"

Y_Prozent Y_AbschlagZahlungsEntry::GetDienstleistungsAnteil(Y_LumoAnsicht ansicht) const {
  return Y_Percent::CalcPercent(GetDienstleistungsAnteilRechnungsBetragNetto(ansicht),
                                GetRechnungsBetragNetto(ansicht));
}

Y_Prozent Y_AbschlagZahlungsEntry::GetNettoAbrechnungsAnteil(Y_LumoAnsicht ansicht) const {
  return Y_Percent::CalcPercent(GetRechnungsBetragNetto(ansicht), GetOriginalRechnungsBetragNetto(ansicht));
}

// Without a document that knows the key, or once the present settings calculate no VAT, the
// present ones apply. The result refers into that document or to the argument and must not outlive
// it.
const Y_MwstSettings& Y_AbschlagZahlungsEntry::GetBerechneteMwst(const Y_MwstSettings& jetzige) const {
  const IBeleg* const beleg = jetzige.IsOhneMwstBerechnung() ? nullptr : GetReferenzBeleg();
  return beleg && beleg->GetMwstSettings().SupportsMwstKey(m_mwstKey) ? beleg->GetMwstSettings() : jetzige;
}
const Y_MwstSettings* Y_AbschlagZahlungsEntry::GetBerechneteMwst() const {
  return GetMwstSettings() ? &GetBerechneteMwst(*GetMwstSettings()) : nullptr;
}

Y_Prozent Y_AbschlagZahlungsEntry::GetBerechnetenSatz() const {
  const Y_MwstSettings* const mwst = GetBerechneteMwst();
  Y_Prozent satz;
  if (mwst && !mwst->GetMwstProzent(satz, m_mwstKey)) mwst->GetMwstProzent(satz, mwst->GetDefaultMWSTKeyID());
  return satz;
}

// Each sum is a copy, so the stored keys stay those of the down payment. Old key and rate together
// find the present key.
Y_SummenJeMwstListe Y_AbschlagZahlungsEntry::GetGefordert(Y_LumoAnsicht ansicht) const {
  Y_SummenJeMwstListe summen;
  for (Y_SummeJeMwstEntry summe : m_gefordert[ansicht]) {
    if (GetMwstSettings()) summe.MwstId = GetMwstSettings()->GetEigenenMwstKey(summe.MwstId, summe.MwstPrz);
    summen.AddCondensed(summe);
  }
  return summen;
}

Y_SummeJeMwstEntry Y_AbschlagZahlungsEntry::GetSumme(Y_LumoAnsicht ansicht, bool wieBerechnet) const {
  const Zahlung& zahlung = wieBerechnet ? m_berechnet[ansicht] : Gueltig(ansicht);
  return {.MwstId = GetEigenenMwstKey(),
          .MwstPrz = Y_BelegManager::GetResultingMwstProzent(GetMwstSettings(), GetEigenenMwstKey()),
          .NettoSumme = zahlung.Netto.GetNettoSumme(),
          .BruttoSumme = zahlung.Brutto,
          .SkontofaehigeNettoSumme = zahlung.Netto.GetSkontoFaehigeNettoSumme(),
          .SkontofaehigeBruttoSumme = zahlung.SkontoBrutto,
          .DienstleistungsAnteilNettoSumme = zahlung.DienstNetto.GetNettoSumme(),
          .DienstleistungsAnteilBruttoSumme = zahlung.DienstBrutto};
}

// In the order of that document's table; GetEigeneForderung takes the last one as the direct
// predecessor. Without a document the list is empty.
std::vector<const Y_AbschlagZahlungsEntry*> Y_AbschlagZahlungsEntry::GetFruehere() const {
  std::vector<const Y_AbschlagZahlungsEntry*> fruehere;
  if (const IBeleg* const abschlag = GetReferenzBeleg())
    for (const ISumTabEntry* zeile : *abschlag->GetSummenDaten())
      if (const auto* const abzug = zeile->GetAbschlagZahlungsEntry(); abzug && abzug->GetEigenenMwstKey() == m_mwstKey)
        fruehere.push_back(abzug);
  return fruehere;
}

auto Y_AbschlagZahlungsEntry::UnterEigenenKeys(Zahlung zahlung) const -> Zahlung {
  zahlung.Netto = WithEigenenMwstKeys(zahlung.Netto);
  zahlung.DienstNetto = WithEigenenMwstKeys(zahlung.DienstNetto);
  return zahlung;
}

// Adds by subtracting the negated payment, so that operator-= does the merging by key. A down
// payment that bills 1200 after deducting 800 of an earlier one gives 2000.
auto Y_AbschlagZahlungsEntry::GetAllesBis(Y_LumoAnsicht ansicht) const -> Zahlung {
  Zahlung alles = m_berechnet[ansicht];
  for (const Y_AbschlagZahlungsEntry* abzug : GetFruehere()) alles -= -abzug->UnterEigenenKeys(abzug->Gueltig(ansicht));
  return alles;
}

// All billed up to here, less all billed up to the last earlier one. If the first billed 1000 and
// only 800 came in, a second that bills 1200 has 1200 + 800 - 1000 = 1000 of its own; the open 200
// drops out.
Y_AbschlagZahlungsEntry Y_AbschlagZahlungsEntry::GetEigeneForderung() const {
  Y_AbschlagZahlungsEntry eigene = *this;
  eigene.m_zeMode = false;
  if (const auto fruehere = GetFruehere(); !fruehere.empty())
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
      eigene.m_berechnet[ansicht] = GetAllesBis(ansicht);
      eigene.m_berechnet[ansicht] -= fruehere.back()->UnterEigenenKeys(fruehere.back()->GetAllesBis(ansicht));
    }
  return eigene;
}

Y_Currency Y_AbschlagZahlungsEntry::OhneMwst(const Y_MwstSettings* mwst, const Y_ID& key, Y_Currency brutto,
                                             Y_LumoAnsicht ansicht) const {
  Y_Prozent satz;
  if (brutto.IsZero() || !Y_BelegManager::GetResultingMwstProzent(mwst, key, satz)) return {};
  return Y_MwstBerechner(GetWaehrungIntern(ansicht)).GetNettoBetrag(brutto, satz);
}

// Compares absolute values, as amounts can be negative. Without net sums the line's own key serves
// as the second too.
Y_ID Y_AbschlagZahlungsEntry::GetZweitenMwstKey() const {
  const Y_NettoSummenListe& netto = m_berechnet.Mandant.Netto;
  const auto groesste = std::ranges::max_element(netto, {}, [](const auto& summe) { return summe.NettoSumme.Abs(); });
  return groesste == netto.end() ? m_mwstKey : groesste->IdMwst2;
}

Y_Currency Y_AbschlagZahlungsEntry::GetNettoAnteil(Y_Currency brutto, Y_LumoAnsicht ansicht) const {
  if (!m_doppel) return OhneMwst(GetBerechneteMwst(), m_mwstKey, brutto, ansicht);
  Y_Currency netto;
  Y_MwstBerechner(GetWaehrungIntern(ansicht))
      .GetNettoBetrag(brutto, GetBerechneteMwst(), m_mwstKey, GetZweitenMwstKey(), netto);
  return netto;
}

Y_NettoSummenListe Y_AbschlagZahlungsEntry::CreateFromBruttoSummen(const Y_ID& key, Y_Currency brutto,
                                                                   Y_Currency skontoBrutto,
                                                                   Y_LumoAnsicht ansicht) const {
  return Y_NettoSummenListe::CreateFromBetrag(key, OhneMwst(GetMwstSettings(), key, brutto, ansicht),
                                              OhneMwst(GetMwstSettings(), key, skontoBrutto, ansicht));
}

// ---- Changes

void Y_AbschlagZahlungsEntry::SetZEMode(bool zeMode) {
  if (zeMode == m_zeMode) return;
  // Has to change before the loop, for Gueltig picks the received or the billed amounts by it.
  // Their gross is negated because the line deducts.
  m_zeMode = zeMode;
  SetDirty(CauseAenderung);
  for (const Y_LumoAnsicht ansicht : y_gpZuerst)  // the last one sets the percentage
    ChangeZuschlagBetragTo(ansicht, -Gueltig(ansicht).Brutto);
}

// For billed amounts GetGanze is empty, so the gross follows from the rates alone. Received ones
// also get their part of a VAT correction in what was billed.
void Y_AbschlagZahlungsEntry::SetNettoSummen(const Y_NettoSummenListe& gp, const Y_NettoSummenListe& mandant) {
  const Y_JeAnsicht<Y_NettoSummenListe> netto{gp, mandant};
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    Zahlung& zahlung = Gueltig(ansicht);
    zahlung.Netto = netto[ansicht];
    Besteuere(zahlung, GetGanze(ansicht), ansicht);
    SetAbzug(ansicht, zahlung.Brutto);
  }
}

// Besteuere overwrites all three gross amounts, so it works on a copy from which only that of the
// services is taken.
void Y_AbschlagZahlungsEntry::SetDienstleistungsNettoSummen(const Y_NettoSummenListe& gp,
                                                            const Y_NettoSummenListe& mandant) {
  const Y_JeAnsicht<Y_NettoSummenListe> netto{gp, mandant};
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    Zahlung& zahlung = Gueltig(ansicht);
    zahlung.DienstNetto = netto[ansicht];
    Zahlung neue = zahlung;  // the other gross amounts stay: they may have been typed
    Besteuere(neue, GetGanze(ansicht), ansicht);
    zahlung.DienstBrutto = neue.DienstBrutto;
  }
}

void Y_AbschlagZahlungsEntry::SetRechnungsBetragBrutto(const Y_Currency& gp, const Y_Currency& mandant) {
  const Y_JeAnsicht<Y_Currency> brutto{gp, mandant};
  // Not what was paid, if the VAT that it corrects was not open to cash discount
  const bool mitSkonto = m_berechnet.Mandant.Netto.IsKomplettSkontoFaehig() &&
                         (!m_zeMode || m_berechnet.Mandant.SkontoBrutto == m_berechnet.Mandant.Brutto);
  // mitSkonto is settled before this loop, which may itself write to m_berechnet. DivideKorrektur
  // reads the new gross amount and so comes after it.
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    Zahlung& zahlung = Gueltig(ansicht);
    zahlung.Brutto = brutto[ansicht];
    if (mitSkonto) zahlung.SkontoBrutto = brutto[ansicht];
    if (m_zeMode) DivideKorrektur(zahlung, m_berechnet[ansicht], ansicht);
    SetAbzug(ansicht, brutto[ansicht]);
  }
}

void Y_AbschlagZahlungsEntry::SetGeforderteSumme(const Y_JeAnsicht<Y_SummeJeMwstEntry>& summe) {
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    Zahlung& zahlung = m_berechnet[ansicht];
    zahlung.Brutto = summe[ansicht].BruttoSumme;
    zahlung.SkontoBrutto = summe[ansicht].SkontofaehigeBruttoSumme;
    zahlung.DienstBrutto = summe[ansicht].DienstleistungsAnteilBruttoSumme;
    SetAbzug(ansicht, zahlung.Brutto);
  }
}

void Y_AbschlagZahlungsEntry::SetRechnungsAbzugsBetragBrutto(const Y_Currency& gp, const Y_Currency& mandant) {
  if (m_zeMode) m_abzug = {gp, mandant};
}

// Both views are adjusted in a copy that is taken over only when everything has succeeded. An
// entry of -1190 bills 1190, and the other view gets the converted amount.
bool Y_AbschlagZahlungsEntry::ChangeRechnungsBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) {
  if (m_zeMode || !GetSumTab()) return false;
  const auto anderer = BerechneConvertiertenPreis(ansicht, -betrag);
  Y_JeAnsicht<Zahlung> neu = m_berechnet;
  if (!anderer || !Adjust(neu[ansicht], -betrag, ansicht) || !Adjust(neu[ansicht.Andere()], *anderer, ansicht.Andere()))
    return false;
  m_berechnet = std::move(neu);
  SetRechnungsBetragBrutto(m_berechnet.Gp.Brutto, m_berechnet.Mandant.Brutto);
  return true;
}

// Net sums are set off under each key. If 1000 less 1000 leaves nothing, the old entries stay with
// a net of zero instead of an empty list; the services may end up with an empty one.
auto Y_AbschlagZahlungsEntry::Zahlung::operator-=(const Zahlung& other) -> Zahlung& {
  for (Y_Currency Zahlung::* const brutto : {&Zahlung::Brutto, &Zahlung::SkontoBrutto, &Zahlung::DienstBrutto})
    this->*brutto -= other.*brutto;
  const Y_NettoSummenListe rest = Netto.GetDifferenzJeKey(other.Netto);
  if (!rest.IsEmpty()) Netto = rest;
  else  // VAT may be left, under its keys
    for (Y_NettoSummenListEntry& summe : Netto) summe.NettoSumme = {};
  DienstNetto = DienstNetto.GetDifferenzJeKey(other.DienstNetto);
  return *this;
}

// The Mandant view decides for both. With 500 here and links that know 1190 and 800 of the same
// down payment, 1190 is taken in whatever order they come; an equal amount changes nothing.
void Y_AbschlagZahlungsEntry::CompleteBerechnetes(const std::vector<const Y_AbschlagZahlungsEntry*>& abgezogene) {
  for (const Y_AbschlagZahlungsEntry* const abzug : abgezogene)
    if (abzug->m_belegId == m_belegId && abzug->m_mwstKey == m_mwstKey &&
        abzug->m_berechnet.Mandant.Brutto.Abs() > m_berechnet.Mandant.Brutto.Abs())
      m_berechnet = abzug->m_berechnet;
}

bool Y_AbschlagZahlungsEntry::LeaveRest(const std::vector<const Y_AbschlagZahlungsEntry*>& abgezogene) {
  std::vector<const Y_AbschlagZahlungsEntry*> andere = abgezogene;
  std::erase_if(andere,
                [&](const auto* abzug) { return abzug->m_belegId != m_belegId || abzug->m_mwstKey != m_mwstKey; });
  // What has not been paid there may still come in, less the cash discount.
  const bool istErwartet = !m_zeMode && std::ranges::any_of(andere, &Y_AbschlagZahlungsEntry::m_zeMode);
  // The line turns into a received payment that starts with all that was billed. This precedes the
  // loop, where Gueltig then gives m_erhalten and the billed amounts stay whole.
  if (istErwartet) m_zeMode = true, m_erhalten = m_berechnet, m_abzug = {};
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    Zahlung& rest = Gueltig(ansicht);
    for (const Y_AbschlagZahlungsEntry* const abzug : andere) {
      rest -= abzug->Gueltig(ansicht);
      m_abzug[ansicht] -= abzug->GetRechnungsAbzugsBetragBrutto(ansicht);
    }
    // In this case m_abzug holds the negated discounts of the other links. Of 1190 billed, with
    // 1000 received and 19 taken off, 190 is left, and -19 lowers it to 171. The exchange also
    // empties m_abzug.
    const Y_Currency skonto = istErwartet ? std::exchange(m_abzug[ansicht], {}) : Y_Currency();
    if (!skonto.IsZero() && !Adjust(rest, rest.Brutto + skonto, ansicht)) return false;
    SetAbzug(ansicht, rest.Brutto);
  }
  // The dates belong to a payment that came in, so they go when the rest is only expected or
  // nothing is left.
  if (istErwartet || GetRechnungsBetragBrutto(Y_LumoAnsicht::Mandant()).IsZero()) m_ZEDatum = m_WSTDatum = {};
  return true;
}

// With the VAT of its net sums. But after a new rate a down payment also corrects the VAT of those before it: a part of
// it has as much of that.
void Y_AbschlagZahlungsEntry::Besteuere(Zahlung& zahlung, const Zahlung& ganze, Y_LumoAnsicht ansicht) const {
  const Y_MwstSettings* const mwst = GetBerechneteMwst();
  const Y_MwstBerechner rechner(GetWaehrungIntern(ansicht));
  // nachSatz is the whole by rates alone; what its real gross has beyond that is the correction. A
  // whole of 1000 net and 1200 gross at 19 % has 1190 by rate, so a part of 500 net gets 595 plus
  // half of the 10, that is 600.
  Zahlung nachSatz = ganze;
  for (Zahlung* const eine : {&zahlung, &nachSatz}) {
    rechner.GetBruttoBetrag(eine->Netto, mwst, eine->Brutto);
    rechner.GetSkontofaehigenBruttoBetrag(eine->Netto, mwst, eine->SkontoBrutto);
    rechner.GetBruttoBetrag(eine->DienstNetto, mwst, eine->DienstBrutto);
  }
  if (ganze.Netto.GetNettoSumme().IsZero()) return;
  const double teil = zahlung.Netto.GetNettoSumme().ToDouble() / ganze.Netto.GetNettoSumme().ToDouble();
  for (Y_Currency Zahlung::* const brutto : {&Zahlung::Brutto, &Zahlung::SkontoBrutto, &Zahlung::DienstBrutto})
    zahlung.*brutto += Y_Preis((ganze.*brutto - nachSatz.*brutto).ToDouble() * teil, GetWaehrungIntern(ansicht));
}

// Services keep their share of the net amount.
bool Y_AbschlagZahlungsEntry::Adjust(Zahlung& zahlung, Y_Currency brutto, Y_LumoAnsicht ansicht) const {
  const Y_Waehrung* waehrung = GetWaehrungIntern(ansicht);
  const Zahlung ganze = zahlung;
  const Y_Currency bisher = ganze.Netto.GetNettoSumme();
  Y_BruttoZielwertController controller(GetBerechneteMwst(), waehrung);
  // A gross of zero gives no proportions to scale, so the net is worked out from the new amount.
  // It is open to cash discount in full or not at all.
  if (zahlung.Brutto.IsZero()) {
    const Y_Currency netto = GetNettoAnteil(brutto, ansicht);
    zahlung.Netto = Y_NettoSummenListe::CreateFromBetrag(m_mwstKey, netto,
                                                         zahlung.Netto.IsKomplettSkontoFaehig() ? netto : Y_Currency());
    // GetZweitenMwstKey reads m_berechnet, which still has its old net sums here: the callers pass
    // a copy or m_erhalten.
    if (m_doppel)
      for (Y_NettoSummenListEntry& summe : zahlung.Netto) summe.IdMwst2 = GetZweitenMwstKey();
  } else if (!controller.PasseNettoSummenAn(brutto, zahlung.Brutto, zahlung.Netto))
    return YReportError(controller.GetError());
  Y_ZielwertController verteiler(waehrung);
  // A net that falls from 1000 to 800 takes services of 200 to 160. Without a net before there is
  // no ratio.
  if (!bisher.IsZero())
    zahlung.DienstNetto.ReduceNettoSumme(verteiler, Y_Percent::CalcPercent(zahlung.Netto.GetNettoSumme(), bisher));
  // Besteuere sets a gross by rates, which can miss the wanted amount by a rounding, so the wanted
  // one is written afterwards. DivideKorrektur reads it and has to come last.
  Besteuere(zahlung, ganze, ansicht);
  zahlung.Brutto = brutto;
  DivideKorrektur(zahlung, ganze, ansicht);
  return true;
}

void Y_AbschlagZahlungsEntry::DivideKorrektur(Zahlung& zahlung, const Zahlung& ganze, Y_LumoAnsicht ansicht) const {
  // Applies only to a whole with a gross but no net amount. If it has 20 gross and 8 for services,
  // a part of 5 is a quarter and gets 2. The gross is the divisor, so zero leaves here.
  if (!ganze.Netto.GetNettoSumme().IsZero() || ganze.Brutto.IsZero()) return;
  const double teil = zahlung.Brutto.ToDouble() / ganze.Brutto.ToDouble();
  for (Y_Currency Zahlung::* const brutto : {&Zahlung::SkontoBrutto, &Zahlung::DienstBrutto})
    zahlung.*brutto = Y_Preis((ganze.*brutto).ToDouble() * teil, GetWaehrungIntern(ansicht));
}

// ---- Text and grid

bool Y_AbschlagZahlungsEntry::GetStdDruckText(Y_MultiLanguageRTFText& text) const {
  return MakeLangText(Y_AbschlagsZahlungsEntryTextManager(this), text);
}
bool Y_AbschlagZahlungsEntry::ContainsCriticalTMLangText() const {
  return Y_AbschlagsZahlungsEntryTextManager(this).ContainsCriticalTMLangText();
}

// The head of the key picks one of two dates, and the rest is left to the date. For another head
// the base class gets the key unsplit.
bool Y_AbschlagZahlungsEntry::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                                 Y_FieldContainerInfo* info) const {
  Y_LStringW kopf, rest;
  Y_FieldContainerItem::SplitKey(key, kopf, rest);
  Y_QuendPrinting::Y_DateValue datum;
  if (Y_FieldContainerItem::CompareKeys(kopf, Y_SumTabEntryTextManager::ZahlungsEingangsDatum)) datum.Set(m_ZEDatum);
  else if (Y_FieldContainerItem::CompareKeys(kopf, Y_SumTabEntryTextManager::WertstellungsDatum)) datum.Set(m_WSTDatum);
  else return Y_BelegAbzugZeile::FillFieldContainer(key, item, info);
  return datum.FillFieldContainer(rest, item, info);
}

// ---- Stored forms

void Y_AbschlagZahlungsEntry::DeriveNettoSummen(Y_LumoAnsicht ansicht) {
  // Key and gross amounts must be loaded already. Both sets are filled, whichever counts. Services
  // get no discountable net, as no discountable gross is kept for them.
  for (Zahlung* zahlung : {&m_berechnet[ansicht], &m_erhalten[ansicht]}) {
    zahlung->Netto = CreateFromBruttoSummen(m_mwstKey, zahlung->Brutto, zahlung->SkontoBrutto, ansicht);
    zahlung->DienstNetto = CreateFromBruttoSummen(m_mwstKey, zahlung->DienstBrutto, {}, ansicht);
  }
}

// The fields have no names here, so their order tells them apart. Even the mixed order of billed
// and received gross amounts must stay, or stored records are misread.
void Y_AbschlagZahlungsEntry::Fields(Y_Fields& f) {
  Y_BelegAbzugZeile::Fields(f);
  const int version = f.Version(StaticClassName(), 8);
  f({}, m_doppel, 6);
  f({}, m_belegId);
  f({}, m_mwstKey);
  f({}, m_ZEDatum, 4);
  f({}, m_WSTDatum, 5);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    f({}, m_berechnet[ansicht].SkontoBrutto);
    f({}, m_erhalten[ansicht].Brutto);
    f({}, m_berechnet[ansicht].Brutto);
    f({}, m_erhalten[ansicht].SkontoBrutto);
  }
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) f({}, m_abzug[ansicht], 2);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    f({}, m_berechnet[ansicht].DienstBrutto, 3);
    f({}, m_erhalten[ansicht].DienstBrutto, 3);
  }
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    for (Zahlung* zahlung : {&m_berechnet[ansicht], &m_erhalten[ansicht]}) {
      f({}, zahlung->Netto, 7);
      f({}, zahlung->DienstNetto, 7);
    }
    // Comes after the key and the gross amounts, from which it calculates. After a failed read
    // nothing is derived from half-filled fields.
    if (version < 7 && !f.HasFailed()) DeriveNettoSummen(ansicht);
    f({}, m_gefordert[ansicht], 8);
  }
  f({}, m_zeMode);
}

void Y_AbschlagZahlungsEntry::Exchange(Y_Fields& f) {
  Y_BelegAbzugZeile::Exchange(f);
  const int version = f.Version(StaticLowerClassName(), 2, f.Required);
  f(L"belegid", m_belegId);
  f(L"doppel", m_doppel);
  // Only written; on reading, the key comes from mwstkey below. That has to happen before the
  // loop, as DeriveNettoSummen uses the key.
  f.WriteOnly(L"mwstkeyid", m_mwstKey);
  f(L"zedatum", m_ZEDatum);
  f(L"wstdatum", m_WSTDatum);
  ExchangeMwstKey(f, L"mwstkey", m_mwstKey, Y_LStringW());
  f(L"zemode", m_zeMode);
  for (const Y_LumoAnsicht ansicht : y_gpZuerst) {
    Zahlung& berechnet = m_berechnet[ansicht];
    Zahlung& erhalten = m_erhalten[ansicht];
    f(YKey(ansicht, L"betragbrutto"), berechnet.Brutto, f.Required);
    f(YKey(ansicht, L"skontofaehigerbetragbrutto"), berechnet.SkontoBrutto);
    f(YKey(ansicht, L"dienstleistungsanteilbruttobetrag"), berechnet.DienstBrutto);
    f(YKey(ansicht, L"zebetragbrutto"), erhalten.Brutto);
    f(YKey(ansicht, L"zeabzugsbetragbrutto"), m_abzug[ansicht]);
    f(YKey(ansicht, L"skontofaehigerzebetragbrutto"), erhalten.SkontoBrutto);
    f(YKey(ansicht, L"zedienstleistungsanteilbruttobetrag"), erhalten.DienstBrutto);
    // Version 1 is read without net sums, so they are derived from the gross amounts just read.
    // Going on would ask for net fields that are required.
    if (version == 1) {
      DeriveNettoSummen(ansicht);
      continue;
    }
    f(YKey(ansicht, L"betraegenetto"), berechnet.Netto, f.Required | f.InSequence);
    f(YKey(ansicht, L"dienstleistungsbetraegenetto"), berechnet.DienstNetto, f.Required | f.InSequence);
    f(YKey(ansicht, L"zebetraegenetto"), erhalten.Netto, f.Required | f.InSequence);
    f(YKey(ansicht, L"zedienstleistungsbetraegenetto"), erhalten.DienstNetto, f.Required | f.InSequence);
    f(YKey(ansicht, L"gefordertjemwst"), m_gefordert[ansicht], f.InSequence);
  }
}
