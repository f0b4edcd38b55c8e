#pragma once
#include "lumo/fwd.h"

// What the user hears of the fixed amounts that several documents share.

// They may be due with each delivery, or only once. He hears which ones another document has taken from the same
// predecessor, unless that was credited. A chain of invoices deducts its own, but no plain one before it, as for
// freight alone; a contract is billed again and again. A delivery note, a production order and an inquiry charge
// nothing. A credit note refunds nothing twice. The line that makes the gross sum of the whole round does so once.
void YCheckVergebeneFestbetraege(Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger);

// They may take off more than the first of the goods cost: he hears that the sum is negative.
bool YIsDurchAbschlaegeNegativ(const IBeleg& beleg);
void YCheckAbschlaegeUeberWare(const IBeleg& beleg);
// Without any goods a document may still charge the freight, say, of the one that its totals come from.
bool YBerechnetFestbetraegeWeiter(const IBeleg& beleg);
