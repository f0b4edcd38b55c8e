/*
 * Keeps the tax line of one VAT key, whose amount follows from the net amount and the rate until a
 * rounding difference is added to it. Such an adjustment is recorded per view in m_anpassung, and
 * the VAT itself changes through AddZurMwst. When the net amount or the rate is set anew, the
 * adjustment is dropped and the table is asked to balance again, which has to happen while the
 * record of it still exists. The stored forms derive what older records lack from the VAT
 * settings, once the key is known.
 */
#include "lumo/totalstable/YMwstSummenEntry.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/process/YZuAbschlagInfoManager.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/trade/YGeldServer.h"

void Y_MwstSummenEntry::SetIdMwstKey(const Y_ID& key) {
  if (key == m_mwstKey) return;
  m_mwstKey = key;
  m_kurzBez = GetMwstKeyKurzBez();
}

bool Y_MwstSummenEntry::GetStdDruckText(Y_MultiLanguageRTFText& texte) const {
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    Y_SingleLanguageRTFText text(GetIsoSprachCode(ansicht));
    if (GetMwstSettings()) GetMwstSettings()->GetMwstDruckText(text, m_mwstKey);
    texte.AddText(text);
  }
  return true;
}

void Y_MwstSummenEntry::LabelBySettings() {
  Y_MultiLanguageRTFText text;
  GetStdDruckText(text);
  SetMultiLanguageDruckTxt(text);
}

void Y_MwstSummenEntry::LabelBySettings(const Y_SumTab& table, const Y_MwstSettings& vorher) {
  for (ISumTabEntry* const zeile : table) {
    Y_MwstSummenEntry* const mwst = zeile->GetMwstSummenEntry();
    const auto istGetippt = [&](Y_LumoAnsicht ansicht) {
      const Y_LStringW sprache = mwst->GetIsoSprachCode(ansicht);
      Y_LStringW standard, text;
      vorher.GetMwstDruckText(standard, sprache, mwst->m_mwstKey);
      mwst->m_druckText.GetText(sprache, text, NoError());
      return text != standard;
    };
    // The null test has to come first, as istGetippt dereferences mwst. One typed text, in either
    // view, keeps both. The new label comes from GetMwstSettings, so the table needs its new
    // settings before this call.
    if (mwst && std::ranges::none_of(y_beideAnsichten, istGetippt)) mwst->LabelBySettings();
  }
}

Y_LStringW Y_MwstSummenEntry::GetMwstKeyKurzBez(const Y_ID& key) {
  return YGetMWSTKeySystemServer().GetKurzBez(key).GetValue();
}

Y_Prozent Y_MwstSummenEntry::GetMwstKeyProzent(const Y_MwstSettings* settings, const Y_ID& key) {
  Y_Prozent satz;
  if (settings && !settings->GetMwstProzent(satz, key)) YReportError(L"ERF_ERR_CALCULATING_MWSTSATZ");
  return satz;
}

// ---- Parts of the amount taxed

Y_Currency Y_MwstSummenEntry::GetSkontofaehigenAnteilBrutto(Y_LumoAnsicht ansicht) const {
  return GetAnteilBrutto(ansicht, m_skontoFaehig[ansicht]);
}

Y_Currency Y_MwstSummenEntry::GetDienstleistungsAnteilBrutto(Y_LumoAnsicht ansicht) const {
  return GetAnteilBrutto(ansicht, m_dienstleistung[ansicht]);
}

// The whole amount has the whole VAT, also the cent by which that was adjusted.
Y_Currency Y_MwstSummenEntry::GetAnteilBrutto(Y_LumoAnsicht ansicht, Y_Currency netto) const {
  // With 100.00 net, 19 % and a tax adjusted to 19.01, the whole gives 119.01, but a part of 50.00
  // gives 59.50 from the rate alone. Parts therefore need not add up to the gross amount.
  return netto == GetAusgangsBetrag(ansicht)
             ? GetEndBetrag(ansicht)
             : Y_MwstBerechner(GetWaehrungIntern(ansicht)).GetBruttoBetrag(netto, m_prozent);
}

bool Y_MwstSummenEntry::SetSkontofaehigenAnteilNetto(const Y_Currency& gp, const Y_Currency& mandant) {
  m_skontoFaehig = {gp, mandant};
  return true;
}

bool Y_MwstSummenEntry::SetDienstleistungsAnteilNetto(const Y_Currency& gp, const Y_Currency& mandant) {
  m_dienstleistung = {gp, mandant};
  return true;
}

// ---- Adjusted VAT

