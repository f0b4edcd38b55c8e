/*
 * Chooses how pictures are exported: as binary data or as a file.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_PICTUREEXPORTFORMAT(V) \
  V(Binaer, IsBinaer, L"PICTUREFORMAT_BINAER", 1) \
  V(Datei, IsDatei, L"PICTUREFORMAT_DATEI", 2)
Y_ENUM(Y_AtPictureExportFormat, Y_AT_PICTUREEXPORTFORMAT)
