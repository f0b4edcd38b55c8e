#pragma once
#include "lumo/fwd.h"
#include "platform/calc/YArtikelBAnweisung.h"
#include "platform/core/IWorkerThread.h"
#include "platform/core/YError.h"
#include "platform/screen/YPicture.h"

// The base of all that write, read or check transfer data, and the pieces of the format that several of them share.
class Y_TransferDatenBasis {
  Y_CLASSNAME(Y_TransferDatenBasis)
  explicit Y_TransferDatenBasis(IWorkerThread* thread) : m_thread(thread) {}
  Y_TransferDatenBasis(const Y_TransferDatenBasis&) = delete;
  virtual ~Y_TransferDatenBasis() = default;
  virtual Y_LStringW ClassName() const = 0;
  virtual Y_LStringW LowerClassName() const = 0;
  Y_Error& GetError() { return m_error; }

  // Readers accept every version from 1 up to these.
  static constexpr int GetBelegDataVersionNbr() { return 11; }
  static constexpr int GetPosTabDataVersionNbr() { return 7; }
  static constexpr int GetSumTabDataVersionNbr() { return 1; }
  static constexpr int GetGutmannDataVersionNbr() { return 1; }
  static constexpr int GetOrgadataDataVersionNbr() { return 1; }
  static constexpr int GetWebShopDataVersionNbr() { return 1; }

  enum At_Mode { ModeNone = 0, ModeAnfrage = 1, ModeBestellung = 2, ModeAustauschBeleg = 4 };  // coming or going
  static At_Mode GetModeForBeleg(const Y_AtVKBelegArt& art);
  static At_Mode GetModeForBeleg(const Y_LStringW& className);  // whatever its case
  static At_Mode GetModeForBeleg(const IBeleg* beleg);

  // How the pictures of positions are drawn for the transfer
  static Y_DrawOptions GetPictureDrawOptions();
  static constexpr int GetPictureNbrOfColours() { return 256; }
  static Y_Size GetPictureSize();

  // True: its evaluation is usable, or it has none. Why it is not is noted at its price basis.
  static bool PruefeAuswertbasis(IPosTabEntry* entry, Y_Error& error);

  // ---- Records to and from items
  static bool ImportiereAnschrift(Y_Anschrift& anschrift, const Y_ExchangeItem* item, Y_Error& error);
  static bool ImportiereTechnikKey(Y_TechnikModulKey& key, const Y_ExchangeItem* item, Y_Error& error);
  static bool ImportiereLangText(Y_SingleLanguageRTFText& text, const Y_ExchangeItem* item, Y_Error& error);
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

 protected:
  bool HasToAbort() const { return m_thread && m_thread->HasToAbort(); }
  static wchar_t GetDecimalSeparatorIntern();
  static bool IsObjectAvailable(const Y_ExchangeItemClass* item, const Y_LStringW& presenceKey);  // and not deleted
  // Without a worker thread nothing is reported.
  void ReportPositionProgress(const IPosTabEntry* entry);
  void ReportFailure(const IPosTabEntry* entry, const Y_Error& details, bool asError) const;
  void ReportFailure(const IPosTabEntry* entry, const Y_ErrorLog& details, bool asError) const;

  int m_fortschritt = 0;          // reports so far
  Y_LStringW m_fortschrittsText;  // with a place for the number of the position
  IWorkerThread* const m_thread;  // may be null
  Y_Error m_error;
};
