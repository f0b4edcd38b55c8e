#pragma once
#include "lumo/subentries/IPosExtensionEntry.h"
#include "platform/core/YPtrArray.h"

// The extensions of a position in the order of their rank. The position owns them through this list.
class Y_PosExtensionListe : public Y_PtrArray<IPosExtensionEntry> {};
