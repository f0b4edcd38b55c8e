#pragma once
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/checkers/YRabattEinstellungen.h"
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "lumo/process/YVorgangRef1ToNBelege.h"
#include "lumo/production/YEinsatzEmpfehlung.h"
#include "lumo/status/YVorgangStatus.h"
#include "platform/store/IStorable.h"
#include "platform/trade/YAtVorgangAbrechnungsArt.h"
#include "platform/trade/YFreieFelder.h"
#include "platform/trade/YGpToGpRelation.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YNachtragsText.h"
#include "platform/trade/YNummernkreis.h"
#include "platform/trade/YProjektVerzeichnis.h"
#include "platform/trade/YQuendObjInfoRef.h"
#include "platform/trade/YWaehrung.h"

// A sales process: the documents of one customer's project, and what they all share. It is one record of the table
// VKVORGANG; each document is a record of its own and is read only when somebody asks for it.
//
// A new process is stored, with its documents, by IWorkSpace::Insert, a changed one by Save.
class Y_VkVorgang : public IStorable {
  Y_CLASS(Y_VkVorgang)
  explicit Y_VkVorgang(IWorkSpace* workSpace = nullptr);  // new ones come from Y_VKVorgangFactory
  explicit Y_VkVorgang(const Y_LStringW& nummer);         // no key: a workspace finds a process by its id only
  explicit Y_VkVorgang(const Y_ID& kid);                  // a key for IWorkSpace::Get
  Y_VkVorgang(const Y_VkVorgang&) = delete;
  ~Y_VkVorgang() override;

  static Y_LStringW GetNewLineText() { return L"|"; }  // between the lines of the stored title
  static constexpr int GetCurVersionNr() { return 3; }
  // Reserved ids by which a choice names a scheme that is no master data.
  static constexpr Y_ID GetKennungBelegKalkSchema() { return Y_ID(-16); }
  static constexpr Y_ID GetKennungBelegRabattSchema() { return Y_ID(-15); }
  static constexpr Y_ID GetKennungVorgangKalkSchema() { return Y_ID(-17); }
  static constexpr Y_ID GetKennungVorgangRabattSchema() { return Y_ID(-18); }
  static constexpr Y_ID GetKennungKundenRabattSchema() { return Y_ID(-19); }

  // Number, title and editor
  Y_LStringW GetStringKey() const override { return GetVorgangsNummer(); }
  const Y_LStringW& GetVorgangsNummer() const { return m_daten.nummer.GetValue(); }
  bool GetVorgangsNummer(Y_Nummernkreis& nummernkreis) const;
  void SetVorgangsNummer(const Y_LStringW& nummer);
  void SetVorgangsNummer(const Y_Nummernkreis& nummernkreis);
  std::unique_ptr<Y_Validator> CreateNkValidator(bool) const;
  Y_LStringW GetBezeichnung(const Y_LStringW& separator) const;
  void SetBezeichnung(const Y_LStringW& text, const Y_LStringW& separator);
  const IUser* GetBearbeiter() const;  // this and the next: null when unknown
  const IUser* GetLastBearbeiter() const;
  void SetBearbeiter(const IUser& user);
  const Y_Date& GetErfassungsDatum() const { return m_daten.erfassungsDatum; }
  void SetErfassungsDatum(const Y_Date& datum) { m_daten.erfassungsDatum = datum; }
  const X_String& GetTransferNummer() const { return m_daten.transferNummer; }
  const X_String& GetExtSysKey() const { return m_daten.extSysKey; }
  void SetExtSysKey(const X_String& key) { m_daten.extSysKey = key; }
  int GetObjKalkVersion() const { return m_daten.objKalkVersion; }
  int GetVersionsNr() const { return m_daten.version; }

