/*
 * Chooses whether all pictures are exported or none.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_PICTUREEXPORTKIND(V) \
  V(All, IsAll, L"PICTUREKIND_ALL", 1) \
  V(NoExport, IsNoExport, L"PICTUREKIND_NOEXPORT", 2)
Y_ENUM(Y_AtPictureExportKind, Y_AT_PICTUREEXPORTKIND)
