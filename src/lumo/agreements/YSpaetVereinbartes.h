#pragma once
#include "lumo/fwd.h"

// A document keeps what was agreed on when it began. What does the user hear when its order has got other discounts and
// surcharges since, another VAT or another rate of exchange?

// A chain has the discounts and surcharges of its first partial invoice, and the rate of exchange of its first link.
// The user hears when the order has got others or lost some, and when that or the partial invoice before has taxed its
// goods at another rate. True: there is something to hear.
bool YCheckSpaetVereinbarte(const Y_KettenRechnung& rechnung, const IBeleg& vorgaenger);
// Or when a partial invoice has got some of its own late, or another rate.
void YCheckSpaetGeaenderte(const Y_KettenRechnung& schlussRechnung, const IBeleg& teilRechnung);
// Plain invoices have what the order says by then. The user hears of a percentage that the one before had not yet, or
// at another rate, or that the order has given up since: as a whole it costs something else.
void YCheckProzenteDerVorigen(const IBeleg& rechnung, const IBeleg& auftrag);
// When further pieces come from the document that the totals came from. After a refund, a fixed amount that the
// refunded invoice did not have is no matter of the one that bills its goods anew.
void YCheckNeuVereinbarte(const IBeleg& beleg, const IBeleg& vorgaenger, const IBeleg* erstattete = nullptr);