  // The business partner
  const X_Id& GetGpId() const { return m_daten.gp.GetKid(); }
  const Y_QuendObjInfo& GetGpInfo(bool reload) const;  // asks the partner module at the first use
  Y_LStringW GetKundenNummer() const;
  Y_LStringW GetKundenNummerIntern() const;
  Y_LStringW GetKundenUmstId() const;
  bool SetGpData(const Y_ExchangeItemClass& gp, Y_Error& error);  // false: nothing is changed
  bool UpdateGpAssignment(const Y_String_Array& komponenten, IWorkerThread* thread);
  bool ChangeGpAssignmentTo(Y_ID gp, const Y_String_Array& komponenten, IWorkerThread* thread);  // documents too
  const Y_Anschrift& GetAnschrift() const { return m_daten.anschrift; }
  const Y_Anschrift& GetRechnungsAnschrift() const { return m_daten.rechnungsAnschrift; }
  const Y_Anschrift& GetLieferAnschrift() const { return m_daten.lieferAnschrift; }
  void SetAnschrift(const Y_Anschrift& anschrift);
  void SetRechnungsAnschrift(const Y_Anschrift& anschrift) { m_daten.rechnungsAnschrift = anschrift; }
  void SetLieferAnschrift(const Y_Anschrift& anschrift) { m_daten.lieferAnschrift = anschrift; }
  const Y_ItKontaktListe& GetItKontakte() const { return m_daten.itKontakte; }
  void SetItKontakte(const Y_ItKontaktListe& kontakte) { m_daten.itKontakte = kontakte; }
  const Y_GpToGpRelationList& GetGpRelationen() const { return m_daten.relationen; }
  void SetGpRelationen(const Y_GpToGpRelationList& relationen);
  bool HasVertreterZuordnung() const;
  bool SetVertreter(const Y_GpToGpRelationList& relationen);  // its agents in place of the own ones
  const Y_GpToGpRelationList& GetRechnungsEmpfaenger() const { return m_daten.rechnungsEmpfaenger; }
  void SetRechnungsEmpfaenger(const Y_GpToGpRelationList& empfaenger) { m_daten.rechnungsEmpfaenger = empfaenger; }
  const X_Id& GetVertriebsgebietId() const { return m_daten.vertriebsGebiet; }
  const IVertriebsGebiet* GetVertriebsGebiet() const;
  void SetVertriebsGebiet(const X_Id& kid) { m_daten.vertriebsGebiet = kid; }

  // Regions: the company's and the partner's
  bool SetMandantenData(const IMandant* mandant, Y_Error& error);
  const IRegionalschema* GetMandantenRegschema() const;
  const IRegionalschema* GetGpRegschema() const;
  const Y_LStringW& GetMandantenIsoSprachCode() const { return m_daten.mandantRegion.isoSprachCode; }
  const Y_LStringW& GetGpIsoSprachCode() const { return m_daten.gpRegion.isoSprachCode; }
  const Y_Waehrung& GetMandantenWaehrung() const { return m_daten.mandantRegion.waehrung; }
  const Y_Waehrung& GetGpWaehrung() const { return m_daten.gpRegion.waehrung; }
  Y_FormatContext GetFormatContext(Y_LumoAnsicht ansicht) const;
  bool GetBelegImportValidationContext(Y_BelegImportValidationContext& context) const;

