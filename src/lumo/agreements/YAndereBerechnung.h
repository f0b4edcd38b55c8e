#pragma once
#include "lumo/fwd.h"
#include "platform/core/YObjSet.h"

// A document has one customer, VAT, rate of exchange and cash discount. What does the user hear when goods come from
// one that has others?

// The further documents that goods come from are compared with those that he knows of.
void YCheckAndereBerechnung(const IBeleg& beleg, const Y_Kid_Set& bekannte);
void YCheckEigeneBerechnung(const IBeleg& beleg, const IBeleg& quelle);  // the first one, where it had goods of its own
void YCheckVerschiedenes(const IBeleg& a, const IBeleg& b, const IBeleg& beleg);  // two whose goods it has

bool YHatGleicheMwst(const IBeleg& a, const IBeleg& b);
// True: he hears of it. The rate of exchange stays as with the first pieces, and what an invoice deducts was taxed as
// it was billed.
bool YCheckKurs(const IBeleg& beleg, const IBeleg& voriger, const IBeleg& quelle);
bool YCheckSaetze(const IBeleg& rechnung, std::initializer_list<const IBeleg*> fruehere);
