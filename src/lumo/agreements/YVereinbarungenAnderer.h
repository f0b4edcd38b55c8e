#pragma once
#include "lumo/fwd.h"
#include "platform/core/YObjSet.h"

// A document has one set of discounts and surcharges, and these hold for all its positions. The user hears of each
// other document that positions came from, if it has agreed on others and is not among those that he knows of.
void YCheckAndereZuAbschlaege(const Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger,
                              const Y_Kid_Set& bekannte);
// One of them may agree on something after its first pieces have come. The user hears that with the next ones.
// Invalid: none has come from there, or the totals have, too.
Y_ID YFindLetztesStueck(const IBeleg& beleg, const IBeleg& quelle);
void YCheckSpaetVereinbarteEinesAnderen(const IBeleg& beleg, const IBeleg& vorgaenger, const IBeleg& anderer,
                                        const Y_ID& letztesStueck);
// It also has one customer, VAT, rate of exchange and cash discount. The user hears when a further document has others
// than those that he knows of.
void YCheckAndereBerechnung(const IBeleg& beleg, const Y_Kid_Set& bekannte);
void YCheckEigeneBerechnung(const IBeleg& beleg, const IBeleg& quelle);  // the first one, where it had goods of its own
// They stay when all positions of the document that they came from have gone back.
void YCheckZuAbschlaegeOhneHerkunft(const IBeleg& beleg, const IBeleg& herkunft);
// An invoice has copies of what a contract bills, which is no origin of it unless it is its reference.
void YCheckVereinbartesDesVertrags(const IBeleg& rechnung, const IBeleg& summenAus, const IBeleg& vertrag);
// The same for a chain of invoices, which has the terms of its main order: asked before it takes the first pieces of an
// order that was called off, and told after that. Null: they come from elsewhere, or it has some already.
const IBeleg* YFindNeuenAbruf(const IBeleg& beleg, const IBeleg& quelle);
void YCheckVereinbartesDesAbrufs(const IBeleg& beleg, const IBeleg& abruf);
// A chain has the discounts and surcharges of its first partial invoice, and the rate of exchange of its first link.
// The user hears when the order has got others or lost some, and when that or the partial invoice before has taxed its
// goods at another rate. True: there is something to hear.
bool YCheckSpaetVereinbarte(const Y_KettenRechnung& rechnung, const IBeleg& vorgaenger);
// Or when a partial invoice has got some of its own late, or another rate.
void YCheckSpaetGeaenderte(const Y_KettenRechnung& schlussRechnung, const IBeleg& teilRechnung);
// Plain invoices have what the order says by then. The user hears of a percentage that the one before had not yet, or
// at another rate, or that the order has given up since: as a whole it costs something else.
void YCheckProzenteDerVorigen(const IBeleg& rechnung, const IBeleg& auftrag);
// A document keeps its discounts, surcharges, VAT and rate of exchange when further pieces come from the one that its
// totals came from. The user hears when that has others by now. After a refund, a fixed amount that the refunded
// invoice did not have is no matter of the one that bills its goods anew.
void YCheckNeuVereinbarte(const IBeleg& beleg, const IBeleg& vorgaenger, const IBeleg* erstattete = nullptr);