  // What new documents begin with; master data are null when the id names none
  const IErloesKonto* GetDefaultErloesKonto() const;
  const IFIBUKostenStelle* GetDefaultFIBUKostenStelle() const;
  const IPosTextSchema* GetPosTextSchema() const;
  const IBelegTextSchema* GetBelegTextSchema() const;
  const Y_ID& GetDefaultErloesKontoId() const { return m_daten.erloesKonto; }  // maybe of none, or of a deleted one
  const Y_ID& GetDefaultFIBUKostenStelleId() const { return m_daten.kostenStelle; }
  const Y_ID& GetPosTextSchemaId() const { return m_daten.posTextSchema; }
  const Y_ID& GetBelegTextSchemaId() const { return m_daten.belegTextSchema; }
  void SetDefaultErloesKonto(const Y_ID& kid) { m_daten.erloesKonto = kid; }
  void SetDefaultFIBUKostenStelle(const Y_ID& kid) { m_daten.kostenStelle = kid; }
  void SetPosTextSchema(const Y_ID& kid) { m_daten.posTextSchema = kid; }
  void SetBelegTextSchema(const Y_ID& kid) { m_daten.belegTextSchema = kid; }
  const Y_MwstSettings& GetMwstSettings() const { return m_daten.mwst; }
  void SetMwstSettings(const Y_MwstSettings& settings) { m_daten.mwst = settings; }
  const Y_RabattEinstellungen& GetRabattEinstellungen() const { return m_daten.rabatt; }
  void SetRabattEinstellungen(const Y_RabattEinstellungen& einstellungen) { m_daten.rabatt = einstellungen; }
  bool HasValidRabattschema() const { return m_daten.rabatt.HasValidRabattschema(); }
  const Y_KalkSchema& GetKalkulationsSchema() const { return m_daten.kalkSchema; }
  void SetKalkulationsSchema(const Y_KalkSchema& schema) { m_daten.kalkSchema = schema; }
  bool HasValidKalkschema() const { return !m_daten.kalkSchema.IsEmpty(); }
  const Y_EinsatzEmpfehlung& GetEinsatzEmpfehlungsDaten() const { return m_daten.einsatzEmpfehlung; }
  void SetEinsatzEmpfehlungsDaten(const Y_EinsatzEmpfehlung& empfehlung) { m_daten.einsatzEmpfehlung = empfehlung; }

  // The same, asked of the partner module; failures go to the active error handler
  bool GetBelegVorbelegungAusliefergebiet(Y_AuslieferungTour& tour) const;
  bool GetBelegVorbelegungQorvConfig(Y_AtQorvModulKombination& kombination) const;
  bool GetBelegVorbelegungPosTextSchema(Y_ID& schema, const Y_AtVKBelegArt& art) const;
  bool GetBelegVorbelegungVortext(Y_MultiLanguageRTFText& text, const Y_AtVKBelegArt& art) const;
  bool GetBelegVorbelegungNachtext(Y_MultiLanguageRTFText& text, const Y_AtVKBelegArt& art) const;
  bool GetBelegVorbelegungZuAbschlaege(Y_PtrArray<Y_ZuAbschlagBasis>& zuAbschlaege) const;
  bool GetAktuellesKundenRabattSchema(Y_Rabattschema& schema) const;
  std::unique_ptr<Y_Zahlung> CreateZahlungsBedingung(IBeleg* beleg) const;

  // Texts and files
  const Y_SingleLanguageRTFText& GetNotiz() const { return m_daten.notiz; }
  void SetNotiz(const Y_SingleLanguageRTFText& notiz) { m_daten.notiz = notiz; }
  const Y_NachtragsTextListe& GetNachtragsTexte() const { return m_daten.nachtragsTexte; }
  Y_NachtragsTextListe& GetNachtragsTexte() { return m_daten.nachtragsTexte; }
  void SetNachtragsTexte(const Y_NachtragsTextListe& texte) { m_daten.nachtragsTexte = texte; }
  const Y_AlternativTextListe& GetAlternativenTexte() const { return m_daten.alternativenTexte; }
  Y_AlternativTextListe& GetAlternativenTexte() { return m_daten.alternativenTexte; }
  void SetAlternativenTexte(const Y_AlternativTextListe& texte) { m_daten.alternativenTexte = texte; }
  const Y_DateiAblage& GetDateiAblage() const { return m_daten.dateiAblage; }
  void SetDateiAblage(const Y_DateiAblage& ablage) { m_daten.dateiAblage = ablage; }
  const Y_ProjektVerzeichnis& GetProjektVerzeichnis() const { return m_daten.projektVerzeichnis; }
  void SetProjektVerzeichnis(const Y_ProjektVerzeichnis& verzeichnis) { m_daten.projektVerzeichnis = verzeichnis; }
  Y_FileName GetProjectDirFolder() const { return m_daten.projektVerzeichnis.GetFolder(); }
  bool HasProjectDir() const { return !m_daten.projektVerzeichnis.IsEmpty(); }
  const Y_FreieBoFelder& GetFreieFeldDaten(bool reload) const;  // the process administration keeps them
  Y_FreieBoFelder& GetFreieFeldDaten(bool reload);
  void SetFreieFeldDaten(const Y_FreieBoFelder& felder);

