#pragma once
#include <vector>

#include "lumo/fwd.h"
#include "platform/fwd.h"

// A fixed amount may be due with each delivery, or only once. The user hears which ones another document has taken from
// the same predecessor, unless that was credited. A chain of invoices deducts its own, but no plain one before it, as
// for freight alone; a contract is billed again and again. A delivery note, a production order and an inquiry charge
// nothing. A credit note refunds nothing twice. The line that makes the gross sum of the whole round does so once.
void YCheckVergebeneFestbetraege(Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger);
// They may take off more than the first of the goods cost: the user hears that the sum is negative.
bool YIsDurchAbschlaegeNegativ(const IBeleg& beleg);
void YCheckAbschlaegeUeberWare(const IBeleg& beleg);
// Without any goods a document may still charge the freight, say, of the one that its totals come from.
bool YBerechnetFestbetraegeWeiter(const IBeleg& beleg);

// Who takes a charge or a discount out of an order hears which invoice has it already, since none gives it back. A
// percentage is only due of what an invoice bills, but a chain of them goes on with it.
void YCheckBerechnetesEntfernt(const ISumTabEntry& zeile, const IBeleg& beleg);

// Does the document charge the line, or hold it in its prices?
bool YIsBerechnetIn(const IBeleg& beleg, const Y_ID& zeile);
// Of one line of the whole: has another document charged it than this one?
bool YIsAnderswoBerechnet(const ISumTabEntry& zeile, const IBeleg& ganzer, const IBeleg& beleg);
// Which others have, also of those that bill what stands above the whole?
std::vector<const IBeleg*> YGetAndereBerechnende(const ISumTabEntry& zeile, const IBeleg& ganzer, const IBeleg& beleg);
bool YFolgtEineRechnung(const IBeleg& auftrag);  // for goods that no invoice and no contract has yet

// What was refunded may be written anew, maybe once more: which invoice did it begin with, and which ones followed? One
// in place of a final invoice has the totals of its order.
const IBeleg& YGetErsteRechnung(const IBeleg& rechnung);
std::vector<const IBeleg*> YGetNeuGeschriebene(const IBeleg& erste);

// Does the line make a sum round, that of the document or of one that it comes from?
bool YIsRundung(const ISumTabEntry& zeile, const IBeleg& beleg);
// Does the whole ask for another sum by now than all that bill it and this document together?
bool YIsAndersGerundet(const ISumTabEntry& rundung, const IBeleg& ganzer, const IBeleg& beleg);
// What others have charged of it is theirs: the line gets the rest. False: there is none.
bool YLeaveRestDerRundung(ISumTabEntry& rundung, const IBeleg& ganzer, const IBeleg& beleg, Y_Error& hinweis);
bool YSindNurCents(const Y_Currency& betrag, const Y_SumTab& summen);  // YRundungsAusgleich.h sees to them
