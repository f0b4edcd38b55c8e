/*
 * Turns prices, quantities, dates and times into the texts of the bid's tree, and files attributes
 * under their item. The two Init methods must have succeeded first, as prices, dates and times
 * stay empty until then.
 */
#include "lumo/gaeb/YGaebX84DatenErstellerBasis.h"

#include "platform/appfw/YSettings.h"
#include "platform/core/YFormatServer.h"
#include "platform/trade/YMenge.h"

using Basis = Y_GaebX84DatenErstellerBasis;

Y_LStringW Basis::GetProgSystem() {
  return L"Quend_Ostra - Produktversion: " + YGetSettings().GetSystemSetting().GetProduktVersion();
}

bool Basis::InitFormatServer(const IRegionalschema* region, Text isoSprache) {
  return m_hasFormats = region && !isoSprache.IsEmpty();
}

Y_LStringW Basis::GetValueFormattedAsPreis(const Y_Currency& betrag, bool threeDecimals) const {
  const int places = threeDecimals ? 3 : 2;
  // Rounded to as many places as are written: 1234.5 gives "1234.50", or "1234.500" with three
  // decimals.
  return m_hasWaehrung ? betrag.Round(places).ToString(L'.', places) : Y_LStringW();
}

Y_LStringW Basis::GetValueFormattedAsUnit(const Y_Menge& menge, int decimals) {
  // Only the number is written, without its unit.
  return MakeString(menge.GetValue(), decimals);
}

Y_LStringW Basis::GetValueFormattedAsDate(const Y_Date& date) const {
  return m_hasFormats ? X_Date(date).ToString() : Y_LStringW();
}

Y_LStringW Basis::GetValueFormattedAsTime(const Y_Time& time) const {
  return m_hasFormats ? Y_TimeFormat(L"HH:mm:ss").ToString(time) : Y_LStringW();
}

bool Basis::AddAttributData(Item* item, Text name, Text value) {
  if (!item) return false;
  // The list is created with the first attribute, and later ones join it.
  Sequence* const list = item->GetItemSequence(GetAttributListTag());
  return (list ? *list : item->AddNew<Sequence>(GetAttributListTag())).AddItem(name.ToLower(), value);
}
