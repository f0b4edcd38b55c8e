#pragma once
#include "platform/fwd.h"

// How exports write long texts, quantities and pictures, and where their files go.
struct Y_DatenExportHelper {
  // "content_as_string", plain or rich text, or "content", a blob.
  static bool LangTextToExchangeItem(const IRTFStream& text, const Y_AtLangtextExportFormat& format,
                                     Y_ExchangeItemClass& item, Y_Error& error);
  // "menge_wert", "menge_einheitid" and "menge_einheit", so that they can stand among an entry's own values.
  static bool MengeToExchangeItem(const Y_Menge& menge, Y_ExchangeItemClass& item);
  // Into the file, whose name becomes "imagefile", or as blob "imagedata" in the format of the file.
  static bool PictureToExchangeItem(const Y_PictureHolder& bild, const Y_FileName& file,
                                    const Y_PictureSettings& settings, Y_ExchangeItemClass& item, Y_Error& error);
  static Y_DrawOptions GetPictureDrawOptions();                         // how drawings look that leave the system
  static bool PrepareTargetDir(const Y_FileName& dir, Y_Error& error);  // makes it when missing
  // The name, which may come from data, stays in the folder. The folder is made; an older file stays until the writer
  // replaces it by a complete one.
  static bool PrepareTargetFile(const Y_LStringW& name, const Y_FileName& dir, const Y_LStringW& extension,
                                Y_FileName& file, Y_Error& error);
};
