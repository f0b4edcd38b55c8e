#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YError.h"
#include "platform/fwd.h"

// Values for other systems; null without a record, user or document
X_String YGetKurzBez(const Y_Stammsatz* satz);
X_String YGetKurzBez(const IUser* user);
X_String YGetName(const IUser* user);
X_String YGetBelegNummer(const auto& beleg) { return beleg ? X_String(beleg->GetBelegNummer()) : X_String(); }

struct Y_YtradeModulHelper {
  static Y_LStringW GetVorgangIdentification(const Y_LStringW& nummer);  // texts for messages
  static Y_LStringW GetBelegIdentification(const Y_LStringW& nummer, const Y_AtVKBelegArt& art);
  static Y_LStringW GetGpIdentification(const Y_LStringW& nummer, const Y_Anschrift& anschrift);
  static Y_LStringW GetModUserName(const X_Id& user);  // empty for null or unknown
  // Of the first contact of the first of these kinds that the list has; else empty
  static Y_LStringW GetKontakt(const Y_ItKontaktListe& kontakte, std::initializer_list<Y_AtVerbindungsArt> arten);
  static bool IsBeschaffungAvailable();  // a provider "quendmawi" is registered
  static bool IsServiceResultOK(const Y_ExchangeItemClass* answer, Y_Error& error = NoError());
  static bool IsServiceResultFalse(const Y_ExchangeItemClass* answer);  // the module said no
  // Without the empty ones
  static Y_LStringW Join(std::initializer_list<Y_LStringW> texts, const Y_LStringW& separator);
};