// In a currency of its own the other view is not round, and taxed at the rate: a cent would be four forints there.
bool Y_MwstSummenEntry::SetAnpassungsBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) {
  const bool beide = YIsSameMoney(GetWaehrungIntern(ansicht), GetWaehrungIntern(ansicht.Andere()));
  // An unset adjustment counts as 0 in the sum and is set afterwards, so adding 0 is enough to
  // make IsAngepasst true. Only the given view is recorded, even where the VAT of both changes.
  m_anpassung[ansicht] = m_anpassung[ansicht].GetValue() + betrag;
  return AddZurMwst(YJeAnsicht([&](Y_LumoAnsicht a) { return beide || a == ansicht ? betrag : Y_Currency(); }));
}

bool Y_MwstSummenEntry::SetAnpassungsBetragTo(const Y_JeAnsicht<Y_Currency>& betraege) {
  for (const Y_LumoAnsicht a : y_beideAnsichten) m_anpassung[a] = m_anpassung[a].GetValue() + betraege[a];
  return AddZurMwst(betraege);
}

bool Y_MwstSummenEntry::AddZurMwst(const Y_JeAnsicht<Y_Currency>& betraege) {
  // Nothing to add leaves m_absolut as it is, so an adjustment of 0 does not fix the amounts.
  if (betraege == Y_JeAnsicht<Y_Currency>()) return true;
  m_absolut = true;  // its amounts stay when the totals are added up
  // Calls the base class by name, because the override with two amounts refuses every call.
  return Y_SumTabEntry::SetZuschlagBetragTo(GetZuschlagBetrag(Y_LumoAnsicht::Gp()) + betraege.Gp,
                                            GetZuschlagBetrag(Y_LumoAnsicht::Mandant()) + betraege.Mandant);
}

// Only the difference is converted. The VAT itself follows from the net amount of each view, and unit prices rounded to
// cents can bring these far apart.
bool Y_MwstSummenEntry::AddZurMwst(Y_LumoAnsicht ansicht, Y_Currency betrag) {
  const auto anderer = betrag.IsZero() ? Y_Currency() : BerechneConvertiertenPreis(ansicht, betrag);
  // Without a conversion nothing is changed and the answer is false. A difference of 0 needs no
  // rate of exchange and succeeds.
  return anderer && AddZurMwst(YJeAnsicht([&](Y_LumoAnsicht a) { return a == ansicht ? betrag : *anderer; }));
}

void Y_MwstSummenEntry::RequestAusgleich() {
  if (IsAngepasst() && GetSumTab()) GetSumTab()->RequestAusgleich();
}

bool Y_MwstSummenEntry::DoAfterDelete() {
  RequestAusgleich();
  return true;
}

void Y_MwstSummenEntry::ResetAnpassungsBetrag() {
  Y_Prozent satz = m_prozent;
  Y_BelegManager::GetResultingMwstProzent(GetMwstSettings(), m_mwstKey, satz);  // reports a key without rate
  SetZuschlagProzentTo(satz);
}

bool Y_MwstSummenEntry::SetZuschlagProzentTo(const Y_Prozent& prozent) {
  if (!Y_SumTabEntry::SetZuschlagProzentTo(prozent)) return false;
  // Has to precede the clearing below: RequestAusgleich does nothing once IsAngepasst is false.
  RequestAusgleich();
  m_anpassung = {};
  ChangeZuschlagProzentTo(prozent);  // also at the same rate
  return true;
}

bool Y_MwstSummenEntry::SetZuschlagBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) {
  if (IsAngepasst(ansicht)) return AddZurMwst(ansicht, betrag - GetZuschlagBetrag(ansicht));
  return YForbiddenCall(StaticClassName());
}

bool Y_MwstSummenEntry::SetZuschlagBetragTo(const Y_Currency&, const Y_Currency&) {
  return YForbiddenCall(StaticClassName());
}

bool Y_MwstSummenEntry::SetAusgangsBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) {
  // The same amount again keeps the adjustment. Another one drops it in both views, before the
  // base class takes the new amount.
  if (IsAngepasst() && betrag != GetAusgangsBetrag(ansicht)) ResetAnpassungsBetrag();
  return Y_SumTabEntry::SetAusgangsBetragTo(ansicht, betrag);
}

