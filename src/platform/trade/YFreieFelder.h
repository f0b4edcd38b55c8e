#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YAtFreiesFeldTyp.h"
#include "platform/fwd.h"

class Y_FreieFeldDefinition : public Y_Record {
  Y_RECORD(Y_FreieFeldDefinition)
  Y_FIELD(Y_ID, Kid)  Y_FIELD(Y_LStringW, Bezeichnung)  Y_FIELD(Y_AtFreiesFeldTyp, Typ)
  Y_FIELD(Y_String_Array, Auswahl)
};
using Y_FreieBoFeldDef = Y_ObjArray<Y_FreieFeldDefinition>;  // the whole service answer
class Y_FreieBoFelder : public Y_Record {  // the values; the index counts per type, from 0
  Y_RECORD(Y_FreieBoFelder)
  void SetEmpty();
  bool SetFreiesTextFeld(int index, const X_String& wert);
  bool SetFreiesZahlFeld(int index, const X_Double& wert);
  bool SetFreiesBoolFeld(int index, const X_Bool& wert);
  bool SetFreiesDatumFeld(int index, const X_Date& wert);
  bool SetFreiesAuswahlFeld(int index, const X_String& wert);
  bool SetFreiesWaehrungFeld(int index, const X_Currency& wert);
  using Y_Record::ToExchangeItem;
  bool ToExchangeItem(Y_ExchangeItem* item, const Y_FreieBoFeldDef& def) const;  // with the designations
};
class Y_FreieFelderManager : public IObject { Y_CLASS(Y_FreieFelderManager)};        // base of the library's manager
