#pragma once
#include "lumo/fwd.h"
#include "platform/calc/YArtikelBAnweisung.h"
#include "platform/fwd.h"

// The pieces of the transfer format that several writers and readers share.
class Y_TransferDatenBasis {
 public:
  // A picture that comes as raw data is embedded under the name.
  static bool ImportierePicture(Y_PictureHolder& picture, const Y_LStringW& name, const Y_ExchangeItem* item,
                                Y_Error& error);
  static bool ImportiereLangText(Y_MultiLanguageRTFText& text, const Y_LStringW& isoCode, const Y_ExchangeItem* item,
                                 Y_Error& error);
  static bool ImportiereHinweis(Y_SingleLanguageRTFText& text, const Y_ExchangeItem* item, Y_Error& error);
  static bool ImportiereLieferInfo(Y_LieferInfo& info, const Y_ExchangeItem* item, Y_Error& error);
  static bool ImportiereAnforderungen(Y_KonstruktionsAnforderung& anforderung, const Y_ExchangeItem* item,
                                      Y_Error& error);
  static bool ImportiereBAnweisungen(Y_ArtikelBAnweisungListe& liste, const Y_ExchangeItem* item, bool replace,
                                     Y_Error& error);
};
