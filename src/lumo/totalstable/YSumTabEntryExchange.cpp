/*
 * Writes a totals line to an exchange item and reads it back, also from programs that leave values
 * out. Loading first takes what is named, then completes the amounts of each view, and then reads
 * the print text. VAT keys are exchanged by short name and checked against the settings of the
 * document.
 */
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/totalstable/YSumTabEntry.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YGeldServer.h"

Y_EXCHANGE_OF_FIELDS(Y_SumTabEntry, Exchange)

void Y_SumTabEntry::Exchange(Y_Fields& f) {
  f.Version(StaticLowerClassName(), 2, f.Required, 2);
  f.WriteOnly(L"sumtabentryerror", m_fehler.GetT());
  f(L"kurzbezeichnung", m_kurzBez);
  // The id is read into a copy, so a line that already has a valid one keeps it. Otherwise it
  // takes the id read, or a new one if that is not valid.
  Y_ID kid = m_kid;
  f(L"summenid", kid);
  if (f.IsLoading() && !m_kid.IsValid()) m_kid = kid.IsValid() ? kid : Y_KidFactory::GetNewKid();
  f(L"verrechnet", m_verrechnet);
  f(L"isabsolut", m_absolut);
  f(L"isabschlag", m_abschlag);
  f.Property(L"zuschlagprozent", m_prozent, &Y_Prozent::GetValue, &Y_Prozent::SetValue);
  if (f.IsLoading() && m_verrechnet && !m_absolut && f.GetText(L"zuschlagprozent").IsEmpty())
    return f.Fail(L"YAPPFW_ERR_MISSING_XVALUE", {L"zuschlagprozent"});  // the goods cost less already: no sum tells it
  for (const Y_LumoAnsicht ansicht : y_gpZuerst) {
    Betraege& betraege = m_betraege[ansicht];
    for (const auto& [key, betrag] : {std::pair{Y_LStringW(L"ausgangsbetrag"), &betraege.Ausgang},
                                      {L"endbetrag", &betraege.Ende},
                                      {L"zuschlagsbetrag", &betraege.Zuschlag}}) {
      f(YKey(ansicht, key), *betrag);
      if (f.IsLoading()) *betrag = Runde(ansicht, *betrag);  // it may come from another program
    }
  }
  // A second pass, because a gap in one view may be filled from the other, which must have been
  // read by then.
  if (f.IsLoading())
    for (const Y_LumoAnsicht ansicht : y_gpZuerst) CompleteBetraege(f, ansicht);
  f(L"langbezeichnung", m_druckText, f.InSequence);
  // A text that was delivered must not be replaced by a generated one at the next read.
  if (f.Has(L"langbezeichnung")) m_dirty.ResetState(DirtyText);
}

// What another program leaves out follows from the rest: an own amount from the sums around it, or from the other view.
void Y_SumTabEntry::CompleteBetraege(Y_Fields& f, Y_LumoAnsicht ansicht) {
  using Genannt = std::optional<Y_Currency>;
  const auto lies = [&](Y_LumoAnsicht von, const Y_LStringW& key, Y_Currency betrag) {
    // The amount alone cannot tell a missing value from a zero that was sent, so the field's text
    // decides.
    return f.GetText(YKey(von, key)).IsEmpty() ? Genannt() : betrag;
  };
  const auto getAusgang = [&](Y_LumoAnsicht von) { return lies(von, L"ausgangsbetrag", m_betraege[von].Ausgang); };
  const auto getEnde = [&](Y_LumoAnsicht von) { return lies(von, L"endbetrag", m_betraege[von].Ende); };
  const auto getZuschlag = [&](Y_LumoAnsicht von) {
    const Genannt zuschlag = lies(von, L"zuschlagsbetrag", m_betraege[von].Zuschlag);
    // A start of 100 and an end of 90 give -10. A settled line is left out, since its end equals
    // its start and the difference would say nothing.
    return zuschlag || m_verrechnet || !getAusgang(von) || !getEnde(von) ? zuschlag : *getEnde(von) - *getAusgang(von);
  };
  const auto rechneUm = [&](const Genannt& anderer) {
    return anderer ? BerechneConvertiertenPreis(ansicht.Andere(), *anderer) : anderer;
  };

  Betraege& betraege = m_betraege[ansicht];
  // The start comes first, because the own amount by percentage and the end amount build on it. If
  // the other view has none or the conversion fails, the value stays.
  if (!getAusgang(ansicht)) betraege.Ausgang = rechneUm(getAusgang(ansicht.Andere())).value_or(betraege.Ausgang);
  if (const Genannt zuschlag = getZuschlag(ansicht)) betraege.Zuschlag = *zuschlag;
  else if (!m_absolut) BerechneZuschlagBetrag(ansicht);
  else betraege.Zuschlag = rechneUm(getZuschlag(ansicht.Andere())).value_or(betraege.Zuschlag);
  if (!getEnde(ansicht)) BerechneEndBetrag(ansicht);
  // Skipped for a zero start, from which no percentage can be derived.
  if (f.GetText(L"zuschlagprozent").IsEmpty() && !betraege.Ausgang.IsZero()) BerechneZuschlagProzent(ansicht);
}

void Y_SumTabEntry::ExchangeMwstKey(Y_Fields& f, const Y_LStringW& key, Y_ID& kid, const X_String& keiner) {
  if (Y_ID genannter; f.IsLoading() && GetMwstSettings()) {
    // Read into a local id, so kid stays unchanged when the settings know no such key and the
    // general lookup below takes over.
    f(key + L"id", genannter);
    if (GetMwstSettings()->FindMwstKey(f.GetText(key), genannter)) {
      kid = genannter;
      return;
    }
  }
  const auto& server = YGetMWSTKeySystemServer();
  const X_String fremd = f.ShortName(key, server, kid, f.Required, keiner);
  if (!f.IsLoading() || f.HasFailed()) return;
  if (!fremd.IsNull()) return f.Fail(L"ERF_ERR_MWST_NOT_FOUND_KEY", {YExcerpt(fremd.GetValue())});
  if (GetAbschlagZahlungsEntry()) return;  // it names the VAT of the down payment
  // The system server knows more keys than a document may use, so a key found there must still be
  // supported by the settings.
  if (GetMwstSettings() && GetMwstSettings()->SupportsMwstKey(kid)) return;
  f.Fail(L"ERF_ERR_MWST_SETTINGS_NOT_SUPPORTED", {YExcerpt(server.GetKurzBez(kid).GetValue())});
}