  // What its documents make of it; a process with a main order is an object process
  bool ContainsHauptAuftrag() const { return m_hatHauptAuftrag; }
  bool ContainsLvAbrechnung() const { return m_hatLvAbrechnung; }
  bool ContainsLeistungsVerzeichnis() const { return m_hatLv; }
  const Y_VorgangStatus& GetVorgangStatus() const;
  const Y_AtVorgangAbrechnungsArt& GetAbrechnungsArt() const { return m_daten.abrechnungsArt; }
  bool SetAbrechnungsArt(const Y_AtVorgangAbrechnungsArt& art);
  bool IsStubDataAffected() const { return m_stubDataAffected; }  // the host's process list is out of date
  void SetStubDataAffected(bool affected) { m_stubDataAffected = affected; }

  // Documents, read at their first use. Null: there is none, or it cannot be read, which is reported.
  IBeleg* GetBeleg(const Y_ID& kid) const;
  // For what leaves the process: null too, with a reason, for a document that could be read only in part.
  IBeleg* GetIntactBeleg(const Y_ID& kid, Y_Error& error) const;
  IBeleg* GetBelegByBelegNr(const Y_LStringW& nummer, const Y_AtVKBelegArt& art) const;  // ignores case
  Y_TransferBeleg* GetTransferBeleg(const Y_ID& kid) const;
  Y_TransferBeleg* GetTransferBelegByBelegNr(const Y_LStringW& nummer) const;
  Y_HauptAuftrag* GetHauptAuftrag() const;
  Y_LvAbrechnung* GetLvAbrechnung() const;
  Y_VorgangRef1ToNBelegeIterator GetBelegIterator() const { return {m_belege}; }  // for (IBeleg* beleg : ...)
  Y_ConstVorgangRef1ToNBelegeIterator GetConstBelegIterator() const { return {m_belege}; }
  bool ChangeBelegLoadStrategy(int strategy) { return m_belege.ChangeBelegLoadStrategy(strategy); }
  Y_DateTime GetAenderungsDatumForBeleg(const IBeleg* beleg) const;  // now, while it is not stored
  const IUser* GetLastBearbeiterForBeleg(const IBeleg* beleg) const;

  // What is known of them without reading any
  Y_VorgangRef1ToNStatusIterator GetStatusIterator() const { return {m_belege}; }  // for (Y_Ref1To1Beleg* ref : ...)
  Y_ConstVorgangRef1ToNStatusIterator GetConstStatusIterator() const { return {m_belege}; }
  std::unique_ptr<Y_ShortBelegListEntry> GetShortBelegRef(const Y_ID& kid) const;
  std::unique_ptr<Y_ShortBelegListEntry> GetShortBelegRefByBelegNr(const Y_LStringW& nummer,
                                                                   const Y_AtVKBelegArt& art) const;
  int GetCountBelege() const { return m_belege.Anzahl(); }
  int GetCountBelegeOfType(const Y_AtVKBelegArt& art) const;
  bool ContainsBelege() const { return !m_belege.IsEmpty(); }
  bool ContainsBelegOfType(const Y_AtVKBelegArt& art) const { return GetCountBelegeOfType(art) > 0; }
  bool ContainsGpAssignment(const Y_ID& gp) const;
  bool ContainsMultipleGpAssignments() const;

  // Changes of the list. They reach the database with the next save, and only documents marked here are written.
  // doAfterInsert gives an empty document its defaults: currency, VAT, discounts, totals. It stays even when they fail.
  // A copy keeps those of its original. One that was filled before it has them is refused, and gone.
  bool InsertBeleg(std::unique_ptr<IBeleg> beleg, bool doAfterInsert);
  bool BindBeleg(const Y_ID& kid);  // one that is stored already
  bool UpdateBeleg(const Y_ID& kid, IBeleg* beleg) { return MarkUpdated(kid, beleg) && NoteBelegeChanged(); }
  // Each that a takeover or a hand-back has changed. Ignores copies, and what is damaged: no save could store that.
  void MarkGeaendert(IBeleg& beleg);
  bool UpdateBelege(const Y_Kid_Array& kids, Y_BelegListe& belege);
  bool DeleteBeleg(const Y_ID& kid);

