#pragma once
#include "platform/appfw/YItemValue.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YDate.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_ZahlungsEingang : public Y_Record {  // a payment that came in
  Y_RECORD(Y_ZahlungsEingang)
  Y_FIELD(Y_Currency, Betrag)
  Y_FIELD(Y_Currency, Abzug)
  Y_FIELD(Y_ID, Beleg)
  Y_FIELD(Y_Date, Datum)
  Y_FIELD(Y_Date, WertstellungsDatum)
};
using Y_ZahlungsEingangsListe = Y_ObjArray<Y_ZahlungsEingang>;
class Y_ServiceRecord {  // keeps the item that the service answered, for the host
 public:
  const Y_ExchangeItemClass* GetItem() const;  // null when nothing was read
  Y_EXCHANGE_OPS

 private:
  Y_ItemValue m_item;
};
using Y_KundenBonitaet = Y_ServiceRecord;
using Y_BelegAufteilungsVorschrift = Y_ServiceRecord;
