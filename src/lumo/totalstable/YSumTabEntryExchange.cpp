#include "lumo/checkers/YMwstSettings.h"
#include "lumo/totalstable/YSumTabEntry.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YGeldServer.h"

Y_EXCHANGE_OF_FIELDS(Y_SumTabEntry, Exchange)

void Y_SumTabEntry::Exchange(Y_Fields& f) {
  f.Version(StaticLowerClassName(), 2, f.Required, 2);
  f.WriteOnly(L"sumtabentryerror", m_fehler.GetT());
  f(L"kurzbezeichnung", m_kurzBez);
  Y_ID kid = m_kid;
  f(L"summenid", kid);
  if (f.IsLoading() && !m_kid.IsValid()) m_kid = kid.IsValid() ? kid : Y_KidFactory::GetNewKid();
  f(L"verrechnet", m_verrechnet);
  f(L"isabsolut", m_absolut);
  f(L"isabschlag", m_abschlag);
  f.Property(L"zuschlagprozent", m_prozent, &Y_Prozent::GetValue, &Y_Prozent::SetValue);
  for (const Y_LumoAnsicht ansicht : y_gpZuerst) {
    Betraege& betraege = m_betraege[ansicht];
    for (const auto& [key, betrag] : {std::pair{Y_LStringW(L"ausgangsbetrag"), &betraege.Ausgang},
                                      {L"endbetrag", &betraege.Ende},
                                      {L"zuschlagsbetrag", &betraege.Zuschlag}}) {
      f(YKey(ansicht, key), *betrag);
      if (f.IsLoading()) *betrag = Runde(ansicht, *betrag);  // it may come from another program
    }
    if (f.IsLoading()) CompleteBetraege(f, ansicht);
  }
  f(L"langbezeichnung", m_druckText, f.InSequence);
  if (f.Has(L"langbezeichnung")) m_dirty.ResetState(DirtyText);
}

// What another program leaves out follows from the rest.
void Y_SumTabEntry::CompleteBetraege(Y_Fields& f, Y_LumoAnsicht ansicht) {
  const auto fehlt = [&](const Y_LStringW& key) { return f.GetText(key).IsEmpty(); };
  const bool ohneEnde = fehlt(YKey(ansicht, L"endbetrag"));
  Betraege& betraege = m_betraege[ansicht];
  if (fehlt(YKey(ansicht, L"zuschlagsbetrag"))) {
    if (!ohneEnde && !fehlt(YKey(ansicht, L"ausgangsbetrag"))) betraege.Zuschlag = betraege.Ende - betraege.Ausgang;
    else if (!m_absolut) BerechneZuschlagBetrag(ansicht);
  }
  if (ohneEnde) BerechneEndBetrag(ansicht);
  if (fehlt(L"zuschlagprozent") && !betraege.Ausgang.IsZero()) BerechneZuschlagProzent(ansicht);
}

void Y_SumTabEntry::ExchangeMwstKey(Y_Fields& f, const Y_LStringW& key, Y_ID& kid, const X_String& keiner) {
  if (Y_ID genannter; f.IsLoading() && GetMwstSettings()) {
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
  if (GetMwstSettings() && GetMwstSettings()->SupportsMwstKey(kid)) return;
  f.Fail(L"ERF_ERR_MWST_SETTINGS_NOT_SUPPORTED", {YExcerpt(server.GetKurzBez(kid).GetValue())});
}
