#pragma once
#include "platform/appfw/IEnum.h"

// What the measuring tool made of a position or a piece; merged: it is equal to the changed one before it
#define Y_AT_AUFMASSOBJACTION(V) \
  V(Unchanged, IsUnchanged, L"AUFM_OBJ_ACTION_UNCHANGED", 1) \
  V(Changed, IsChanged, L"AUFM_OBJ_ACTION_CHANGED", 2) \
  V(Inserted, IsInserted, L"AUFM_OBJ_ACTION_INSERTED", 3) \
  V(Deleted, IsDeleted, L"AUFM_OBJ_ACTION_DELETED", 4) \
  V(Merged, IsMerged, L"AUFM_OBJ_ACTION_REPLACED", 5)
Y_ENUM(Y_AtAufmassObjAction, Y_AT_AUFMASSOBJACTION)
