/*
 * Lists the ways to reach somebody. Phone, mobile, e-mail and fax come three times: plain, for
 * delivery and for invoices. IsSameVerbindungsGruppe looks past this difference.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_VERBINDUNGSART(V) \
  V(Phone, IsNativeTelefon, L"ITVERBART_PHONE", 1) \
  V(Fax, IsNativeFax, L"ITVERBART_FAX", 2) \
  V(Mobil, IsNativeMobiltelefon, L"ITVERBART_MOBILE", 3) \
  V(EMail, IsNativeEmail, L"ITVERBART_EMAIL", 4) \
  V(Http, IsNativeHttp, L"ITVERBART_HTTP", 5) \
  V(IsdnData, IsNativeIsdnData, L"ITVERBART_ISDNDATA", 6) \
  V(Telex, IsNativeTelex, L"ITVERBART_TELEX", 7) \
  V(Phone_Liefer, IsPhone_Liefer, L"ITVERBART_PHONE_LIEFER", 8) \
  V(Mobil_Liefer, IsMobil_Liefer, L"ITVERBART_MOBILE_LIEFER", 9) \
  V(EMail_Liefer, IsEMail_Liefer, L"ITVERBART_EMAIL_LIEFER", 10) \
  V(Fax_Liefer, IsFax_Liefer, L"ITVERBART_FAX_LIEFER", 11) \
  V(Phone_Rechnung, IsPhone_Rechnung, L"ITVERBART_PHONE_RECHNUNG", 12) \
  V(Mobil_Rechnung, IsMobil_Rechnung, L"ITVERBART_MOBILE_RECHNUNG", 13) \
  V(EMail_Rechnung, IsEMail_Rechnung, L"ITVERBART_EMAIL_RECHNUNG", 14) \
  V(Fax_Rechnung, IsFax_Rechnung, L"ITVERBART_FAX_RECHNUNG", 15)
/* A new kind of phone, fax or e-mail must also join its group in IsSameVerbindungsGruppe, or it
   will match nothing but itself. */
class Y_AtVerbindungsArt final : public IEnum {
  Y_ENUM_BODY(Y_AtVerbindungsArt, Y_AT_VERBINDUNGSART, true)
  bool IsSameVerbindungsGruppe(const Y_AtVerbindungsArt& other) const;
};
