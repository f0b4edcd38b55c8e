/*
 * Writes prices, dates, contacts and remarks as the plain text entries that IPS order data consist
 * of. Init has to succeed first: it keeps the settings and makes the formats which the
 * GetValueFormatted methods read, and a method whose format is absent returns an empty text. The
 * other helpers put their entries straight into the item they are given. Long texts and the remark
 * go through AddContent, which makes the nested item.
 */
#include "lumo/crm/YVekaIpsDatenErstellerBasis.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "platform/trade/YItKontakt.h"
#include "platform/trade/YTermin.h"
#include "platform/trade/YYtradeModulHelper.h"

using Basis = Y_VekaIpsDatenErstellerBasis;
using Art = Y_AtVerbindungsArt;

bool Basis::Init(const IBeleg* beleg, const Y_VekaIpsExportSettings& settings) {
  if (!beleg) return false;
  m_settings = settings;
  // Set before the region is checked, so after a first Init that fails there prices come out
  // formatted while dates stay empty.
  m_preisFormat.emplace();  // needs neither region nor language
  // Dates do, although their patterns are fixed.
  if (!beleg->GetRegschema(m_ansicht) || beleg->GetIsoSprachCode(m_ansicht).IsEmpty())
    return YFail(GetError(), L"LUMO_ERR_IPS_REGION_MISSING");
  m_datumsFormat.emplace(L"yyyyMMdd");
  m_wochenFormat.emplace(L"yyyy@WW@");
  return true;
}

Y_LStringW Basis::GetValueFormattedAsPreis(Y_Currency betrag) const {
  return m_preisFormat ? m_preisFormat->ToString(betrag) : Y_LStringW();
}
Y_LStringW Basis::GetValueFormattedAsDate(const Y_Date& datum) const {
  return m_datumsFormat ? m_datumsFormat->ToString(datum) : Y_LStringW();
}
Y_LStringW Basis::GetValueFormattedAsKW(const Y_Date& datum) const {
  return m_wochenFormat ? m_wochenFormat->ToString(datum) : Y_LStringW();
}

// Date and week are both taken from the start of the appointment. The caller chooses the keys, so
// one item can hold several appointments side by side.
void Basis::AddTermin(Item& item, const TerminKeys& keys, const Y_Termin& termin) const {
  item.AddItem(keys.Datum, GetValueFormattedAsDate(termin.GetStart()));
  item.AddItem(keys.Woche, GetValueFormattedAsKW(termin.GetStart()));
  item.AddItem(keys.Bemerkung, termin.GetBemerkung());
}

void Basis::ItKontakteToExchangeItem(const Y_ItKontaktListe& kontakte, Item& item) {
  // A mobile number is accepted here as well, unlike in the delivery contacts below.
  item.AddItem(L"telefon", Y_YtradeModulHelper::GetKontakt(kontakte, {Art::Phone(), Art::Mobil()}));
  item.AddItem(L"telefax", Y_YtradeModulHelper::GetKontakt(kontakte, {Art::Fax()}));
  item.AddItem(L"email", Y_YtradeModulHelper::GetKontakt(kontakte, {Art::EMail()}));
}

void Basis::LieferItKontakteToExchangeItem(const Y_ItKontaktListe& kontakte, Item& item) {
  item.AddItem(L"telefon", Y_YtradeModulHelper::GetKontakt(kontakte, {Art::Phone_Liefer()}));
  item.AddItem(L"telefax", Y_YtradeModulHelper::GetKontakt(kontakte, {Art::Fax_Liefer()}));
  item.AddItem(L"email", Y_YtradeModulHelper::GetKontakt(kontakte, {Art::EMail_Liefer()}));
}

bool Basis::AddContent(Item& item, const Y_LStringW& key, const std::optional<Y_LStringW>& text) {
  // The text is tested first, so a missing one leaves no empty nested item behind. A text that is
  // present but empty does get its item.
  return text && item.AddNew<Item>(key).AddItem(L"content", *text);
}

// Of all remarks in the technique settings the order data have one: that on plastic windows.
bool Basis::BemerkungToExchangeItem(const Y_BelegEinstellungen* einstellungen, const Y_LStringW& key, Item& item) {
  if (!einstellungen) return false;
  const Y_BelegEinstellung* const kunststoff =
      einstellungen->GetEinstellung(Y_TechnikModulKey(L"quendft", L"MATERIALART_KUNST"));
  // Settings without an entry for plastic give an empty text, not a missing one, and so the item
  // is still made.
  return AddContent(item, key, kunststoff ? kunststoff->GetGrunddatenBemerkungen() : Y_LStringW());
}

bool Basis::LangTextToExchangeItem(const Y_SingleLanguageRTFText& text, const Y_LStringW& key, Item& item) {
  return AddContent(item, key, GetKlartext(text, L" "));
}

bool Basis::LangTextToExchangeItem(const IPosTabEntry& entry, const Y_LStringW& key, Item& item) {
  return AddContent(item, key, GetKlartext(entry, Y_LumoAnsicht::Gp(), L" "));
}
