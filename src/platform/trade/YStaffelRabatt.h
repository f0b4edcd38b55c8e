#pragma once
#include "platform/core/YCurrency.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YProzent.h"

class Y_RabattStufe : public Y_Record {  // counts from AbBetrag on, up to the next step
  Y_RECORD(Y_RabattStufe)
  Y_FIELD(Y_Currency, AbBetrag)  // company currency
  Y_FIELD(Y_Prozent, Prozent)    // without sign, like Betrag
  Y_FIELD(Y_Currency, Betrag)
};
// A discount that grows with the amount. Below the first step it is zero.
class Y_StaffelRabatt : public Y_ObjArray<Y_RabattStufe> {
 public:
  void AddStufe(const Y_RabattStufe& stufe);                 // sorted in; replaces a step with the same AbBetrag
  bool LookUp(Y_Currency betrag, Y_Prozent& prozent) const;  // of the size of the amount; false: there are no steps
  bool LookUp(Y_Currency betrag, Y_Currency& wert) const;

 private:
  const Y_RabattStufe* FindStufe(Y_Currency betrag) const;  // null: below the first one
};
