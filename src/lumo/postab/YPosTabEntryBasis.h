#pragma once
#include "lumo/postab/YPosTabEntryDaten.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"

// What the entries of all four levels do alike. Face: the interface of the level.
//
// A change only marks the entry; prices, long text and errors are renewed when they are next read.
template <class Face>
class Y_PosTabEntryBasis : public Face, protected Y_PosTabEntryDaten {
 public:
  using AT_CauseForDirty = IPosTabEntry::AT_CauseForDirty;
  using Validator = std::shared_ptr<const Y_Validator>;

  const Y_PosTabEntryDaten& GetDaten() const override { return *this; }
  Y_PosTabEntryDaten& GetDaten() override { return *this; }

  // Storage, exchange and print. A kind with data of its own names them in ArchiveFields, or extends these.
  void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const override;
  void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) override;
  int ArchiveSize(Y_ArchiveInfo* info = nullptr) const override;  // counts what StoreToArchive writes, for every kind
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;

  // Questions
  bool HasOwner() const override { return this->GetOwner() != nullptr; }
  bool HasError() const override { return m_fehler.HasError(); }  // as last checked
  bool HasDatengeber() const override;
  bool HasLvPosInfo() const override { return m_lvPosInfo != nullptr; }
  bool DependsOnVermassung() const override { return m_artikelPreis.DependsOnVermassung(); }
  bool DependsOnKalkSchema() const override { return m_artikelPreis.DependsOnKalkSchema(); }
  bool DependsEkOnMaterial() const override { return m_artikelPreis.DependsEkOnMaterial(); }
  bool DependsEkOnZeiten() const override { return m_artikelPreis.DependsEkOnZeiten(); }
  bool IsNeuAuswertbar() const override { return m_artikelPreis.IsAuswerteBasisNeuAuswertbar(); }
  bool IsSkontoFaehig() const override { return m_skontoFaehig; }
  bool IsKundenRabattFaehig() const override { return m_kundenRabattFaehig; }
  bool IsSkizzeDruckenAktiv() const override { return m_skizzeDrucken; }
  bool IsZukaufArtikel() const override { return m_zukaufArtikel; }
  bool IsDienstleistung() const override { return m_dienstleistung; }
  bool IsMietPreisFaehig() const override { return m_mietSatz.GetValue() > 0; }
  bool IsBedarf() const override;
  bool IsNachtrag() const override;
  bool IsAlternativ() const override;
  bool SupportsMietPreise() const override { return true; }
  bool SupportsDienstleistung() const override { return true; }

  // Base data
  const Y_ID& GetKid() const override { return m_kid; }
  const Y_PosNummer& GetPosNbr() const override { return m_posNbr; }
  int GetStueck() const override { return m_stueck; }
  Y_LStringW GetKurzBez() const override { return m_kurzBez; }
  Y_LStringW GetNotiz(const Y_LStringW& newLine) const override;
  Y_LStringW GetArtikelNr() const override { return m_artikelNr; }
  Y_LStringW GetArtikelNrIntern() const override { return m_artikelNrIntern; }
  Y_LStringW GetSortKz() const override { return m_sortKz; }
  Y_Menge GetMenge() const override { return m_artikelMenge.GetGesamtMenge(Y_ArtikelMenge::OriginalEinheit); }
  Y_Menge GetGewicht() const override { return m_artikelGewicht.GetGewicht(); }
  Y_Prozent GetMietSatzPrz() const override { return m_mietSatz; }
  const Y_PictureHolder& GetPicture() const override { return m_picture; }
  Y_PictureHolder& GetPictureForChange() override;
  Y_LStringW GetAuswertBasisBez() const override { return m_artikelPreis.GetAuswertBasisBez(); }
  Y_LStringW GetVermassungsDescription() const override { return m_artikelMenge.GetVermassungsDescription(); }
  Y_ID GetRabattGruppe() const override { return m_artikelPreis.GetRabattGruppenId(); }
  Y_ID GetWarenGruppe() const override { return m_warenGruppe; }
  Y_ID GetProvision() const override { return m_provision; }
  Y_ID GetErloeskonto() const override { return m_erloeskonto; }
  Y_ID GetFibuKostenStelle() const override { return m_fibuKostenStelle; }
  Y_ID GetIdMwstKey() const override { return m_mwstKey; }
  Y_ID GetIdMwst2Key() const override { return m_mwst2Key; }
  Y_ID GetIdDbSchema() const override { return m_dbSchema; }
  X_Id GetIdDatengeber() const override { return m_datengeber; }
  const Y_PosTabEntryArt* GetPosArt() const override { return m_posArt.get(); }
  Y_PosTabEntryArt* GetPosArt() override { return m_posArt.get(); }
  const Y_QuendObjInfo* GetLvPosInfo() const override { return m_lvPosInfo.get(); }
  Y_QuendObjInfo* GetLvPosInfo() override { return m_lvPosInfo.get(); }
  const Y_LieferInfo& GetLieferInfo() const override { return m_lieferInfo; }
  const Y_PosTabEntryError& GetCauseInValid() const override;
  Y_ObjKalkKey GetObjKalkKey(int version) const override;
  Y_AtTextBasis GetTextBasis() const override { return m_textBasis; }
  Y_AtMengenBasis GetMengenBasis() const override { return m_artikelMenge.GetMengenBasis(); }
  Y_AtArtikelPreisBasis GetPreisBasis() const override { return m_preisBasis; }
  Y_AtZubehoerPreisDarst GetPreisDarst() const override { return m_artikelPreis.GetPreisDarst(); }
  const Y_ArtikelGewicht& GetArtikelGewicht() const override { return m_artikelGewicht; }
  const Y_ArtikelPreis& GetArtikelPreis() const override { return m_artikelPreis; }
  const Y_ArtikelMenge& GetArtikelMenge() const override { return m_artikelMenge; }
  const Y_ArtikelZeit& GetArtikelZeit() const override { return m_artikelZeit; }
  bool ElementKid(const Y_ID& kid, IPosTabEntry*& found) override;
  bool ElementKid(const Y_ID& kid) const override;

  // Prices of one piece; zero where the display suppresses them
  Y_Currency GetEigenAnteilEinzelPreis(Y_LumoAnsicht ansicht) const override;
  Y_Currency GetEigenAnteilEinzelPreisUnrabattiert(Y_LumoAnsicht ansicht) const override;
  Y_Prozent GetEigenAnteilEinzelPreisRabatt(Y_LumoAnsicht ansicht) const override;
  Y_Currency GetEigenAnteilEinzelPreisBasis(Y_LumoAnsicht ansicht) const override;
  Y_Currency GetEigenAnteilEinzelPreisEk(Y_LumoAnsicht ansicht) const override;
  Y_Currency GetAuszuweisendenEinzelPreis(Y_LumoAnsicht ansicht) const override;
  bool RecalcGpPreis() override;
  std::unique_ptr<Y_PosTabEntryVglKalkPreis> CreateVglKalkPreisBearbeiter(Y_LumoAnsicht ansicht, int level) override;

  // The document; empty, null or false while the entry is in none
  bool HasRabattSchema() const override;
  bool HasKalkulationsSchema() const override;
  bool HasObjektKalkulationSettings() const override;
  bool GetRabattSchema(Y_Rabattschema& schema) const override;
  bool GetKalkulationsSchema(Y_KalkSchema& schema) const override;
  bool GetObjektKalkulationSettings(Y_ObjektKalkulationSettings& settings) const override;
  bool UseExactBModi() const override;
  bool UseBestellMode() const override;
  Y_LStringW GetGpIsoSprachCode() const override;
  Y_LStringW GetMandantenIsoSprachCode() const override;
  Y_LStringW GetGpIsoWaehrungsCode() const override;
  Y_LStringW GetMandantenIsoWaehrungsCode() const override;
  const Y_MwstSettings* GetMwstSettings() const override;
  const Y_BelegEinstellung* GetBelegEinstellung() const override { return nullptr; }
  const Y_PosTabEntryListe* GetMengenServer() const override { return nullptr; }
  bool ProcessMessage(Y_Message& message) override;

  // Long text. Without one in the language of the view the target stays as it is.
  bool GetLangText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht) const override;
  bool GetLangText(IRTFStream& text, Y_LumoAnsicht ansicht) const override;
  bool GetFormattedLangText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht, const IPosTextSchema* schema,
                            Y_Error& error) const override;  // the company's text, as it is
  bool GetFormattedLangText(IRTFStream& text, Y_LumoAnsicht ansicht, const IPosTextSchema* schema,
                            Y_Error& error) const override;
  const Y_MultiLanguageRTFText& GetMultiLanguageLangText() const override;
  Y_MultiLanguageRTFText& GetMultiLanguageLangTextForChange() override { return m_langText; }
  bool SetLangText(const Y_ArchiveRef& text, Y_LumoAnsicht ansicht) override;
  bool SetLangText(const IRTFStream& text, Y_LumoAnsicht ansicht) override;
  bool AktualisiereLangText() override;  // only clears the mark; for the kinds that make their text

  // Changes
  void SetDirty(AT_CauseForDirty cause) override;
  void SetPosNbr(const Y_PosNummer& nummer) override { m_posNbr = nummer; }
  void SetPosNbr(const Y_LStringW& text) override;  // what is no number is reported, and the old one stays
  void SetArtikelNr(const Y_LStringW& nummer) override { m_artikelNr = nummer; }
  void SetArtikelNrIntern(const Y_LStringW& nummer) override { m_artikelNrIntern = nummer; }
  void SetStueck(int stueck) override;  // far too many are reported, and the old number stays
  void SetKurzBez(const Y_LStringW& text) override { m_kurzBez = text; }
  void SetNotiz(const Y_LStringW& text, const Y_LStringW& newLine) override;
  void SetSortKz(const Y_LStringW& text) override { m_sortKz = text; }
  void SetWarenGruppe(const Y_ID& kid) override { m_warenGruppe = kid; }
  void SetProvision(const Y_ID& kid) override { m_provision = kid; }
  void SetErloeskonto(const Y_ID& kid) override { m_erloeskonto = kid; }
  void SetFibuKostenStelle(const Y_ID& kid) override { m_fibuKostenStelle = kid; }
  void SetMwst(const Y_ID& kid) override;
  void SetMwst2(const Y_ID& kid) override;
  void SetKundenRabattFaehig(bool faehig) override;
  void SetSkontoFaehig(bool faehig) override;
  void SetSkizzeDrucken(bool drucken) override { m_skizzeDrucken = drucken; }
  void SetZukaufArtikel(bool zukauf) override { m_zukaufArtikel = zukauf; }
  void SetDienstleistung(bool dienstleistung) override;
  virtual void SetMietSatzPrz(const Y_Prozent& satz) { m_mietSatz = satz; }
  void SetPicture(const Y_PictureHolder& picture) override { GetPictureForChange() = picture; }
  bool SetPosArt(std::unique_ptr<Y_PosTabEntryArt> art) override;
  bool SetLvPosInfo(std::unique_ptr<Y_QuendObjInfo> info) override;
  bool ResetPosArt() override;
  bool ResetLvPosInfo() override;
  bool ChangeIdTo(const Y_ID& kid) override;
  void MapIds(const IPosTabEntry::IdMapping& map) override { m_kid = map(m_kid); }
  bool CopySubPosFrom(const IPosTabEntry*) override { return true; }

  // For the grid row: keys of symbols, and validators, which are kept until the entry changes
  Y_LStringW GetEinzelPreisSymbolIntern() const;
  Y_LStringW GetArtikelPreisSymbolIntern() const;
  Y_LStringW GetLangTextSymbolIntern() const;
  Validator GetMengenValidatorIntern() const;
  Validator GetArtikelPreisValidatorIntern(Y_LumoAnsicht ansicht) const;
  Validator GetEinzelPreisValidatorIntern(Y_LumoAnsicht ansicht) const;
  Validator GetGesamtPreisValidatorIntern(Y_LumoAnsicht ansicht) const {
    return GetEinzelPreisValidatorIntern(ansicht);
  }

 protected:
  explicit Y_PosTabEntryBasis(const Y_ID& kid);
  ~Y_PosTabEntryBasis() override;
  void Init();      // takes the currencies of the document
  void SetEmpty();  // quantity, weight and prices of a new entry; everything is stale

  const Y_Waehrung* GetGpWaehrungIntern() const override;
  const Y_Waehrung* GetMandantenWaehrungIntern() const override;
  const Y_Waehrung* GetWaehrungIntern(Y_LumoAnsicht ansicht) const;

  // Copies. From: the id stays, and the entries below are matched by their ids. To: the target gets the id, and copies
  // of the entries below behind its own. False: no other entry, or one below cannot be copied.
  bool CopyBaseDataFrom(const Y_PosTabEntryBasis* source, bool withSubPositions = true);
  bool CopyBaseDataTo(Y_PosTabEntryBasis* target, bool withSubPositions = true) const;
  virtual void CopyEbenenDatenFrom(const Y_PosTabEntryBasis&) {}  // what only the level has
  virtual void AppendSubPosCopies(const Y_PosTabEntryBasis&) {}

  // The record of the level, and that of the kind behind it
  virtual void BaseFields(Y_Fields& f, Y_Archive& archive) = 0;
  virtual void ArchiveFields(Y_Fields&, Y_Archive&) {}
  bool BaseDataToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const;  // both for kinds of hosts
  bool BaseDataFromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info);
  virtual bool EbenenDatenToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
    return PosArtToItem(item, info);  // a position has its status before it
  }
  virtual bool EbenenDatenFromItem(const Y_ExchangeItemClass&, int /*version*/, Y_ExchangeContainerInfo*) {
    return true;
  }
  virtual bool BaseDataToFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                        Y_FieldContainerInfo* info) const;
  bool SetBasePosTabEntryData(const Y_ExchangeItemClass& data, Y_ErrorLog& log);  // marks nothing

  // Changes with all that follows from them
  void PutStueck(int stueck);
  virtual bool ChangePosArtTo(std::unique_ptr<Y_PosTabEntryArt> art);
  virtual void ChangeMwstTo(const Y_ID& mwst, const Y_ID& mwst2);
  void GiveMwst(IPosTabEntry& entry) const;  // its own two keys
  virtual bool ChangeLvPosInfoTo(std::unique_ptr<Y_QuendObjInfo> info);
  void SetArtikelPreisIntern(Y_LumoAnsicht ansicht, const Y_Currency& preis);
  void SetVerkaufsPreisIntern(Y_LumoAnsicht ansicht, const Y_Currency& preis);
  bool ApplyKalkSchemaIntern();  // that of the document, where the price depends on it
  virtual bool ApplyAuswerteBasisAenderung() { return true; }
  // What was typed over the text of a form stays while a quantity that is worked out anew comes to the same.
  void RenewMenge(const std::function<void()>& renew);
  void ReportPreisAenderung(std::uint32_t dirty = 0);  // marks that too; tells the owner and the editors
  static bool IsSchemaCause(int cause) {               // 4 and 5 have no name; only a host can send them
    return cause >= Face::CauseKalkSchema && cause <= 5;
  }
  static bool ParsePosNbr(const Y_LStringW& text, Y_PosNummer& nummer);  // false: reported, and unchanged

  // What is renewed on demand
  void UpdateStaleDaten() const;  // prices and long text, before they leave the entry
  bool AktualisiereFehlerDaten() const;
  bool AktualisierePreisDaten() const;
  virtual bool BerechneEinzelPreisSymbol() const = 0;
  virtual bool BerechneEinzelUndGesamtPreis() const;
  virtual Y_Currency GetVerrechneteAnteile(Y_LumoAnsicht) const { return {}; }  // of the entries below, in one piece
  const Y_EntryPreise& GetPreise(Y_LumoAnsicht ansicht) const;
  Y_Currency GetGesamtPreisIntern(Y_LumoAnsicht ansicht) const { return GetPreise(ansicht).Gesamt; }

 private:
  enum class Spalte { Menge, ArtikelPreis, Preis };
  using Validatoren = std::array<std::array<Validator, 2>, 3>;  // of each column, the partner's and the company's

  template <class Create>
  Validator GetValidator(Spalte spalte, Y_LumoAnsicht ansicht, Create create) const;
  template <class Text>
  bool FetchLangText(Text& text, Y_LumoAnsicht ansicht) const;
  template <class Text>
  bool PutLangText(const Text& text, Y_LumoAnsicht ansicht);
  Y_Currency MalMenge(Y_LumoAnsicht ansicht, Y_Currency preis) const;
  void TakeOver(const Y_PosTabEntryBasis& source, bool withSubPositions);

  mutable std::unique_ptr<Validatoren> m_validatoren;  // null until a row of the grid asks
};

