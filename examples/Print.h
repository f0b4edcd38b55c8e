#pragma once
#include "lumo/fwd.h"
#include "platform/core/YMakeString.h"

// Text in columns for the console.
void Title(const Y_LStringW& text);
void Row(const Y_LStringW& first, const Y_LStringW& second = {});
void PrintBeleg(const IBeleg& beleg);  // its positions and totals, as the customer sees them
