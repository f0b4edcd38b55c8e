/*
 * Puts long texts, quantities and pictures into exchange items and prepares the files that exports
 * write. A picture goes either to a file, with only its name in the item, or into the item as a
 * blob. Methods that can fail for an outside reason report it through the error argument, and the
 * bool result tells the caller whether to go on.
 */
#include "platform/trade/YDatenExportHelper.h"

#include "platform/appfw/YPictureHolder.h"
#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YFSSession.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YAtLangtextExportFormat.h"
#include "platform/trade/YMenge.h"
#include "platform/trade/YPictureSettings.h"
#include "platform/trade/YYtradeModulHelper.h"

bool Y_DatenExportHelper::LangTextToExchangeItem(const IRTFStream& text, const Y_AtLangtextExportFormat& format,
                                                 Y_ExchangeItemClass& item, Y_Error& error) {
  if (format.IsBinaer()) {
    // The archive is filled first and then handed over to the blob, which takes ownership.
    auto archive = std::make_unique<Y_Archive>();
    return text.StoreToArchive(*archive, error) && item.AddItem(L"content", X_Blob(Y_ArchiveRef(std::move(archive))));
  }
  if (format.IsEmpty()) return YFail(error, L"YTRADE_ERR_TEXTFORMAT");
  // An XML writer escapes what it writes: a text in a CDATA section is the same text.
  Y_LStringW inhalt = text.GetText(IRTFStream::GetNewLineText());
  // Rich text replaces the plain text read above; the other formats keep the plain one.
  if ((format.IsRTFString() || format.IsCDATA_RTFString()) && !text.GetRTFString(error, inhalt)) return false;
  return item.AddItem(L"content_as_string", inhalt);
}

bool Y_DatenExportHelper::MengeToExchangeItem(const Y_Menge& menge, Y_ExchangeItemClass& item) {
  const IEinheit* const einheit = menge.GetEinheit();
  // The first item that cannot be added ends the chain, so the later ones are then missing.
  return item.AddItem(L"menge_wert", menge.GetValue()) && item.AddItem(L"menge_einheitid", YGetKid(einheit)) &&
         item.AddItem(L"menge_einheit", YGetKurzBez(einheit));
}

bool Y_DatenExportHelper::PictureToExchangeItem(const Y_PictureHolder& bild, const Y_FileName& file,
                                                const Y_PictureSettings& settings, Y_ExchangeItemClass& item,
                                                Y_Error& error) {
  // No picture wanted or none there counts as success, and the item gets no entry.
  if (settings.GetExportKind().IsNoExport() || bild.IsEmpty()) return true;
  const auto picture = bild.GetPicture(error);
  if (!picture) return false;
  // The item is added last, so it names a file only after that file has been stored. The name goes
  // in without its folder.
  if (settings.GetExportFormat().IsDatei())
    return PrepareTargetDir(Y_FileName(file.GetDir(), true), error) &&
           picture->StoreToPixmap(file, settings.GetSize(), settings.GetColours(), settings.GetDrawOptions(), error) &&
           item.AddItem(L"imagefile", file.GetName() + file.GetExtenstion());
  const auto pixmap = picture->ToPixmap(settings.GetSize(), settings.GetColours(), settings.GetDrawOptions(), error);
  auto archive = std::make_unique<Y_Archive>();
  // The extension selects the format of the blob; a file name without one gives a JPEG.
  const Y_LStringW endung = file.GetExtenstion().IsEmpty() ? Y_LStringW(L".jpg") : file.GetExtenstion();
  return pixmap && pixmap->StoreToArchiveRawAs(*archive, endung, error) &&
         item.AddItem(L"imagedata", X_Blob(Y_ArchiveRef(std::move(archive))));
}

Y_DrawOptions Y_DatenExportHelper::GetPictureDrawOptions() {
  Y_DrawOptions options;  // in the numbers of the modules that draw
  options.SetStretchMode(1);
  options.SetBackgroundColor(5);  // white
  options.SetDimensioningReference(4);
  options.SetDimensioningLevel(2);
  return options;
}

bool Y_DatenExportHelper::PrepareTargetDir(const Y_FileName& dir, Y_Error& error) {
  return Y_FS_Session::MakeDirIfNotExist(dir, error);
}
bool Y_DatenExportHelper::PrepareTargetFile(const Y_LStringW& name, const Y_FileName& dir, const Y_LStringW& extension,
                                            Y_FileName& file, Y_Error& error) {
  // Both "csv" and ".csv" give "name.csv", and an empty extension adds no dot.
  const bool mitPunkt = extension.IsEmpty() || std::wstring_view(extension).starts_with(L'.');
  const Y_LStringW datei = name + (mitPunkt ? extension : L"." + extension);
  if (!PrepareTargetDir(dir, error)) return false;
  const Y_FileName ordner(dir.GetFileName(), true);  // also without its closing separator
  // Only the name is corrected, not the folder, whose separators have to stay.
  file = Y_FileName(ordner.GetFileName() + Y_FileName::MakeCorrectFileName(datei));
  return true;
}
