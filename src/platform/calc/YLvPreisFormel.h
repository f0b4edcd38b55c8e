#pragma once
#include "platform/appfw/YFormel.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

struct Y_PreisVar {
  Y_LStringW Name;
  Y_Currency Wert;
};
using Y_PreisVarList = Y_ObjArray<Y_PreisVar>;

class Y_LvPreisFormel : public Y_Formel {  // a price over parts of prices (Y_AtPreisPart)
  Y_CLASS(Y_LvPreisFormel)
  explicit Y_LvPreisFormel(const Y_LStringW& formel) : Y_Formel(formel) {}

 protected:
  NameTest GetVariablenTest() const override;
};
struct Y_FormelBerechner {  // false: formula invalid, or a variable is unknown
  static bool GetFormelErgebnis(const Y_LvPreisFormel& formel, const Y_PreisVarList& variablen, Y_Preis& ergebnis,
                                Y_Error& error);
};
