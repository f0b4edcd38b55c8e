/*
 * Maps unit and country texts of tenders to the names used here. The constructor fills two tables
 * with built-in pairs and then lets two files in the system directory add to them; after that the
 * lookups only read, and YGetGaebX83Dict hands out one shared instance. A unit takes a second
 * step: its translation may lead to an entry of the master data, whose short name is then used.
 */
#include "lumo/gaeb/YGaebX83Dict.h"

#include "platform/appfw/YSettings.h"
#include "platform/core/YError.h"
#include "platform/core/YFileName.h"
#include "platform/core/YSingletonManager.h"
#include "platform/core/YUnicodeTextFile.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YGeldServer.h"

namespace {
// A translation has to be spelled exactly like one of these names to reach the master data.
constexpr Y_LStringW s_stueck = L"Stück", s_kg = L"kg", s_stunde = L"h", s_m = L"m", s_m2 = L"m²", s_m3 = L"m³";
// The short names are the company's.
constexpr std::pair<Y_LStringW, Y_ID> s_eigene[] = {{s_stueck, Y_EinheitId::Stueck},   {s_kg, Y_EinheitId::Kilogramm},
                                                    {s_stunde, Y_EinheitId::Stunde},   {s_m, Y_EinheitId::Meter},
                                                    {s_m2, Y_EinheitId::Quadratmeter}, {s_m3, Y_EinheitId::Kubikmeter}};

Y_LStringW Translate(const Y_StringKeyValueMap& table, const Y_LStringW& text) {
  const Y_LStringW* const translation = table.pFindValueAt(text);
  return translation ? *translation : text;
}
}  // namespace

// Also what stays as it is: no file can translate it then.
Y_GaebX83Dict::Y_GaebX83Dict()
    : m_units{{L"St", s_stueck}, {L"St.", s_stueck}, {L"Stk", s_stueck}, {L"Stck", s_stueck}, {L"Stüc", s_stueck},
              {L"m", s_m},       {L"m²", s_m2},      {L"m2", s_m2},      {L"m3", s_m3},       {L"m³", s_m3},
              {L"lfm", L"lfm"},  {L"h", s_stunde},   {L"Std", s_stunde}, {L"StD", s_stunde},  {L"Std.", s_stunde},
              {L"kg", s_kg},     {L"Wo", L"Wo"},     {L"psch", L"psch"}, {L"Psch", L"psch"},  {L"pau", L"psch"},
              {L"Pau", L"psch"}, {L"----", L"----"}},
      m_countries{{L"D", L"DEU"},       {L"DE", L"DEU"},         {L"Deutschland", L"DEU"},
                  {L"England", L"GBR"}, {L"Frankreich", L"FRA"}, {L"Schweiz", L"CHE"}} {
  // The file names are appended without a separator, so the folder has to end with one.
  const Y_LStringW folder = YGetSettings().GetSystemSetting().GetSystemDir();
  Y_UnicodeTextFile::ReadDictionary(Y_FileName(folder + L"gaebx83unit.ini"), m_units);
  Y_UnicodeTextFile::ReadDictionary(Y_FileName(folder + L"gaebx83country.ini"), m_countries);
}

// "Std." becomes "h", which leads to the entry for hours and its short name, whatever the company
// calls it. "pau" becomes "psch", which has no id in s_eigene and is returned so, as is a name
// whose entry is not found.
X_String Y_GaebX83Dict::LookupUnit(const Y_LStringW& text) const {
  const Y_LStringW name = Translate(m_units, text);
  const auto* const eigene = std::ranges::find(s_eigene, name, &std::pair<Y_LStringW, Y_ID>::first);
  const IEinheit* const einheit =
      eigene == std::end(s_eigene) ? nullptr : YGetEinheitenServer().GetEntry(eigene->second);
  return einheit ? einheit->GetKurzBez() : name;
}

X_String Y_GaebX83Dict::LookupCountry(const Y_LStringW& text) const { return Translate(m_countries, text); }

const Y_GaebX83Dict& YGetGaebX83Dict() { return Y_Singleton<Y_GaebX83Dict>::GetInstance(); }
