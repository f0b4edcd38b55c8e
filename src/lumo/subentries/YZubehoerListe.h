/*
 * Turns the list template for accessories into a class that can be forward-declared.
 */
#pragma once
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/subentries/YUnterEntryListe.h"

extern template class Y_UnterEntryListe<IZubehoerEntry, IPositionEntry>;

// The accessories of a position.
class Y_ZubehoerListe : public Y_UnterEntryListe<IZubehoerEntry, IPositionEntry> {};
