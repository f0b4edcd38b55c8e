#pragma once
#include "lumo/fwd.h"

// What the user hears who changes an order after it was billed. Its invoices stay as they were, and none may follow.

// Who takes windows out of it hears that their sealing, say, which is summed in one line, is billed already.
void YCheckBerechneteSumme(const IPositionEntry& summe);
// Who changes the price, the VAT, the size or a part of what is billed hears that at once, and once. Who gives a
// discount on the totals, say, when all of it is billed hears that no invoice will have that, or which one has another.
// Who changes a copy hears it once that has come back.
void YCheckBerechnetes(const IBeleg& beleg);
void YNoteGehoert(IPositionEntry& position);  // somebody else has told him of this one
// What was refunded is billed again as it was, in copies of the credit note, or once that is gone. The user hears what
// its order has another price for by now.
void YCheckErstattetePreise(const IBeleg& gutschrift);
void YBeginBerechnetes(const IBeleg& beleg);  // it has been read: what was changed before, somebody has heard