// A new rate of exchange leaves the company's adjustment, and a typed price in his currency that of the customer.
bool Y_MwstSummenEntry::SetAusgangsBetragTo(const Y_Currency& gp, const Y_Currency& mandant) {
  const Y_JeAnsicht<Y_Currency> neu{gp, mandant};
  const auto bleibt = [&](Y_LumoAnsicht ansicht) { return neu[ansicht] == m_betraege[ansicht].Ausgang; };
  if (!IsAngepasst() || std::ranges::all_of(y_beideAnsichten, bleibt))
    return Y_SumTabEntry::SetAusgangsBetragTo(gp, mandant);
  // Saved first, because ResetAnpassungsBetrag clears both views. If the customer's amount goes
  // from 100.00 to 102.00 and the company's stays at 84.00, only the company's 0.01 is kept and
  // added again below.
  const auto bleibende = YJeAnsicht([&](Y_LumoAnsicht a) { return bleibt(a) ? m_anpassung[a] : X_Currency(); });
  ResetAnpassungsBetrag();
  // A null one is skipped, as adding 0 would mark its view as adjusted.
  return Y_SumTabEntry::SetAusgangsBetragTo(gp, mandant) && std::ranges::all_of(y_beideAnsichten, [&](auto ansicht) {
           return bleibende[ansicht].IsNull() || SetAnpassungsBetragTo(ansicht, bleibende[ansicht].GetValue());
         });
}

// ---- Stored forms

void Y_MwstSummenEntry::DeriveFlags() {
  const Y_MwstSettings* settings = GetMwstSettings();
  m_UsedFor$13 = settings && settings->Is$13MwstBerechnungAktiv() && m_mwstKey == settings->GetParagraph13MWSTKeyID();
  // Without settings m_aktiv keeps its value, whereas the flag above becomes false.
  if (settings) m_aktiv = !settings->IsOhneMwstBerechnung();
}

void Y_MwstSummenEntry::Fields(Y_Fields& f) {
  Y_SumTabEntry::Fields(f);
  // The fields have no names here, so their order is the layout. The number after a field is the
  // version that brought it: a record of version 5 has no m_UsedForDoppel.
  const int version = f.Version(StaticClassName(), 6);
  f({}, m_aktiv, 2);
  f({}, m_UsedForDoppel, 6);
  f({}, m_mwstKey);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) f({}, m_anpassung[ansicht], 3);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) f({}, m_skontoFaehig[ansicht]);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) f({}, m_dienstleistung[ansicht], 5);
  f({}, m_UsedFor$13, 4);
  // Needs the key read above. For versions 2 and 3 it also replaces the m_aktiv just read, if
  // there are settings.
  if (version < 4 && !f.HasFailed()) DeriveFlags();
}

void Y_MwstSummenEntry::Exchange(Y_Fields& f) {
  Y_SumTabEntry::Exchange(f);
  const int version = f.Version(StaticLowerClassName(), 2, f.Required);
  for (const Y_LumoAnsicht a : y_beideAnsichten) f(YKey(a, L"skontofaehigeranteil"), m_skontoFaehig[a], f.Required);
  for (const Y_LumoAnsicht a : y_beideAnsichten) f(YKey(a, L"dienstleistungsanteil"), m_dienstleistung[a]);
  for (const Y_LumoAnsicht a : y_beideAnsichten) f(YKey(a, L"anpassungsbetrag"), m_anpassung[a]);
  f.WriteOnly(L"mwstkeyid", m_mwstKey);
  f(L"aktiv", m_aktiv);
  f(L"doppel", m_UsedForDoppel);
  f(L"par13", m_UsedFor$13);
  ExchangeMwstKey(f, L"mwstkey", m_mwstKey, {});
  if (version == 1) DeriveFlags();
  // A rate that came with the line is kept, even if the settings now have another for its key.
  if (f.IsLoading() && !f.HasFailed() &&
      f.GetText(L"zuschlagprozent").IsEmpty())  // another program names the key alone
    Y_BelegManager::GetResultingMwstProzent(GetMwstSettings(), m_mwstKey, m_prozent);
}

Y_SumTabEntry::Zellen Y_MwstSummenEntry::GetZellen(Y_LumoAnsicht ansicht) const {
  // Starts from empty cells rather than those of the base class, so a mode not set here has the
  // default of Zellen.
  Zellen zellen;
  zellen.Info = Y_ZuAbschlagInfoManager::GetSymbole({.error = HasError(), .angepasst = IsAngepasst(ansicht)});
  zellen.Prozent = std::abs(m_prozent.GetValue());
  zellen.VorzeichenMode = Leer;
  zellen.Betrag = GetZuschlagBetrag(ansicht);
  zellen.Sichtbar = m_aktiv;
  return zellen;
}