  // Saving is all or nothing. After a failure, which is reported, all changes are still marked: it may be tried again.
  bool Save();  // the process and its changed documents
  bool SaveChangesBelege();
  // New documents go, and give back what they have taken; deleted ones come back, and all that was marked beside them
  // is as it was stored. Else only the marks go: what was changed in a document stays changed in memory.
  bool RejectChangesBelege();
  bool Reload();
  bool ReloadByObject(const Y_VkVorgang* other, const Y_Kid_Set& keep);  // those in keep stay if only changed here

  // What others are told about it
  enum AT_ObjInfo { WithProjectDir = 0x1, WithAnschrift = 0x2, WithErfassungsDatum = 0x4, WithFreieFelder = 0x8 };
  bool GetObjInfo(Y_QuendObjInfo& info, int flags) const;
  bool GetQuendIdentity(Y_QuendIdentity& identity, int flags) const;
  std::unique_ptr<Y_QuendObjInfo> CreateObjInfo(int flags) const;
  std::unique_ptr<Y_QuendIdentity> CreateQuendIdentity(int flags) const;
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;
  static bool CreateFieldContainerDef(Y_FieldContainerDef&) { return true; }
  bool FreieFelderToExchangeItem(const Y_LStringW& name, Y_ExchangeItemClass* target,
                                 Y_ExchangeContainerInfo* info = nullptr) const;
  bool GetShortReport(Y_Report& report);
  bool GetSizeReport(Y_Report& report);
  bool Visit(IVorgangVisitor& visitor);

  // Copies keep the id and have no workspace. A document that cannot be read, which is reported, is not in them.
  std::unique_ptr<Y_VkVorgang> CreateCopy() const;
  std::unique_ptr<Y_VkVorgang> CreateCopyExceptBelege() const;

  // Stored forms. The archive holds the references to the documents, the exchange item the documents themselves.
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS
  bool ImportFromArchive(Y_Archive& archive, Y_ArchiveInfo* info, Y_Error& error);  // of Y_VorgangArchivierer

  // The record
  static Y_LStringW TableName() { return L"VKVORGANG"; }
  static Y_LStringW LockTableName() { return TableName(); }
  static Y_LStringW ColPrefix() { return L"VKV_"; }
  static Y_LStringW IdxPrefix() { return L"VKV_IDX_ON_"; }
  static Y_LStringW GetColNameId() { return L"VKV_ID"; }
  static Y_LStringW GetColNameModDate() { return L"VKV_MODDATE"; }
  static Y_LStringW GetColNameModUser() { return L"VKV_MODUSER"; }
  static Y_LStringW GetColNameClassName() { return L"VKV_CLASSNAME"; }
  static const Y_DataContainerDef* GetStaticDataContainerDef();
  const Y_DataContainerDef* GetDataContainerDef() const override { return GetStaticDataContainerDef(); }
  void SetInitialised() { m_notInitialised = false; }  // until then the record has no data
  void ToDataContainer(Y_DataContainer* container) const override;
  void FromDataContainer(Y_DataContainer* container) override;
  std::unique_ptr<IStorable> Clone(IWorkSpace* workSpace) const override;
  std::unique_ptr<IStorableSequenz> CloneList(IWorkSpace* workSpace) const override;
  bool NeedClassName() const override { return true; }
  bool CreateDependencies() override { return SaveChangesBelege(); }
  bool UpdateDependencies() override { return SaveChangesBelege(); }
  bool DeleteDependencies() override { return m_belege.DeleteDependencies(); }
  bool PrepareRemovingFromWorkSpace() override;

 protected:
  friend class Y_VKVorgangFactory;
  friend class Y_Verweise;
  friend class Y_VorgangArchivierer;
  friend class Y_VorgangStammdatenRefChecker;
  Y_VkVorgang(IWorkSpace* workSpace, const Y_LStringW& className);

