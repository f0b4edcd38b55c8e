#pragma once
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "platform/core/YPtrArray.h"

// The follow-up accessories of an accessory, which owns them through this list.
class Y_FolgeZubehoerListe : public Y_PtrArray<IFolgeZubehoerEntry> {};
