#include "lumo/crm/YCsvFormate.h"

#include "platform/trade/YWaehrung.h"

bool Y_CsvFormate::InitWaehrung(const Y_Waehrung* waehrung) {
  if (waehrung) m_waehrungsFormat = waehrung->CreateFormat();
  return waehrung;
}

bool Y_CsvFormate::InitFormatServer(const IRegionalschema* region, const Y_LStringW& isoSprache) {
  const bool bekannt = region && !isoSprache.IsEmpty();
  m_zeitFormate |= bekannt;
  return bekannt;
}

std::optional<Y_CurrencyFormat> Y_CsvFormate::GetZahlenFormat(int nkStellen) const {
  if (!m_waehrungsFormat) return {};
  Y_CurrencyFormat format;
  format.SetDecimalSeparator(m_waehrungsFormat->GetDecimalSeparator());
  format.SetNbrOfDecimals(nkStellen);
  return format;
}

Y_LStringW Y_CsvFormate::ToZeile(const Y_String_Array& felder, wchar_t separator) {
  std::wstring zeile;
  for (const std::wstring_view feld : felder) {
    const bool zitiert = feld.find(separator) != feld.npos || feld.find(L'"') != feld.npos;
    if (zitiert) zeile += L'"';
    for (const wchar_t zeichen : feld)
      zeile.append(zeichen == L'"' ? 2 : 1, zeichen == L'\r' || zeichen == L'\n' ? L' ' : zeichen);
    if (zitiert) zeile += L'"';
    zeile += separator;
  }
  return Y_LStringW(zeile);
}

// Answers whether the last field stands in quotes that do not end.
static bool Zerlege(std::wstring_view zeile, wchar_t separator, Y_String_Array& felder) {
  bool zitiert = false;
  for (std::size_t i = 0; i < zeile.size(); ++i) {
    std::wstring feld;
    zitiert = zeile[i] == L'"';
    for (i += zitiert; i < zeile.size() && (zitiert || zeile[i] != separator); ++i) {
      if (!zitiert || zeile[i] != L'"') feld += zeile[i];
      else if (zeile.substr(i + 1).starts_with(L'"')) feld += zeile[++i];
      else zitiert = false;
    }
    felder.AddTail(Y_LStringW(feld));
  }
  return zitiert;
}
Y_String_Array Y_CsvFormate::ToFelder(const Y_LStringW& zeile, wchar_t separator) {
  Y_String_Array felder;
  Zerlege(zeile, separator, felder);
  return felder;
}

// Behind the quote that ends a field of an earlier line; none: it goes on
static std::optional<std::wstring_view> FindRest(std::wstring_view zeile) {
  std::size_t ende = zeile.find(L'"');
  while (ende != zeile.npos && zeile.substr(ende + 1).starts_with(L'"')) ende = zeile.find(L'"', ende + 2);
  if (ende == zeile.npos) return {};
  return zeile.substr(ende + 1);
}

// A quote that somebody has typed ends nowhere, or before a text: its line stands for itself.
Y_String_Array Y_CsvFormate::ToZeilen(const Y_String_Array& dateiZeilen, wchar_t separator) {
  Y_String_Array zeilen;
  for (std::size_t i = 0; i < dateiZeilen.size(); ++i) {
    std::wstring zeile(dateiZeilen[i]);
    std::wstring_view rest = dateiZeilen[i];
    for (Y_String_Array felder; Zerlege(rest, separator, felder);) {
      std::size_t letzte = i + 1;
      std::optional<std::wstring_view> neuer;
      while (letzte < dateiZeilen.size() && !(neuer = FindRest(dateiZeilen[letzte]))) ++letzte;
      if (!neuer || !(neuer->empty() || neuer->starts_with(separator))) break;
      while (i < letzte) zeile.append(L" ").append(dateiZeilen[++i]);
      rest = *neuer;
    }
    zeilen.AddTail(Y_LStringW(zeile));
  }
  return zeilen;
}

Y_LStringW Y_CsvFormate::Defuse(const Y_LStringW& text) {
  const std::wstring_view zeichen = text;
  const std::size_t erstes = zeichen.find_first_not_of(L" \t\r\n");
  const bool formel = erstes != zeichen.npos && std::wstring_view(L"=+-@").find(zeichen[erstes]) != zeichen.npos;
  return formel ? L"'" + text : text;
}
