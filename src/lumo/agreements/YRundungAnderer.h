#pragma once
#include "lumo/fwd.h"
#include "platform/core/YObjSet.h"

// Two orders that were rounded, each for itself, are as round together, until one of them gets all its pieces back.
// False: nothing has changed. What the user has removed of those that he knows of stays away.
bool YErgaenzeRundungAnderer(Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger,
                             const Y_Kid_Set& bekannte);
bool YEntferneRundungVon(const IBeleg& vorgaenger, const IBeleg& beleg);
// Who takes a quote one position at a time beside another one has the line that makes it round with the last of them.
bool YErgaenzeRundungDesGanzen(Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger, const IBeleg& quelle);
// A copy comes from no other document: what has made several round is one line there, and its own.
void YVereinigeRundungen(IBeleg& kopie, const IBeleg& quelle);
