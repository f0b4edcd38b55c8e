/*
 * Translates an attachment to and from an exchange item with named values. Writing puts down the
 * version, the ids, readable names for outsiders and then the larger parts. Reading checks the
 * version, lets the base class read, takes the single values and finally the parts, filling in
 * what older items lack. Whether technical data of its own is required depends on the
 * service-based status, which is therefore settled before the last step.
 */
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YMWSTSystem.h"
#include "platform/trade/YStammdaten.h"

namespace {
// Counted apart from the archive version: the old form key is corrected here for version 1, in the
// archive for versions below 10.
constexpr int s_version = 6;

using W = Y_PosTabEntryWerte;
// Pairs each key with its member. Writing and reading both walk this table, so a new row serves
// both directions.
constexpr std::pair<Y_LStringW, Y_ID W::*> s_kontierung[] = {
    {L"mwstkeyid", &W::m_mwstKey},         {L"mwstkey2id", &W::m_mwst2Key},
    {L"erloeskontoid", &W::m_erloeskonto}, {L"fibukostenstelleid", &W::m_fibuKostenStelle},
    {L"provigruppeid", &W::m_provision},   {L"warengruppeid", &W::m_warenGruppe}};

// For readers outside, who do not know our ids
void AddNamen(Y_ExchangeItemClass& item, const W& werte) {
  // The names are for display; FromExchangeItem restores these values by the ids of s_kontierung
  // and datengeberid.
  item.AddItem(L"warengruppe", YGetWarenGruppenServer().GetKurzBez(werte.m_warenGruppe).GetValue());
  item.AddItem(L"provigruppe", YGetProvisionsGruppenServer().GetKurzBez(werte.m_provision).GetValue());
  item.AddItem(L"erloeskonto", YGetErloesKontenServer().GetKurzBez(werte.m_erloeskonto).GetValue());
  const Y_Stammsatz* datengeber = YGetDatengeberServer().GetEntry(werte.m_datengeber.GetValue());
  // An id that the server does not know gives an empty text.
  item.AddItem(L"datengeber", datengeber ? datengeber->GetLangBez() : Y_LStringW());
  item.AddItem(L"fibukostenstelle", YGetFIBUKostenStelleServer().GetKurzBez(werte.m_fibuKostenStelle).GetValue());
  item.AddItem(L"mwstkey", YGetMWSTKeySystemServer().GetKurzBez(werte.m_mwstKey).GetValue());
  item.AddItem(L"mwstkey2", YGetMWSTKeySystemServer().GetKurzBez(werte.m_mwst2Key).GetValue());
}
}  // namespace

bool Y_AnbauEntry::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* ziel = YItemClass(item);
  if (!ziel) return false;
  ziel->AddVersionEntry(s_version, StaticLowerClassName());
  ziel->AddItem(L"id", m_kid);
  ziel->AddItem(L"inputsvcentry_id", m_inputsvcEntryId);
  for (const auto& [key, kid] : s_kontierung) ziel->AddItem(key, GetDaten().*kid);
  ziel->AddItem(L"datengeberid", m_datengeber);
  ziel->AddItem(L"sortierkennzeichen", m_sortKz);
  ziel->AddItem(L"iszukauf", m_zukaufArtikel);
  ziel->AddItem(L"anbautype", m_anbauTyp.Get());
  KonstruktivWerteToItem(*ziel);
  AddNamen(*ziel, GetDaten());
  bool ok = KonstruktivTeileToItem(*ziel, info);
  // Joined with &= so that a failed part does not keep the later ones from being written; the
  // failure still shows in the result.
  ok &= YAddObject(*ziel, L"technikposstatus", m_technikStatus, info);
  ok &= YAddObject(*ziel, L"anbau_massvorgaben", m_massVorgaben, info);
  ok &= YAddList(*ziel, L"technische_materialliste", m_materialListe, info);
  ok &= YAddList(*ziel, L"technische_infos", m_technikInfos, info);
  ok &= YAddObject(*ziel, L"konstruktionsfehlerliste", m_technikError, info);
  // The base call stands before ok, otherwise an earlier failure would skip it.
  return Y_KonstruktivKind::ToExchangeItem(item, info) && ok;
}

bool Y_AnbauEntry::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  const Y_ExchangeItemClass* quelle = YItemClass(item);
  // An item that is no class item gets -1 and is refused like an unsuitable version.
  const int version = quelle ? quelle->CheckVersionRange(StaticLowerClassName(), 1, s_version) : -1;
  if (version < 0 || !Y_KonstruktivKind::FromExchangeItem(item, info)) return false;
  return YReadItem(item, [&] {
    for (const auto& [key, kid] : s_kontierung) YReadValue(*quelle, key, GetDaten().*kid);
    // Read into a local first, so m_datengeber changes only if the value could be read.
    if (Y_ID datengeber; YReadValue(*quelle, L"datengeberid", datengeber)) m_datengeber = datengeber;
    YReadValue(*quelle, L"sortierkennzeichen", m_sortKz);
    YReadValue(*quelle, L"iszukauf", m_zukaufArtikel);
    YReadValue(*quelle, L"anbautype", m_anbauTyp);
    YReadValue(*quelle, L"grunddaten_kurzbez", m_grunddatenKurzBez);  // as the technique module names it
    const Y_TeilLeser teile(*quelle, info);
    if (!KonstruktivFromItem(*quelle, info, version < 3, version < 4)) return false;
    if (version == 1) CorrectAltenFormKey();
    // Replaces whatever was read as anbautype above. It needs the class in m_technicKey, so it
    // comes after the reading of the parts.
    if (version < 6) m_anbauTyp = Y_AtAnbauType::FromModulClass(m_technicKey.GetModulClass());
    // Items before version 5 count as not service-based. A version 4 item thus gets its type from
    // the module class and is not asked for grunddaten or technikdaten below.
    if (version < 5) m_technikStatus.SetServiceBased(false);
    else if (!teile.Pflicht(L"technikposstatus", m_technikStatus)) return false;
    // Only a service-based attachment must bring its own data; any other uses that of its
    // construction.
    return teile.SonstLeer(L"konstruktionsfehlerliste", m_technikError) &&
           (!IsServiceBased() ||
            (teile.Daten(L"grunddaten", m_grunddaten) && teile.Daten(L"technikdaten", m_technikdaten) &&
             teile.Wahlweise(L"anbau_massvorgaben", m_massVorgaben)));
  });
}
