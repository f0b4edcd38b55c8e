#pragma once
#include "lumo/subentries/YEntryListe.h"

// Entries of any level: the quantity server of an entry, the result of a search.
class Y_PosTabEntryListe : public Y_EntryListe<IPosTabEntry> {};
