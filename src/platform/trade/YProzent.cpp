/*
 * Turns a percentage into text, and a state without value into empty text.
 */
#include "platform/trade/YProzent.h"

#include "platform/core/YMakeString.h"

Y_LStringW Y_Prozent::ToString() const { return IsNormal() ? MakeString(GetValue(), 2) : Y_LStringW(); }
