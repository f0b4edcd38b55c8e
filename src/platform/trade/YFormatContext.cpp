/*
 * Turns numbers, amounts, dates, times and field values into text as one region and language write
 * them. The constructor takes the region's separators and patterns into the object, so the region
 * itself is not needed afterwards. Numbers and amounts get their format from CreateNumberFormat or
 * CreateCurrencyFormat, which both put in the separators before ToString runs. GetValueFormatted
 * chooses among the other methods by the type that the field value holds.
 */
#include "platform/trade/YFormatContext.h"

#include "platform/core/YError.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YWaehrung.h"

namespace {
constexpr int s_nkStellen = 2;  // where neither unit nor currency tells them
constexpr int s_meisteNkStellen = 6;

int GetNoetigeNkStellen(double wert) {  // 1.25 needs two, 100 none
  const Y_LStringW text = MakeString(wert, s_meisteNkStellen);
  const std::wstring_view ziffern = text;
  // With 1.25 as "1.250000" the last character other than 0 is at 3 and the point at 1, so 3 - 1
  // gives two places. With "100.000000" the point itself is the last one, which gives none.
  const std::size_t letzte = ziffern.find_last_not_of(L'0');
  // The min also covers a text without a point: find then returns npos, and the difference is 0
  // instead of a wrapped number.
  return int(letzte - std::min(letzte, ziffern.find(L'.')));
}
}  // namespace

Y_FormatContext::Y_FormatContext(const IRegionalschema* region, const Y_LStringW& isoSprache) : m_sprache(isoSprache) {
  if (!region) return;
  // A region without a decimal separator keeps the point, for a number needs one; an empty
  // thousand separator is taken over as it is and means no grouping.
  if (region->GetDecimalSeparator()) m_dezimal = region->GetDecimalSeparator();
  m_tausender = region->GetThousandSeparator();
  if (!region->GetDateFormat().IsEmpty()) m_datum = region->GetDateFormat();
  if (!region->GetTimeFormat().IsEmpty()) m_zeit = region->GetTimeFormat();
}
Y_LStringW Y_FormatContext::GetISOLanguageCode() const { return m_sprache; }

// Works on its own copy, so the format of a currency or unit is never changed by the region.
template <class Format>
Format Y_FormatContext::Separate(Format format) const {
  format.SetDecimalSeparator(m_dezimal);
  format.SetThousandSeparator(m_tausender);
  return format;
}
Y_NumberBaseFormat Y_FormatContext::CreateNumberFormat(int nkStellen) const {
  Y_NumberBaseFormat format;
  format.SetNbrOfDecimals(nkStellen);
  return Separate(format);
}
Y_CurrencyFormat Y_FormatContext::CreateCurrencyFormat(const Y_Waehrung* waehrung) const {
  return Separate(waehrung ? waehrung->CreateFormat() : Y_CurrencyFormat());
}

Y_LStringW Y_FormatContext::GetValueFormatted(const Y_FieldValue& value) const {
  if (const int* const zahl = std::get_if<int>(&value.Get())) return GetValueFormattedAsMenge(*zahl, 0);
  if (const double* const zahl = std::get_if<double>(&value.Get()))
    return GetValueFormattedAsMenge(*zahl, GetNoetigeNkStellen(*zahl));
  if (const Y_Currency* const betrag = std::get_if<Y_Currency>(&value.Get()))
    return GetValueFormattedAsPreis(*betrag, nullptr);  // the text around it names the currency
  if (const X_Date* const datum = std::get_if<X_Date>(&value.Get())) return GetValueFormattedAsDate(datum->GetValue());
  if (const bool* const ja = std::get_if<bool>(&value.Get())) {
    const Y_LStringW key = *ja ? Y_LStringW(L"YTRADE_JA") : L"YTRADE_NEIN";
    // The words follow the language of this context; only if the server does not know its code
    // does YTextOf supply them.
    const ISprache* const sprache = YGetSpracheServer().GetSpracheByIsoCode(m_sprache);
    return sprache ? sprache->GetText(key) : YTextOf(key);
  }
  return value.ToString();
}

Y_LStringW Y_FormatContext::GetValueFormattedAsPreis(const Y_Currency& betrag, const Y_Waehrung* waehrung) const {
  return CreateCurrencyFormat(waehrung).ToString(betrag);
}
Y_LStringW Y_FormatContext::GetValueFormattedAsEinheit(double wert, const IEinheit* einheit, bool ohneEinheit) const {
  // The unit decides the number of places, but the value is not converted: it has to be in this
  // unit already.
  Y_NumberBaseFormat format = CreateNumberFormat(einheit ? einheit->GetFormat()->GetNbrOfDecimals() : s_nkStellen);
  if (!ohneEinheit) format.SetSymbol(GetEinheitText(einheit));
  return format.ToString(wert);
}
// The rate comes in percent, 19 and not 0.19; nothing here multiplies it.
Y_LStringW Y_FormatContext::GetValueFormattedAsProzent(double satz, int nkStellen) const {
  Y_NumberBaseFormat format = CreateNumberFormat(nkStellen);
  format.SetSymbol(L"%");
  return format.ToString(satz);
}
Y_LStringW Y_FormatContext::GetValueFormattedAsMenge(double wert, int nkStellen) const {
  return CreateNumberFormat(nkStellen).ToString(wert);
}
Y_LStringW Y_FormatContext::GetValueFormattedAsDate(const Y_Date& datum) const {
  return Y_DateFormat(m_datum).ToString(datum);
}
Y_LStringW Y_FormatContext::GetValueFormattedAsTime(const Y_Time& zeit) const {
  return Y_TimeFormat(m_zeit).ToString(zeit);
}

Y_LStringW Y_FormatContext::GetEinheitText(const IEinheit* einheit) const {
  if (!einheit) return {};
  Y_LStringW text;
  // A failed lookup is no error here: the text stays empty, and the short name steps in.
  einheit->GetText().GetText(m_sprache, text, NoError());
  return text.IsEmpty() ? einheit->GetKurzBez() : text;
}
