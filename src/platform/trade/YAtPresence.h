/*
 * Tells whether an object is available, in the trash can or deleted.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_PRESENCE(V) \
  V(Available, IsAvailable, L"PRESENCE_AVAILABLE", 1) \
  V(InTrashCan, IsInTrashCan, L"PRESENCE_INTRASHCAN", 2) \
  V(Deleted, IsDeleted, L"PRESENCE_DELETED", 3)
Y_ENUM(Y_AtPresence, Y_AT_PRESENCE)
