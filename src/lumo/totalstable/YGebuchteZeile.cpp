/*
 * Completes and transfers how a surcharge or deduction is booked and taxed. The Complete methods
 * let Y_BelegManager settle the stored IDs in place, with the document's settings or table as
 * context. The Exchange methods translate between IDs and short names; on loading, a name without
 * a matching record ends as "no entry", with a hint to the user where a name was given.
 */
#include "lumo/totalstable/YGebuchteZeile.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/totalstable/YSatzName.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YStammdaten.h"

bool Y_GebuchteZeile::SetSummenBezug(const Y_AtZuAbschlagsSummenBezug& bezug) {
  if (!GetSumTab()) return false;
  if (bezug == m_bezug) return true;
  m_bezug = bezug;  // also when the document has no such sum
  // GetBezugsSumme() takes no argument, so the new reference has to be stored before it is asked.
  // A result of false can therefore mean that the reference has changed but the start amount has
  // not.
  const auto summe = GetBezugsSumme();
  return summe && SetAusgangsBetragTo(summe->Gp, summe->Mandant);
}

std::optional<Y_JeAnsicht<Y_Currency>> Y_GebuchteZeile::GetEndBetraege(const ISumTabEntry* zeile) {
  if (!zeile) return std::nullopt;
  return YJeAnsicht([&](Y_LumoAnsicht ansicht) { return zeile->GetEndBetrag(ansicht); });
}

bool Y_GebuchteZeile::CompleteMwstKeys() {
  Y_Error hinweise;
  const bool ergaenzt = Y_BelegManager::GetResultingMwstSettings(GetMwstSettings(), m_mwst, m_mwst2, hinweise);
  // Hints are passed on even if the keys could not be completed.
  YGetActiveErrorHandler().HandleHints(hinweise);
  return ergaenzt;
}

bool Y_GebuchteZeile::CompleteKonten() {
  return Y_BelegManager::GetResultingErloesKonto(GetSumTab(), m_erloesKonto, m_erloesKonto) &&
         Y_BelegManager::GetResultingKostenStelle(GetSumTab(), m_kostenStelle, m_kostenStelle);
}

void Y_GebuchteZeile::ExchangeIds(Y_Fields& f, bool mitMwst2) {
  f.WriteOnly(L"erloeskontoid", m_erloesKonto);
  f.WriteOnly(L"fibukostenstelleid", m_kostenStelle);
  f.WriteOnly(L"mwstkeyid", m_mwst);
  // ExchangeMwstKeys reads this ID back when the second short name is empty.
  if (mitMwst2) f.WriteOnly(L"mwstkey2id", m_mwst2);
  f.WriteOnly(L"warengruppeid", m_warenGruppe);
}

void Y_GebuchteZeile::SetNone(Y_ID& kid, const X_String& fremd, const Y_LStringW& hinweis) {
  // Null means there is nothing to replace, and kid stays. Otherwise it becomes "no entry", but an
  // empty text does so silently: there is no name to quote in a hint.
  if (fremd.IsNull()) return;
  kid = Y_KidFactory::GetKidKeinenEintrag();
  if (!fremd.GetValue().IsEmpty()) YGetActiveErrorHandler().HandleHint(hinweis, {YExcerpt(fremd.GetValue())});
}

void Y_GebuchteZeile::ExchangeKonten(Y_Fields& f, const X_String& keiner) {
  SetNone(m_warenGruppe, YExchangeSatz(f, L"warengruppe", YGetWarenGruppenServer(), m_warenGruppe, keiner),
          L"ERF_HINT_WARENGRUPPE_SET_TO_NULL");
  SetNone(m_erloesKonto, YExchangeSatz(f, L"erloeskonto", YGetErloesKontenServer(), m_erloesKonto, keiner),
          L"ERF_HINT_ERLOESKONTO_SET_TO_NULL");
  SetNone(m_kostenStelle, YExchangeSatz(f, L"fibukostenstelle", YGetFIBUKostenStelleServer(), m_kostenStelle, keiner),
          L"ERF_HINT_FIBUKOSTENSTELLE_SET_TO_NULL");
}

void Y_GebuchteZeile::ExchangeMwstKeys(Y_Fields& f, const X_String& keiner) {
  // On loading the name in the data decides, on writing the line's own first key. The one name
  // then stands for both keys, so a different second key is not written in this case.
  if (f.IsLoading() ? f.GetText(L"mwstkey") == s_alleKurzBez : GiltFuerAlleMwstKeys()) {
    f.WriteOnly(L"mwstkey", s_alleKurzBez);
    f.WriteOnly(L"mwstkey2", s_alleKurzBez);
    if (f.IsLoading()) m_mwst = m_mwst2 = Y_KidFactory::GetKidAlleEintraege();
    return;
  }
  ExchangeMwstKey(f, L"mwstkey", m_mwst, keiner);
  const Y_LStringW zweiter = f.GetText(L"mwstkey2");
  if (Y_ID genannter; f.IsLoading() && zweiter.IsEmpty()) {
    f(L"mwstkey2id", genannter);
    // The second key is taken over only if the settings find it. Otherwise m_mwst2 keeps its
    // value.
    if (GetMwstSettings() && GetMwstSettings()->FindMwstKey(zweiter, genannter)) m_mwst2 = genannter;
    return;
  }
  // Reached when the first key is a single one. The name of "all entries" is then not looked up as
  // a second key, and m_mwst2 stays as it was.
  if (f.IsLoading() && zweiter == s_alleKurzBez) return;
  ExchangeMwstKey(f, L"mwstkey2", m_mwst2, keiner);
}
