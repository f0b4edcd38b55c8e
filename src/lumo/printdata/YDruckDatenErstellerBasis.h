#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/screen/YPicture.h"
#include "platform/trade/YAtLangtextExportFormat.h"
#include "platform/trade/YVisitor.h"

// Base of the visitors that write what the host's print templates read: a tree with fixed keys, in the currency and
// language of one view. After a failure the tree keeps what was written, and GetError has the reasons.
class Y_DruckDatenErstellerBasis : public Y_DataVisitor {
  Y_CLASS(Y_DruckDatenErstellerBasis)
  Y_ExchangeItemClass& GetExchangeData() const { return *GetZiel(); }

 protected:
  Y_DruckDatenErstellerBasis(Y_ExchangeItemClass& ziel, IWorkerThread* thread);
  Y_DruckDatenErstellerBasis(const Y_LStringW& wurzel, IWorkerThread* thread);  // makes and owns a tree of that name

  static Y_DrawOptions GetPictureDrawOptions();
  static constexpr int GetPictureNbrOfColours() { return 256; }
  static Y_Size GetPictureSize();
  bool PictureToExchangeItem(const Y_PictureHolder& bild, Y_ExchangeItem* item);  // a JPEG of 40 by 40 mm
  static bool LangTextToExchangeItem(const IRTFStream& text, const Y_AtLangtextExportFormat& format,
                                     Y_ExchangeItem* item, Y_Error& error);
  bool AddLangText(Y_ExchangeItemClass& item, const IRTFStream& text) {
    return LangTextToExchangeItem(text, m_textFormat, &item, GetError());
  }
  // What was typed in one language only is blank on the paper of who reads another: the user hears which lines.
  void NoteUnuebersetztes(const IRTFStream& anderer);
  void ReportUnuebersetztes();

  Y_LumoAnsicht m_ansicht = Y_LumoAnsicht::Mandant();
  Y_AtLangtextExportFormat m_textFormat;

 private:
  Y_String_Array m_unuebersetztes;
};
