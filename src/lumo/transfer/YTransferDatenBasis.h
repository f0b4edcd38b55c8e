#pragma once
#include "lumo/fwd.h"
#include "platform/calc/YArtikelBAnweisung.h"
#include "platform/core/YError.h"
#include "platform/core/YHostCall.h"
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
  // Beside those, of what comes in: where from. Entries take their master data by it (Y_StammdatenLeser).
  enum At_Herkunft { ModeWebShop = 8, ModePositionsImport = 16, ModeGutmann = 32, ModeOrgadata = 64, ModeNorlat = 128 };
  static At_Mode GetModeForBeleg(const Y_AtVKBelegArt& art);
  static At_Mode GetModeForBeleg(const Y_LStringW& className);  // whatever its case
  static At_Mode GetModeForBeleg(const IBeleg* beleg);

  // How the pictures of positions are drawn for the transfer
  static Y_DrawOptions GetPictureDrawOptions();
  static constexpr int GetPictureNbrOfColours() { return 256; }
  static Y_Size GetPictureSize();

  // True: its evaluation is usable, or it has none. Why it is not is noted at its price basis.
  static bool PruefeAuswertbasis(IPosTabEntry* entry, Y_Error& error);

  // ---- Records to and from items; the caller decides under which name they stand. False: no item of the right kind,
  // or see the error. What a reader does not find stays as it was.
  using Item = Y_ExchangeItem;
  static bool AnschriftToExchangeItem(Y_ExchangeItemClass* item, const Y_Anschrift& anschrift);
  static bool ImportiereAnschrift(Y_Anschrift& anschrift, const Item* item, Y_Error& error);
  static bool ItKontaktToExchangeItem(Y_ExchangeItemClass* item, const Y_ItKontakt& kontakt);
  static bool ImportiereItKontakt(Y_ItKontakt& kontakt, const Item* item, Y_Error& error);
  static bool TerminToExchangeItem(const Y_Termin& termin, const Y_LStringW& name, Item* liste, Y_Error& error);

  // Texts. A long text that does not come as "RTFTEXT" is plain text; one that does not come at all is empty.
  static bool LangTextToExchangeItem(const Y_MultiLanguageRTFText& text, const Y_LStringW& isoCode, Item* item,
                                     Y_Error& error);
  static bool LangTextToExchangeItem(const IRTFStream& text, Item* item, Y_Error& error);
  static bool ImportiereLangText(IRTFStream& text, const Item* item, Y_Error& error);
  static bool ImportiereLangText(Y_SingleLanguageRTFText& text, const Item* item, Y_Error& error);
  static bool ImportiereLangText(Y_MultiLanguageRTFText& text, const Y_LStringW& isoCode, const Item* item,
                                 Y_Error& error);
  static bool HinweisToExchangeItem(const Y_SingleLanguageRTFText& text, Item* item, Y_Error& error);
  static bool ImportiereHinweis(Y_SingleLanguageRTFText& text, const Item* item, Y_Error& error);

  // What a received document is called. The sender's number and that of the transfer are required.
  static bool ImportiereBelegBezeichnungAusXML(IBeleg* beleg, const Item* item, Y_Error& error);
  static bool ImportiereSrcBelegNummerAusXML(Y_InTransferBeleg* beleg, const Item* item, Y_Error& error);
  static bool ImportiereTransferNummerAusXML(Y_InTransferBeleg* beleg, const Item* item, Y_Error& error);
  static bool ImportiereUrBelegNummerAusXML(Y_InTransferBeleg* beleg, const Item* item, Y_Error& error);

  // Of the technique module. But for the first one, the readers require what they read.
  static bool TechnikKeyToExchangeItem(const Y_TechnikModulKey& key, Item* item, Y_Error& error);
  static bool ImportiereTechnikKey(Y_TechnikModulKey& key, const Item* item, Y_Error& error);
  static bool ImportiereTechnikKey(Y_TechnikModulKey& key, bool mitKlasse, const Item* item, Y_Error& error);
  static bool TechnikGrunddatenToExchangeItem(const Y_TechnikGrunddaten& daten, Item* item, Y_Error& error);
  static bool ImportiereTechnikGrunddaten(Y_TechnikGrunddaten& daten, const Item* item, Y_Error& error);
  static bool TechnikPosStatusToExchangeItem(const Y_TechnikPosStatus& status, Item* item, Y_Error& error);
  static bool ImportiereTechnikPosStatus(Y_TechnikPosStatus& status, const Item* item, Y_Error& error);
  static bool TechnikAuswArtToExchangeItem(const Y_TechnikAuswertArt& art, Item* item, Y_Error& error);
  static bool ImportiereTechnikAuswArt(Y_TechnikAuswertArt& art, const Item* item, Y_Error& error);
  static bool MassVorgabenToExchangeItem(const Y_AnbauMassVorgaben& vorgaben, Item* item, Y_Error& error);
  static bool ImportiereMassVorgaben(Y_AnbauMassVorgaben& vorgaben, const Item* item, Y_Error& error);

  // An embedded picture travels as a small JPEG, and is embedded again under the name.
  static bool PictureToExchangeItem(const Y_PictureHolder& picture, Item* item, Y_Error& error);
  static bool ImportierePicture(Y_PictureHolder& picture, const Y_LStringW& name, const Item* item, Y_Error& error);

  // Of products. A class that the sender has not determined leaves the own one.
  static bool EinsatzEmpfehlungToExchangeItem(Y_ExchangeItemClass* item, const Y_EinsatzEmpfehlung& empfehlung);
  static bool ImportiereEinsatzEmpfehlung(Y_EinsatzEmpfehlung& empfehlung, const Item* item, Y_Error& error);
  static bool AnforderungenToExchangeItem(Y_ExchangeItemClass* item, const Y_KonstruktionsAnforderung& anforderung);
  static bool ImportiereAnforderungen(Y_KonstruktionsAnforderung& anforderung, const Item* item, Y_Error& error);
  static bool BAnweisungenToExchangeItem(Y_ExchangeItemSequence* item, const Y_ArtikelBAnweisungListe& liste);
  // Appends. ohneListe is the answer where the item is no sequence.
  static bool ImportiereBAnweisungen(Y_ArtikelBAnweisungListe& liste, const Item* item, bool ohneListe, Y_Error& error);
  static bool LieferInfoToExchangeItem(Y_ExchangeItemClass* item, const Y_LieferInfo& info);
  static bool ImportiereLieferInfo(Y_LieferInfo& info, const Item* item, Y_Error& error);

 protected:
  bool HasToAbort() const { return YHasToAbort(m_thread); }
  static wchar_t GetDecimalSeparatorIntern();
  static bool IsObjectAvailable(const Y_ExchangeItemClass* item, const Y_LStringW& presenceKey);  // and not deleted
  bool TakeOver(bool ok, Y_TransferDatenBasis& worker);  // answers ok, with the errors of that worker
  // Without a worker thread nothing is reported.
  void ReportProgress(const Y_StringParam_List& params, int anzahl);
  void ReportPositionProgress(const IPosTabEntry* entry);
  void ReportFailure(const IPosTabEntry* entry, const Y_Error& details, bool asError) const;
  void ReportFailure(const IPosTabEntry* entry, const Y_ErrorLog& details, bool asError) const;

  int m_fortschritt = 0;          // reports so far
  Y_LStringW m_fortschrittsText;  // with places for the parameters of a report
  IWorkerThread* const m_thread;  // may be null
  Y_Error m_error;
};
