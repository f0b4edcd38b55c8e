/*
 * Supplies the blocks that creators of document exports have in common: long texts, VAT,
 * identification, customer and payment terms. Most of them write straight into the item they are
 * given; the payment block is built apart and attached only when it is complete. The long text
 * format is a member that the deriving creator sets before texts are exported. Lookups that can
 * fail leave their reason in GetError() and return false.
 */
#include "lumo/evaluation/YBelegExportBasis.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YSettings.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YDatenExportHelper.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YYtradeModulHelper.h"

using Basis = Y_BelegExportBasis;

bool Basis::LangTextToExchangeItem(const IRTFStream& text, Item& item) {
  return Y_DatenExportHelper::LangTextToExchangeItem(text, m_langTextFormat, item, GetError());
}

// ---- VAT

void Basis::AddMwst(Item& item, const X_String& kurzBez, const X_Double& prozent) {
  item.AddItem(L"mwstschluessel", kurzBez);
  item.AddItem(L"mwststeuerprozent", prozent);
}

// It has the same signature as AddMwst, so that MwstKeyToExchangeItem can be given either of them
// and does the lookup only once for both sets of keys.
void Basis::AddMwst2(Item& item, const X_String& kurzBez, const X_Double& prozent) {
  item.AddItem(L"mwstschluessel2", kurzBez);
  item.AddItem(L"mwststeuerprozent2", prozent);
}

bool Basis::MwstKeyToExchangeItem(const Y_ID& key, const Y_MwstSettings& settings, MwstSchreiber add, Item& item) {
  // Without VAT the key is not looked up at all, so an unknown or empty one does no harm here. The
  // item keys are still written, with null values.
  if (settings.IsOhneMwstBerechnung()) {
    add(item, {}, {});
    return true;
  }
  Y_Prozent satz;
  if (!settings.GetMwstProzent(satz, key)) return YFail(GetError(), L"ERF_ERR_CALCULATING_MWSTSATZ");
  // Rate and master record are both fetched before anything is written, so a failure leaves no
  // half pair behind. For a key with a rate of 19 the writer gets its short name and 19.
  const IMWSTKey* const stammsatz = YGetMWSTKeySystemServer().GetEntry(key);
  if (!stammsatz) return YFail(GetError(), L"ERF_ERR_MWST_NOT_FOUND_KEY", {key.ToString()});
  add(item, stammsatz->GetKurzBez(), satz.GetValue());
  return true;
}

bool Basis::MwstDataToExchangeItem(const Y_ID& key, const Y_MwstSettings& settings, Item& item) {
  return MwstKeyToExchangeItem(key, settings, AddMwst, item);
}

bool Basis::MwstDataToExchangeItem(const Y_ID& key, const Y_ID& key2, const Y_MwstSettings& settings, Item& item) {
  // If the first key fails, nothing is written for the second.
  if (!MwstDataToExchangeItem(key, settings, item)) return false;
  if (settings.IsDoppelBerechnungAktiv()) return MwstKeyToExchangeItem(key2, settings, AddMwst2, item);
  // Without double calculation key2 is ignored, but its two item keys are written with null
  // values, so that a successful call always yields all four.
  AddMwst2(item);
  return true;
}

// ---- The document and its process

void Basis::AddKennung(Item& item, const IBeleg& beleg) {
  item.AddItem(L"belegart", beleg.GetBelegArt().Get());
  item.AddItem(L"belegnr", beleg.GetBelegNummer());
  item.AddItem(L"belegbezeichnung", beleg.GetBezeichnung(IRTFStream::GetNewLineText()));
}

void Basis::AddBearbeiter(Item& item, const IBeleg& beleg) {
  item.AddItem(L"bearbeiter", YGetName(beleg.GetBearbeiter()));
  item.AddItem(L"lastbearbeiter", YGetName(beleg.GetLastBearbeiter()));
}

void Basis::AddRegionUndKonten(Item& item, const IBeleg& beleg) {
  item.AddItem(L"belegregionalschemakurzbez", YGetKurzBez(beleg.GetMandantenRegschema()));
  Y_DruckItem::AddKonten(item, beleg);
}

void Basis::AddKennung(Item& item, const Y_VkVorgang& vorgang) {
  item.AddItem(L"vorgangnr", vorgang.GetVorgangsNummer());
  item.AddItem(L"vorgangbezeichnung", vorgang.GetBezeichnung(IRTFStream::GetNewLineText()));
}

bool Basis::AddKunde(Item& item, const Y_VkVorgang& vorgang) {
  // The result is kept aside so that the contacts are written even when the address fails.
  const bool ok = YAddObject(item, L"kundenanschrift", vorgang.GetAnschrift());
  return YAddList(item, L"itkontaktliste", vorgang.GetItKontakte()) && ok;
}

bool Basis::ZahlungsDataToExchangeItem(const IBeleg& beleg, Item& item) {
  const Y_Zahlung* const zahlung = beleg.GetZahlungsDaten();
  // The block is held here until the end; a return before it is attached discards it together with
  // the texts already in it.
  auto block = std::make_unique<Item>(L"belegzahlung");
  block->AddItem(L"key", YGetKurzBez(Y_DruckItem::FindZahlungsBedingung(zahlung)));

  IRTFStream text;
  bool ok = zahlung->GetZahlungsDruckTextMitGefuelltenMarken(beleg.GetBelegArt(), m_ansicht, text, GetError());
  // The text is exported even if filling its marks has failed, and the failure is kept in ok.
  ok &= LangTextToExchangeItem(text, block->AddNew<Item>(L"text"));

  // Terms without a cash discount are no error: the block then has key and text, but no "zahlung".
  if (const Y_SkontoZahlungsBedingung* const bedingung = zahlung->GetSkontoZahlungsBedingung()) {
    if (!bedingung->InitSkontoZahlungsData(m_ansicht)) return false;  // and no block at all
    Y_SkontoZahlungsExchangeContainerInfo mitBetraegen(true);
    ok &= YAddObject(*block, L"zahlung", bedingung->GetSkontoZahlung(), &mitBetraegen);
  }
  // Reached also with ok false, after a failed text for instance. The caller then finds the block
  // in the item in spite of the negative result.
  item.AddItem(std::move(block));
  return ok;
}
