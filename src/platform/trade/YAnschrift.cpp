/*
 * Stores a postal address, fills print fields from it, exchanges it with other programs and lays
 * it out for the post. One table of text fields drives storage, the test for emptiness and the
 * print fields, whereas the country is kept apart as an id and looked up on the country server
 * when needed. The post getters choose between street and post-office box, and GetPostText builds
 * the lines of the envelope from them.
 */
#include "platform/trade/YAnschrift.h"

#include "platform/appfw/YFieldContainer.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YYtradeModulHelper.h"

std::span<const Y_AnschriftBase::Feld> Y_AnschriftBase::GetFelder() {
  using A = Y_AnschriftBase;
  // A new text field needs an entry here, or it is neither stored nor printed and IsEmpty
  // overlooks it.
  static const Feld felder[] = {
      {L"anrede", &A::m_Anrede},     {L"vorname", &A::m_Vorname},         {L"name", &A::m_Name},
      {L"zusatz", &A::m_Zusatz},     {L"zusatz2", &A::m_Zusatz2},         {L"strasse", &A::m_Strasse},
      {L"postfach", &A::m_Postfach}, {L"plz", &A::m_PlzStrasse},          {L"plzpostfach", &A::m_PlzPostfach},
      {L"ort", &A::m_Ort},           {L"briefanrede", &A::m_Briefanrede},
  };
  return felder;
}
void Y_AnschriftBase::Fields(Y_Fields& f) {
  f.Version(L"Y_AnschriftBase", 1);
  for (const Feld& feld : GetFelder()) f(feld.key, this->*feld.wert);
}

const ILand* Y_Anschrift::GetLand() const { return YGetLandServer().GetEntry(m_land); }
Y_LStringW Y_Anschrift::GetLandIso2Key() const {
  const ILand* const land = GetLand();
  return land ? land->GetIsoCode() : Y_LStringW();
}
Y_LStringW Y_Anschrift::GetLandKurzBez() const { return YGetLandServer().GetKurzBez(m_land).GetValue(); }
void Y_Anschrift::SetLand(const IRegionalschema* region) { m_land = region ? region->GetLandId() : Y_ID(); }
bool Y_Anschrift::IsEmpty() const {
  const auto felder = GetFelder();
  // Even a salutation alone makes the address count as filled.
  return std::all_of(felder.begin(), felder.end(), [&](const Feld& feld) { return (this->*feld.wert).IsEmpty(); });
}

bool Y_Anschrift::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo*) const {
  const auto fuelle = [&](const Y_LStringW& wert) {
    item.GetValue().SetStringValue(wert);
    return true;
  };
  // The comparison ignores case, so that print fields in capitals find the keys in small letters.
  for (const Feld& feld : GetFelder())
    if (key.CompareNoCase(feld.key) == 0) return fuelle(this->*feld.wert);
  if (key.CompareNoCase(L"land") == 0) return fuelle(GetLandKurzBez());
  if (key.CompareNoCase(L"land_iso") == 0) return fuelle(GetLandIso2Key());
  return false;
}

void Y_Anschrift::Fields(Y_Fields& f) {
  Y_AnschriftBase::Fields(f);
  f.Version(L"Y_Anschrift", 1);
  f({}, m_land);
}
bool Y_Anschrift::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  if (!Y_AnschriftBase::ToExchangeItem(item, info)) return false;
  Y_ExchangeItemClass* const ziel = item->GetExchangeItemClass();
  ziel->AddItem(L"land", YGetLandServer().GetKurzBez(m_land));
  ziel->AddItem(L"land_iso", GetLand() ? X_String(GetLandIso2Key()) : X_String());
  return true;
}
bool Y_Anschrift::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    if (!Y_AnschriftBase::FromExchangeItem(item, info)) return false;
    const Y_ExchangeItemClass* const quelle = item->GetExchangeItemClass();
    const Y_ExchangeValue* const kurzBez = quelle->GetItemValue(L"land");
    const Y_ExchangeValue* const isoCode = quelle->GetItemValue(L"land_iso");
    // The short name takes precedence; the ISO code is tried when the name is missing or unknown
    // to the server.
    const ILand* land = kurzBez ? YGetLandServer().GetEntryByKurzBez(kurzBez->GetStringValue()) : nullptr;
    if (!land && isoCode) land = YGetLandServer().GetLandByIsoCode(isoCode->GetStringValue());
    if (land) m_land = land->GetKid();  // else the one that is there, as with all that the item leaves out
    return true;
  });
}

bool Y_Anschrift::HasOnlyPostfach() const { return GetStrasse().IsEmpty() && !GetPostfach().IsEmpty(); }
Y_LStringW Y_Anschrift::GetPostStrasse() const { return HasOnlyPostfach() ? GetPostfach() : GetStrasse(); }
Y_LStringW Y_Anschrift::GetPostPlz() const {
  // A box without a postcode of its own falls back on that of the street.
  return HasOnlyPostfach() && !GetPlzPostfach().IsEmpty() ? GetPlzPostfach() : GetPlzStrasse();
}

Y_LStringW Y_Anschrift::GetPostText(const IRegionalschema& absender) const {
  const auto join = &Y_YtradeModulHelper::Join;
  const ILand* land = GetLand();
  // First name and name share a line, as do postcode and town. The country is left out when the id
  // finds none or when the sender has the same one, which is decided by comparing pointers.
  // Briefanrede is not part of the text.
  return join(
      {GetAnrede(), join({GetVorname(), GetName()}, L" "), GetZusatz(), GetZusatz2(), GetPostStrasse(),
       join({GetPostPlz(), GetOrt()}, L" "), land && land != absender.GetLand() ? land->GetLangBez() : Y_LStringW()},
      L"\n");
}
