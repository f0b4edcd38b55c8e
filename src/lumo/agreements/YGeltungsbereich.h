#pragma once
#include <vector>

#include "lumo/fwd.h"
#include "platform/core/YObjSet.h"

// A document may have goods from several others, but has the totals of one of them. Do these hold for all?

// Whose totals does it have? What is written anew after a refund has those of its order, by way of the first invoice. A
// credit note refunds what that has asked for.
const IBeleg* YFindVereinbarenden(const IBeleg& beleg);
// An invoice may bill an order beside a contract, a main order may have a quote beside a bill of quantities, and a
// credit note may refund a plain invoice beside a final one.
bool YSindVonEinerArt(const IBeleg& a, const IBeleg& b);
// All of one kind that its goods came from, but for those already known
std::vector<const IBeleg*> YGetQuellenWie(const IBeleg& beleg, const IBeleg& quelle, const Y_Kid_Set& bekannte);
bool YIsNurZumTeilBestellt(const IBeleg& quelle);  // a quote

// Do these totals, which came from the predecessor, hold for the goods of the other one, too? What stands behind VAT,
// as a retention, makes no gross sum less round.
bool YHatGleicheZuAbschlaege(const Y_SumTab& summen, const IBeleg& anderer, const IBeleg& vorgaenger,
                             const IBeleg& beleg, bool nurVorMwst = false);