// The editor as one of the class that the level makes; null for another.
template <class Bearbeiter, class Basis>
std::unique_ptr<Bearbeiter> YAlsBearbeiter(std::unique_ptr<Basis> bearbeiter) {
  if (!IsKindOf<Bearbeiter>(bearbeiter.get())) return nullptr;
  return std::unique_ptr<Bearbeiter>(static_cast<Bearbeiter*>(bearbeiter.release()));
}

// The bodies of CreatePreisBearbeiter, CreatePositionsPreisBearbeiter and their like for the base of a level.
#define Y_BEARBEITER(Basis, Ebene, Preis, Menge, Zeit, Gewicht) \
  std::unique_ptr<Y_PosTabEntryPreis> Basis::CreatePreisBearbeiter(Y_LumoAnsicht ansicht, int level) { \
    return std::make_unique<Preis>(this, m_artikelPreis, ansicht, level); \
  } \
  std::unique_ptr<Y_PosTabEntryMenge> Basis::CreateMengenBearbeiter(bool) { \
    return std::make_unique<Menge>(this, m_artikelMenge); \
  } \
  std::unique_ptr<Y_PosTabEntryZeit> Basis::CreateZeitenBearbeiter() { \
    return std::make_unique<Zeit>(this, m_artikelZeit); \
  } \
  std::unique_ptr<Y_PosTabEntryGewicht> Basis::CreateGewichtBearbeiter() { \
    return std::make_unique<Gewicht>(this, m_artikelGewicht); \
  } \
  std::unique_ptr<Preis> Basis::Create##Ebene##PreisBearbeiter(Y_LumoAnsicht ansicht, int level) { \
    return YAlsBearbeiter<Preis>(CreatePreisBearbeiter(ansicht, level)); \
  } \
  std::unique_ptr<Zeit> Basis::Create##Ebene##ZeitenBearbeiter() { \
    return YAlsBearbeiter<Zeit>(CreateZeitenBearbeiter()); \
  } \
  std::unique_ptr<Gewicht> Basis::Create##Ebene##GewichtBearbeiter() { \
    return YAlsBearbeiter<Gewicht>(CreateGewichtBearbeiter()); \
  }
