#include "lumo/totalstable/YGebuchteZeile.h"

#include "lumo/managers/YBelegManager.h"
#include "lumo/totalstable/YSumTabItem.h"
#include "platform/trade/YStammdaten.h"

bool Y_GebuchteZeile::SetSummenBezug(const Y_AtZuAbschlagsSummenBezug& bezug) {
  if (!GetSumTab()) return false;
  if (bezug == m_bezug) return true;
  m_bezug = bezug;
  const auto summe = GetBezugsSumme();
  return summe && SetAusgangsBetragTo(summe->Gp, summe->Mandant);
}

std::optional<Y_JeAnsicht<Y_Currency>> Y_GebuchteZeile::GetEndBetraege(const ISumTabEntry* zeile) {
  if (!zeile) return std::nullopt;
  return YJeAnsicht([&](Y_LumoAnsicht ansicht) { return zeile->GetEndBetrag(ansicht); });
}

bool Y_GebuchteZeile::ErgaenzeMwstKeys() {
  Y_Error hinweise;
  const bool ergaenzt = Y_BelegManager::GetResultingMwstSettings(GetMwstSettings(), m_mwst, m_mwst2, hinweise);
  YGetActiveErrorHandler().HandleHints(hinweise);
  return ergaenzt;
}

bool Y_GebuchteZeile::ErgaenzeKonten() {
  return Y_BelegManager::GetResultingErloesKonto(GetSumTab(), Y_ID(m_erloesKonto), m_erloesKonto) &&
         Y_BelegManager::GetResultingKostenStelle(GetSumTab(), Y_ID(m_kostenStelle), m_kostenStelle);
}

void Y_GebuchteZeile::ExchangeIds(Y_SumTabItem& item, bool mitMwst2) {
  item.WriteOnly(L"erloeskontoid", m_erloesKonto);
  item.WriteOnly(L"fibukostenstelleid", m_kostenStelle);
  item.WriteOnly(L"mwstkeyid", m_mwst);
  if (mitMwst2) item.WriteOnly(L"mwstkey2id", m_mwst2);
  item.WriteOnly(L"warengruppeid", m_warenGruppe);
}

void Y_GebuchteZeile::ExchangeKonten(Y_SumTabItem& item, const X_String& unbekannt) {
  item.Stammsatz(L"warengruppe", YGetWarenGruppenServer(), m_warenGruppe, L"ERF_HINT_WARENGRUPPE_SET_TO_NULL",
                 unbekannt);
  item.Stammsatz(L"erloeskonto", YGetErloesKontenServer(), m_erloesKonto, L"ERF_HINT_ERLOESKONTO_SET_TO_NULL",
                 unbekannt);
  item.Stammsatz(L"fibukostenstelle", YGetFIBUKostenStelleServer(), m_kostenStelle,
                 L"ERF_HINT_FIBUKOSTENSTELLE_SET_TO_NULL", unbekannt);
}

void Y_GebuchteZeile::ExchangeMwstKeys(Y_SumTabItem& item, const X_String& unbekannt) {
  if (item.IsLoading() ? item.GetText(L"mwstkey") == Y_SumTabItem::Alle : GiltFuerAlleMwstKeys()) {
    item.WriteOnly(L"mwstkey", Y_SumTabItem::Alle);
    item.WriteOnly(L"mwstkey2", Y_SumTabItem::Alle);
    if (item.IsLoading()) m_mwst = m_mwst2 = Y_KidFactory::GetKidAlleEintraege();
    return;
  }
  item.MwstKey(L"mwstkey", m_mwst, GetMwstSettings(), unbekannt);
  const Y_LStringW zweiter = item.GetText(L"mwstkey2");
  if (item.IsLoading() && (zweiter.IsEmpty() || zweiter == Y_SumTabItem::Alle)) return;
  item.MwstKey(L"mwstkey2", m_mwst2, GetMwstSettings(), unbekannt);
}
