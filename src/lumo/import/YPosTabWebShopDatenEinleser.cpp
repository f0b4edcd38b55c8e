/*
 * Completes the lines of a web shop order for the shared reader of foreign data. Technique lines
 * get the price finding that the shop names; articles and accessories get a price evaluation and a
 * manual quantity before the base imports their dimensions.
 */
#include "lumo/import/YPosTabWebShopDatenEinleser.h"

#include "platform/appfw/YRequired.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/appfw/YYappfwModulHelper.h"

using Self = Y_PosTabWebShopDatenEinleser;

// The shop names one of the ways in which the technique module finds a price: the users read that name.
bool Self::SetzeTechnikAuswertung(Class& item, Y_ErrorLog& log) {
  if (!Y_YappfwModulHelper::CheckXKeyPresence({L"auswertbasis_art"}, &item, log)) return false;
  Y_LStringW name;
  // Has to be read before the same key is overwritten below with the class of the evaluation; from
  // then on the name is kept in art.
  YReadValue(item, L"auswertbasis_art", name);
  Y_TechnikAuswertArt art = Y_TechnikAuswertArt::Preisfindung();
  art.SetText(name);
  art.SetTText(name);
  item.SetItem(L"auswertbasis_art", L"Y_XTechnikAuswertung");
  return TechnikAuswArtToExchangeItem(art, &item, NoError());
}

void Self::SetAuswertungUndMenge(Class& item) {
  // A line with "preistab_formel" is priced from its price table, one without it from its single
  // price.
  item.SetItem(L"auswertbasis_art", item.GetItem(L"preistab_formel") ? Y_LStringW(L"Y_PreisAusPreisTabellenAuswertung")
                                                                     : Y_LStringW(L"Y_PreisAusEinzelPreisAuswertung"));
  SetHandMenge(item);
}

bool Self::CompleteArtikel(Class& item, Y_ErrorLog& log) {
  SetAuswertungUndMenge(item);
  item.SetItem(std::make_unique<Y_ExchangeItemSequence>(L"posextliste"));
  return ImportiereEinzelMasse(item, log);
}

bool Self::CompleteZubehoer(Class& item, Y_ErrorLog& log) {
  SetAuswertungUndMenge(item);
  if (!IsOneOf(item, {L"Y_StueckListEntry", L"Y_TechnikStueckListEntry"}))  // lines of such a list have none
    item.SetItem(std::make_unique<Y_ExchangeItemSequence>(L"folgezubliste"));
  return ImportiereFormelMasse(item, log);
}
