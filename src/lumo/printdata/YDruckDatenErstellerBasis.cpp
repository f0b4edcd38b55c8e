/*
 * Holds what the print data visitors share: setting up the target tree with its version entry,
 * exporting pictures and formatted texts, and collecting texts that exist only in the other
 * language. A derived class notes such texts while it writes and calls ReportUnuebersetztes
 * afterwards, which turns them into one hint.
 */
#include "lumo/printdata/YDruckDatenErstellerBasis.h"

#include "platform/appfw/YPictureHolder.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YCharacters.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YMakeString.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YDatenExportHelper.h"
#include "platform/trade/YEinheitenUmrechner.h"

Y_DruckDatenErstellerBasis::Y_DruckDatenErstellerBasis(Y_ExchangeItemClass& ziel, IWorkerThread* thread)
    : Y_DataVisitor(thread, &ziel) {
  ziel.AddVersionEntry(1);
}

Y_DruckDatenErstellerBasis::Y_DruckDatenErstellerBasis(const Y_LStringW& wurzel, IWorkerThread* thread)
    : Y_DataVisitor(thread) {
  CreateEigenesZiel(wurzel).AddVersionEntry(1);
}

Y_DrawOptions Y_DruckDatenErstellerBasis::GetPictureDrawOptions() {
  return Y_DatenExportHelper::GetPictureDrawOptions();
}

Y_Size Y_DruckDatenErstellerBasis::GetPictureSize() { return Y_GUIUnitConverter::GetSquare(40); }

// Only an embedded picture yields image data; one that is merely referred to goes out by its name.
// If loading or rendering fails, the method returns before either key is written.
bool Y_DruckDatenErstellerBasis::PictureToExchangeItem(const Y_PictureHolder& bild, Y_ExchangeItem* item) {
  Y_ExchangeItemClass* const ziel = YItemClass(item);
  if (!ziel) return false;
  Y_ArchiveRef jpeg;
  if (bild.HasEmbeddedPicture()) {
    const auto picture = bild.LoadEmbeddedPicture(GetError());
    if (!picture) return false;
    const auto pixmap =
        picture->ToPixmap(GetPictureSize(), GetPictureNbrOfColours(), GetPictureDrawOptions(), GetError());
    if (!pixmap) return false;
    auto archive = std::make_unique<Y_Archive>();
    // One that cannot be encoded is printed without: see GetError.
    if (pixmap->StoreToArchiveRawAs(*archive, L".jpg", GetError())) {
      jpeg = std::move(archive);
      Y_YappfwModulHelper::LogPicture(L"LOG_BEREISTELLUNGS_PICTDATA", L".jpg", jpeg);  // as the log setting is spelled
    }
  }
  // The reference is still null if there was no embedded picture or the encoding failed. The key
  // is written in both cases.
  ziel->AddItem(L"imagedata", X_Blob(jpeg));
  // Having an embedded picture and that picture being active are separate questions. If one is
  // embedded but the name is active, image data and name are both written.
  ziel->AddItem(L"universal_picturename",
                bild.IsEmbeddedPictureActive() ? Y_LStringW() : bild.GetActivePictureName().ToString());
  return true;
}

// Errors go to the caller's object and not to GetError, so that a caller can wrap them in a
// message of its own before passing them on.
bool Y_DruckDatenErstellerBasis::LangTextToExchangeItem(const IRTFStream& text, const Y_AtLangtextExportFormat& format,
                                                        Y_ExchangeItem* item, Y_Error& error) {
  Y_ExchangeItemClass* const ziel = YItemClass(item);
  if (!ziel) return false;
  // Formats are listed explicitly so that an unknown one ends in an error naming it, not in a
  // missing text.
  if (format.IsString() || format.IsRTFString() || format.IsBinaer())
    return Y_DatenExportHelper::LangTextToExchangeItem(text, format, *ziel, error);
  return YFail(error, L"STD_ERROR", {L"LangTextToExchangeItem - unknown exportformat: " + format.GetT()});
}

// Trimming first keeps a text of nothing but blanks from being reported. Equal excerpts are listed
// once, even if several lines share them.
void Y_DruckDatenErstellerBasis::NoteUnuebersetztes(const IRTFStream& anderer) {
  const Y_LStringW worte = YTrim(anderer.GetText(L" "));
  if (!worte.IsEmpty()) m_unuebersetztes.AddIfNew(L"„" + YExcerpt(worte) + L"“");
}

void Y_DruckDatenErstellerBasis::ReportUnuebersetztes() {
  if (m_unuebersetztes.IsEmpty()) return;
  YGetActiveErrorHandler().HandleHint(L"ERF_HINT_DRUCK_OHNE_TEXT", {TokenListToString(m_unuebersetztes, L", ")});
  // Emptying the list makes a second call silent until something new is noted.
  m_unuebersetztes.clear();
}
