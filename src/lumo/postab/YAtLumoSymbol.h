/*
 * Builds the enumeration of price symbols from one table whose rows hold a name, its question, its
 * key and a number, so a symbol is added or changed in one place.
 */
#pragma once
#include "platform/appfw/IEnum.h"

// The symbols beside the unit price of an entry. A new value shows none of them yet.
#define Y_AT_LUMOSYMBOL(V) \
  V(NoSymbol,        IsNoSymbol,        L"", 1) \
  V(ArrowCalcTrBold, IsArrowCalcTrBold, L"LUMO_ARROW_CALCTRBOLD", 2) \
  V(ArrowTrBold,     IsArrowTrBold,     L"LUMO_ARROW_TRBOLD", 3) \
  V(ArrowRBold,      IsArrowRBold,      L"LUMO_ARROW_RBOLD", 4) \
  V(ArrowUpBold,     IsArrowUpBold,     L"LUMO_ARROW_UPBOLD", 5) \
  V(ArrowUpRBold,    IsArrowUpRBold,    L"LUMO_ARROW_UPRBOLD", 6) \
  V(ArrowUp,         IsArrowUp,         L"LUMO_ARROW_UP", 7) \
  V(ArrowRHide,      IsArrowRHide,      L"LUMO_ARROW_RHIDE", 8) \
  V(ArrowRSuppress,  IsArrowRSuppress,  L"LUMO_ARROW_RSUPPRESS", 9) \
  V(Doc,             IsDoc,             L"LUMO_DOC", 10) \
  V(Sum,             IsSum,             L"LUMO_SUM", 11) \
  V(Textkorr,        IsTextkorr,        L"LUMO_TEXTKORR", 12) \
  V(Preiskorr,       IsPreiskorr,       L"LUMO_PREISKORR", 13) \
  V(Unknown,         IsUnknown,         L"UNKNOWN", -1)
class Y_AtLumoSymbol final : public IEnum {
  // A new value starts at Unknown, which is a different row from NoSymbol: IsNoSymbol answers yes
  // only once that row has been set.
  Y_ENUM_VALUES(Y_AtLumoSymbol, Y_AT_LUMOSYMBOL, true)
  Y_AtLumoSymbol() { m_row = eUnknown; }
};
