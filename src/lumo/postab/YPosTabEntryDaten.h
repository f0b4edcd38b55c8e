#pragma once
#include "lumo/measures/YArtikelMenge.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YAtLumoSymbol.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTabEntryError.h"
#include "lumo/prices/YArtikelPreis.h"
#include "lumo/production/YArtikelGewicht.h"
#include "lumo/production/YArtikelZeit.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/appfw/YPictureHolder.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/calc/YAtTextBasis.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/YLieferInfo.h"
#include "platform/trade/YPreis.h"
#include "platform/trade/YProzent.h"

// The prices that an entry shows in one view.
struct Y_EntryPreise {
  Y_Preis Stueck;  // its own article for one piece, rounded as the currency is
  Y_Preis Einzel;  // with the shares of the entries that are offset into it
  Y_Preis Gesamt;  // for all its pieces

  Y_EntryPreise() = default;
  Y_EntryPreise(const Y_EntryPreise&) = delete;
  Y_EntryPreise& operator=(const Y_EntryPreise& other);  // the amounts; currencies and rounders stay
};

// What a copy of an entry takes over by plain assignment. A level stores only the members that it has a use for.
struct Y_PosTabEntryWerte {
  // Renewed at the first reading after a change
  mutable Y_PosTabEntryError m_fehler;
  mutable Y_EntryPreise m_mandantPreise, m_gpPreise;
  mutable Y_AtLumoSymbol m_preisSymbol;  // beside the unit price

  Y_PosNummer m_posNbr;
  int m_stueck = 1;
  Y_LStringW m_kurzBez, m_artikelNr, m_artikelNrIntern, m_sortKz;
  Y_LStringW m_notiz;        // lines end with "\n"
  Y_LStringW m_reserveText;  // languages of typed texts (surcharge), or own VAT keys (offset entry)
  Y_MultiLanguageRTFText m_langText;
  Y_AtTextBasis m_textBasis = Y_AtTextBasis::Handeingabe();
  Y_PictureHolder m_picture;

  Y_ArtikelMenge m_artikelMenge;
  Y_ArtikelPreis m_artikelPreis;
  Y_ArtikelGewicht m_artikelGewicht;
  Y_ArtikelZeit m_artikelZeit;
  Y_AtArtikelPreisBasis m_preisBasis;
  Y_Prozent m_mietSatz{Y_Percent::Infinite};  // a month; without a value: not for rent
  Y_LieferInfo m_lieferInfo;

  bool m_skontoFaehig = false, m_kundenRabattFaehig = false, m_zukaufArtikel = false, m_dienstleistung = false;
  bool m_skizzeDrucken = false;

  Y_ID m_warenGruppe = Y_KidFactory::GetKidKeinenEintrag(), m_provision = Y_KidFactory::GetKidKeinenEintrag();
  Y_ID m_erloeskonto = Y_KidFactory::GetKidKeinenEintrag(), m_fibuKostenStelle = Y_KidFactory::GetKidKeinenEintrag();
  Y_ID m_mwstKey, m_mwst2Key, m_dbSchema;
  X_Id m_datengeber;

  // Of positions only
  Y_PosNummer m_posNbrIntern, m_posNbrArchitekt;
  X_String m_extSysKey;

  // Of the entries below a position only
  bool m_intern = false;  // not shown to the business partner
  Y_Date m_lieferDatum;
};

// The data of an entry of any level. Its kind and its managers change them directly, and then mark the entry dirty.
class Y_PosTabEntryDaten : public Y_PosTabEntryWerte {
 public:
  enum AT_Ebene { Position = 1, Zubehoer = 2, FolgeZubehoer = 4, Extension = 8 };

  Y_ID m_kid;
  std::unique_ptr<Y_PosTabEntryArt> m_posArt;   // never null
  std::unique_ptr<Y_QuendObjInfo> m_lvPosInfo;  // the item of a bill of quantities that it comes from; may be null
  bool m_abgeteilt = false;                     // split off a line of its document, and not yet inserted; in no copy

  Y_EntryPreise& Preise(Y_LumoAnsicht ansicht) const {
    return ansicht.IsMandantActive() ? m_mandantPreise : m_gpPreise;
  }
  void PutPosArt(std::unique_ptr<Y_PosTabEntryArt> art);  // makes the entry its owner; nothing else follows
  void SetAltePreisDarstellung(const Y_LStringW& key);    // which old records hold beside the price
  void LieferInfoFromStammdaten(const Y_ExchangeItemClass& data, bool mitLieferTagen = false);

 protected:
  Y_PosTabEntryDaten(IPosTabEntry& entry, AT_Ebene ebene, const Y_ID& kid);
  Y_PosTabEntryDaten(const Y_PosTabEntryDaten&) = delete;
  ~Y_PosTabEntryDaten();

  bool HasKinder() const { return m_ebene == Position || m_ebene == Zubehoer; }  // its level can have some
  void PutWaehrung(Y_LumoAnsicht ansicht, const Y_Waehrung& waehrung);
  void CopyDaten(const Y_PosTabEntryDaten& source);  // all but the id

  // What the levels have in common in their exchange items, print marks and master data
  bool DatenToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const;
  bool PosArtToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const;  // and the bill-of-quantities info
  int DatenFromItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info);  // the version; 0: failed
  bool DatenToField(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const;
  bool DatenFromStammdaten(const Y_ExchangeItemClass& data, Y_ErrorLog& log);
  bool KontierungFromStammdaten(const Y_ExchangeItemClass& data);  // its VAT, groups, supplier of data and accounts
  static bool ReportFehlendenWert(const Y_LStringW& key, Y_ErrorLog& log);            // false
  static Y_PosNummer Y_PosTabEntryWerte::* GetBezugsNummer(const Y_LStringW& marke);  // null: the mark names none

 private:
  // The records of the technique module, from which only positions and add-ons are made, have keys of their own.
  template <class T>
  bool Lies(const Y_ExchangeItemClass& data, T& field, const Y_LStringW& key, const Y_LStringW& technikKey) const;
  void ItemWerte(Y_Fields& f);
  void ItemTexte(Y_Fields& f);
  void ItemIds(Y_Fields& f);
  void ItemTeile(Y_Fields& f, int version);
  void ReadAlteWerte(Y_Fields& f, int version);
  bool PosArtFromItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info);
  bool ChildToField(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const;

  IPosTabEntry& m_entry;
  const AT_Ebene m_ebene;
};
