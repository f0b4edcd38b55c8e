#pragma once
#include "platform/fwd.h"

struct Y_DatenExportHelper {
  static bool LangTextToExchangeItem(const IRTFStream& text, const Y_AtLangtextExportFormat& format,
                                     Y_ExchangeItemClass& item, Y_Error& error);
  static bool MengeToExchangeItem(const Y_Menge& menge, Y_ExchangeItemClass& item);
  static bool PictureToExchangeItem(const Y_PictureHolder& bild, const Y_FileName& file,
                                    const Y_PictureSettings& settings, Y_ExchangeItemClass& item, Y_Error& error);
  static bool PrepareTargetDir(const Y_FileName& dir, Y_Error& error);  // makes it when missing
  static bool PrepareTargetFile(const Y_LStringW& name, const Y_FileName& dir, const Y_LStringW& extension,
                                Y_FileName& file, Y_Error& error);
};
