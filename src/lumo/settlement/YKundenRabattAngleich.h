#pragma once
#include <vector>

#include "lumo/fwd.h"
#include "platform/fwd.h"

// One of two documents may have a customer discount in its prices that the other still takes off its total. A position
// that comes from the first costs in the second what it did there.
bool YGleicheKundenRabatteAn(IPositionEntry& neue, const IBeleg& herkunft, const IBeleg& ziel, Y_Error& error);
// Totals of a document whose customer discounts are all in its prices say nothing of what the new one has taken from
// others: they get the lines that one of those still has. False: they need none.
bool YErgaenzeKundenRabatteAnderer(Y_SumTab& summen, const IBeleg& vorgaenger, const IBeleg& ziel);
bool YHatRabattFaehiges(const IBeleg& beleg);  // on which the customer gets his discount, if there is one
// Its own, or that of the document that its totals come from
bool YHatKundenRabattImPreis(const IBeleg& beleg);
// True: these totals would take off once more what is in the prices of the document that a position came from.
bool YIsKundenRabattImPreis(const IBeleg& herkunft, const IBeleg& ziel, const Y_SumTab& summen);
// A document may have taken its discount into its prices after some of its positions came here: while these totals
// still give it, all that came from there is right.
bool YGibtVerrechnetenNoch(const Y_SumTab& summen, const IBeleg& herkunft);
// The positions from that document, if so
void YAddRabattierte(const IBeleg& herkunft, const IBeleg& ziel, const Y_SumTab& summen,
                     std::vector<IPositionEntry*>& rabattierte);
// One has a customer discount in its prices, and the other takes one off its total: their prices say nothing of each
// other.
bool YIsKundenRabattNurEinmalImPreis(const IBeleg& a, const IBeleg& b);
// The total of the second one's document takes a customer discount off, and neither has one in its prices: where more
// of one of them can be discounted, it costs something else.
bool YIsRabattVergleichbar(const IPositionEntry& vereinbarte, const IPositionEntry& berechnete);
// True: a copy of the position has a customer discount in its price, and this document takes its own off that.
bool YIsKopieDoppeltRabattiert(const IPositionEntry& original, const IBeleg& ziel);
void YNimmVomKundenRabattAus(IPositionEntry& position);
// Once more what can be discounted in the position that this one came from
void YNimmInKundenRabattAuf(IPositionEntry& position, const IBeleg& herkunft);
