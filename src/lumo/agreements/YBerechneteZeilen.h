#pragma once
#include <vector>

#include "lumo/fwd.h"
#include "platform/fwd.h"

// Several documents may be made from one, the whole: two invoices for an order, say. A line of its totals, such as the
// freight, belongs to all of them together. Which ones have charged it?

bool YIsBerechnetIn(const IBeleg& beleg, const Y_ID& zeile);  // does it charge the line, or hold it in its prices?
// Has another document charged it than this one, and not given it back since?
bool YIsAnderswoBerechnet(const ISumTabEntry& zeile, const IBeleg& ganzer, const IBeleg& beleg);
// Which others have, also of those that bill what stands above the whole?
std::vector<const IBeleg*> YGetAndereBerechnende(const ISumTabEntry& zeile, const IBeleg& ganzer, const IBeleg& beleg);

// What was refunded may be written anew, maybe once more: which invoice did it begin with, and which ones stand for it
// now? One in place of a final invoice has the totals of its order.
const IBeleg& YGetErsteRechnung(const IBeleg& rechnung);
std::vector<const IBeleg*> YGetNeuGeschriebene(const IBeleg& erste);
bool YIsZurueckgenommen(const IBeleg& rechnung);  // the customer keeps nothing of it, and none stands for it

// Who is still to bill the goods of an order?
bool YFolgtEineRechnung(const IBeleg& auftrag);   // for some, which no invoice and no contract has yet
bool YIsGanzUnterVertrag(const IBeleg& auftrag);  // nobody but its contracts, each of them again and again

// The steps of the answer
namespace Y_BerechneteZeilen {
using Belege = std::vector<const IBeleg*>;

// All that bill one of the documents at its own terms, and what is written anew for such an invoice after its refund
Belege GetRechnungen(const Y_VkVorgang& vorgang, const std::vector<Y_ID>& ganze);
// All that have goods of an order, also the final invoice of another one, or of the main order that it was called off
// from
Belege GetRechnungenMitWare(const IBeleg& auftrag);
// Who shares the fixed amounts of the whole with a document?
Belege GetTeile(const IBeleg& ganzer, const IBeleg& beleg);
// For an invoice or a contract, the whole may itself be a part, of its main order, say. Null: it is not.
const IBeleg* FindDarueber(const IBeleg& ganzer, const IBeleg& beleg);
Belege GetDaneben(const IBeleg& ganzer, const IBeleg& beleg);  // who bills that
Belege Vereine(Belege teile, const Belege& weitere);

// Which of them have charged a line, other than the document itself, and not given it back since?
Belege GetBerechnende(const ISumTabEntry& zeile, const Belege& teile, const IBeleg& beleg);
// And so that the customer does not owe it anew? He does not either after a refund in part, or alone while he kept the
// goods: he would pay it after all.
Belege GetEndgueltigBerechnende(const ISumTabEntry& zeile, const Belege& teile, const IBeleg& beleg);
}  // namespace Y_BerechneteZeilen
