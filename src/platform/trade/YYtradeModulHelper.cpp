/*
 * Builds short texts about documents, partners, users and contacts, and reads the answers of other
 * modules. Texts of several parts go through Join, so that a missing part leaves no stray
 * separator. For answers, IsServiceResultFalse alone decides whether the module refused;
 * IsServiceResultOK builds on it and collects the messages.
 */
#include "platform/trade/YYtradeModulHelper.h"

#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YDynamicForeignServiceRegistry.h"
#include "platform/appfw/YSettings.h"
#include "platform/core/YItemParts.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YAnschrift.h"
#include "platform/trade/YItKontakt.h"
#include "platform/trade/YStammdatenServer.h"

X_String YGetKurzBez(const Y_Stammsatz* satz) { return satz ? X_String(satz->GetKurzBez()) : X_String(); }
X_String YGetKurzBez(const IUser* user) { return user ? X_String(user->GetKurzBez()) : X_String(); }
X_String YGetName(const IUser* user) { return user ? X_String(user->GetName()) : X_String(); }

Y_LStringW Y_YtradeModulHelper::Join(std::initializer_list<Y_LStringW> texts, const Y_LStringW& separator) {
  Y_LStringW joined;
  for (const Y_LStringW& text : texts) {
    // Looks at what is joined so far, not at the previous text: "a", "", "b" with ", " give "a,
    // b", and an empty first text adds no separator.
    if (!joined.IsEmpty() && !text.IsEmpty()) joined += separator;
    joined += text;
  }
  return joined;
}

Y_LStringW Y_YtradeModulHelper::GetVorgangIdentification(const Y_LStringW& nummer) {
  return YTextOf(L"YTRADE_IDENT_VORGANG", {nummer});
}
Y_LStringW Y_YtradeModulHelper::GetBelegIdentification(const Y_LStringW& nummer, const Y_AtVKBelegArt& art) {
  return Join({art.GetT(), nummer}, L" ");
}
Y_LStringW Y_YtradeModulHelper::GetGpIdentification(const Y_LStringW& nummer, const Y_Anschrift& anschrift) {
  // The inner Join makes the two names one part. Without first name and place, number "100" and
  // name "N" give "100, N".
  return Join({nummer, Join({anschrift.GetVorname(), anschrift.GetName()}, L" "), anschrift.GetOrt()}, L", ");
}
Y_LStringW Y_YtradeModulHelper::GetModUserName(const X_Id& user) {
  return user.IsNull() ? Y_LStringW() : YGetName(YGetSettings().GetUserManager().GetUser(user.GetValue())).GetValue();
}
Y_LStringW Y_YtradeModulHelper::GetKontakt(const Y_ItKontaktListe& kontakte,
                                           std::initializer_list<Y_AtVerbindungsArt> arten) {
  // The order of arten is the order of preference, whatever the order in the list. A contact that
  // is found ends the search even if its value is empty.
  for (const Y_AtVerbindungsArt& art : arten)
    if (const Y_ItKontakt* const kontakt = kontakte.GetFirstItKontaktOfType(art)) return kontakt->GetWert();
  return {};
}
bool Y_YtradeModulHelper::IsBeschaffungAvailable() {
  return Y_DynamicForeignServiceRegistry::GetInstance().IsServiceRegistered(L"quendmawi");
}

// A module that refuses says so in "service_result", with its messages in "service_errors". Without it all is well.
bool Y_YtradeModulHelper::IsServiceResultFalse(const Y_ExchangeItemClass* answer) {
  const Y_ExchangeValue* const result = YItemValue(answer, L"service_result");
  // A null value counts like a missing one; only an explicit false is a refusal.
  return result && !result->IsNull() && !result->GetBoolValue();
}
bool Y_YtradeModulHelper::IsServiceResultOK(const Y_ExchangeItemClass* answer, Y_Error& error) {
  // No answer is a failure too, but adds no message: error may still be empty after false.
  if (!answer) return false;
  if (!IsServiceResultFalse(answer)) return true;
  const Y_ExchangeItemSequence* const meldungen = answer->GetItemSequence(L"service_errors");
  // The refusal stands even if the list of messages is missing. An entry that cannot be read as a
  // message is skipped, and the others are still taken.
  for (int i = 0; meldungen && i < meldungen->GetCount(); ++i) {
    Y_ErrorItem meldung;
    if (meldung.FromExchangeItem(meldungen->GetItemByIdx(i))) error.AddTailError(meldung);
  }
  return false;
}
