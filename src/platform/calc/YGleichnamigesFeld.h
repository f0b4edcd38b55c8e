#pragma once
#include "platform/core/YRecord.h"

// In the walk f over the fields of a record: a public member under its own name, BelegArt as "belegart".
#define Y_GLEICHNAMIG(Name) f(y_lowerCaseName<L"" #Name>, Name);
