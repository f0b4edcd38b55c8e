#pragma once
#include "platform/core/YMakeString.h"

// Text in columns for the console.
void Title(const Y_LStringW& text);
void Row(const Y_LStringW& first, const Y_LStringW& second = {}, const Y_LStringW& third = {});
Y_LStringW Text(const Y_LStringW& key);  // from the catalogue
