#pragma once
#include "lumo/fwd.h"
#include "platform/fwd.h"

// A document that comes into a process brings the names of its alternatives, or of its supplements, from one list of
// texts to the other. Without its name, an alternative would be sold in the next copy.
void YTakePosArtTexte(const IBeleg& beleg, const Y_NachtragsTextListe& von, Y_NachtragsTextListe& nach);
