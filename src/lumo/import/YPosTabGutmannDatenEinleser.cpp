/*
 * Gives order lines their price evaluation: by material and times for constructions and add-ons,
 * from the single price for articles and accessories.
 */
#include "lumo/import/YPosTabGutmannDatenEinleser.h"

#include "platform/appfw/YTechnikData.h"

using Self = Y_PosTabGutmannDatenEinleser;

bool Self::SetzeTechnikAuswertung(Class& item, Y_ErrorLog&) {
  item.SetItem(L"auswertbasis_art", L"Y_MaterialUndZeitenAuswertung");
  return TechnikAuswArtToExchangeItem(Y_TechnikAuswertArt::MatUndZeitenAuswertung(), &item, NoError());
}

// Measures that cannot be read are refused by the quantity of the entry.
bool Self::CompleteArtikel(Class& item, Y_ErrorLog& log) {
  ImportiereEinzelMasse(item, log);
  return item.SetItem(L"auswertbasis_art", L"Y_PreisAusEinzelPreisAuswertung");
}

bool Self::CompleteZubehoer(Class& item, Y_ErrorLog& log) {
  // An accessory without a parts list gets an empty one; a list in the line stays.
  item.AddItemIfNew(std::make_unique<Y_ExchangeItemSequence>(L"folgezubliste"));
  // Unlike for articles, plain numbers become formulas here.
  ImportiereFormelMasse(item, log);
  return item.SetItem(L"auswertbasis_art", L"Y_PreisAusEinzelPreisAuswertung");
}