  void SetObjKalkVersion(int version) { m_daten.objKalkVersion = version; }
  void SetVersionNr(int version);
  bool AktualisiereVorgangStatus();
  void InitNachtragsTextListe();
  void InitAlternativTextListe();
  static bool HandleExportProgressBeleg(const Y_ExchangeContainerInfo* info, const Y_LStringW& beleg, int current,
                                        int total);
  bool CopyBaseDataTo(Y_VkVorgang* target, bool withBelege) const;
  void StoreToArchive(Y_Archive& archive, bool withBelege, Y_ArchiveInfo* info) const;
  void LoadFromArchive(Y_Archive& archive, bool withBelege, Y_ArchiveInfo* info);

 private:
  struct Region {
    Y_ID schema;
    Y_LStringW isoSprachCode;
    Y_Waehrung waehrung;
  };
  struct Daten {  // all that a copy takes along
    X_String nummer, className, transferNummer, extSysKey;
    Y_Nummernkreis nummernkreis;
    Y_LStringW bezeichnung, bearbeiterName;
    Y_LStringW gpAnschrift;  // in one text; only for who reads the stored process
    Y_ID bearbeiter;
    Y_Date erfassungsDatum;
    int objKalkVersion = 2, version = 1;

    Y_QuendObjInfoRef gp;
    X_Id vertriebsGebiet;
    Y_Anschrift anschrift, rechnungsAnschrift, lieferAnschrift;
    Y_ItKontaktListe itKontakte;
    Y_GpToGpRelationList relationen, rechnungsEmpfaenger;
    Region mandantRegion, gpRegion;

    Y_ID erloesKonto, kostenStelle, posTextSchema, belegTextSchema;
    Y_MwstSettings mwst;
    Y_RabattEinstellungen rabatt;
    Y_KalkSchema kalkSchema;
    Y_EinsatzEmpfehlung einsatzEmpfehlung;

    Y_SingleLanguageRTFText notiz;
    Y_NachtragsTextListe nachtragsTexte;
    Y_AlternativTextListe alternativenTexte;
    Y_DateiAblage dateiAblage;
    Y_ProjektVerzeichnis projektVerzeichnis;
    mutable Y_FreieBoFelder freieFelder;
    mutable bool freieFelderLoaded = false;

    Y_AtVorgangAbrechnungsArt abrechnungsArt = Y_AtVorgangAbrechnungsArt::SingleGp();
    mutable Y_VorgangStatus status;
    mutable bool statusVeraltet = false;
  };
  class Archivar;   // the archive in all its versions
  class Exchanger;  // the exchange item

  Y_VorgangRef1ToNBelege& BelegeForChange();
  bool NoteBelegeChanged();
  bool MarkUpdated(const Y_ID& kid, const IBeleg* beleg);
  bool MoveBelegeToGp(const Y_ID& von, const Y_ID& nach, const Y_String_Array& komponenten,
                      Y_GpDatenAktualisierer& aktualisierer);
  Y_String_Set GetSprachen() const;
  void SplitOffRechnungsEmpfaenger();  // old data keep them among the relations
  static bool ReadGpRegion(const Y_ExchangeItemClass& gp, Daten& daten, Y_Error& error);
  static bool ReadGpData(const Y_ExchangeItemClass& gp, Daten& daten, Y_Error& error);

  Daten m_daten;
  Y_VorgangRef1ToNBelege m_belege;
  std::optional<Y_AtVorgangAbrechnungsArt> m_abrechnungsArtBefore;  // the unsaved changes of the list; for a reject
  bool m_hatHauptAuftrag = false, m_hatLvAbrechnung = false, m_hatLv = false;
  bool m_notInitialised = true;
  bool m_stubDataAffected = false;
};

class Y_VkVorgangListe : public Y_StorableListe<Y_VkVorgang> {
  Y_CLASS(Y_VkVorgangListe)
  using Y_StorableListe::Y_StorableListe;
};
