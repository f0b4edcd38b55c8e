#pragma once
#include "lumo/fwd.h"

// What was agreed for a window and its parts holds for a variant of it, too: free, at a typed price or at a discount. A
// part that only the variant has keeps the internal discount that it had in the previous one.
void YTakeKonditionen(const Y_KonstruktionsEntry& basis, Y_KonstruktionsEntry& variante,
                      const Y_KonstruktionsEntry* bisherige = nullptr);

// Parts that only the variant has cost so many times as much.
void YRabattiereEigeneTeile(const Y_KonstruktionsEntry& basis, Y_KonstruktionsEntry& variante, double faktor);
