#pragma once
#include <vector>

#include "lumo/fwd.h"
#include "platform/core/YObjSet.h"

// A document has one set of discounts and surcharges, and these hold for all its positions. The user hears of each
// other document that positions came from, if it has agreed on others and is not among those that he knows of.
void YCheckAndereZuAbschlaege(const Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger,
                              const Y_Kid_Set& bekannte);
// They stay when all positions of the document that they came from have gone back.
void YCheckZuAbschlaegeOhneHerkunft(const IBeleg& beleg, const IBeleg& herkunft);

void YReportAndereZuAbschlaege(const IBeleg& vorgaenger, const std::vector<const IBeleg*>& andere);
