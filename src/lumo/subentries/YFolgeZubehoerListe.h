#pragma once
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/YUnterEntryListe.h"

extern template class Y_UnterEntryListe<IFolgeZubehoerEntry, IZubehoerEntry>;

// The follow-up accessories of an accessory.
class Y_FolgeZubehoerListe : public Y_UnterEntryListe<IFolgeZubehoerEntry, IZubehoerEntry> {};
