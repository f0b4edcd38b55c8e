#pragma once
#include "lumo/fwd.h"

// Totals leave as they are. After a change that nobody has followed by AktualisiereAlles they are those from before,
// and the user hears it.
void YTellAlteSummen(const IBeleg& beleg);
