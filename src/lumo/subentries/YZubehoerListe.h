#pragma once
#include "lumo/subentries/IZubehoerEntry.h"
#include "platform/core/YPtrArray.h"

// The accessories of a position, which owns them through this list.
class Y_ZubehoerListe : public Y_PtrArray<IZubehoerEntry> {};
