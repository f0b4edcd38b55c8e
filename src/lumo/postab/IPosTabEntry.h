#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/XDataType.h"
#include "platform/core/YMultiState.h"
#include "platform/core/YRefBasisSC.h"
#include "platform/store/IExportable.h"

// An editor (price, times, weight) that watches an entry while it lives.
class IPosTabEntryAccess : public IObject {
 public:
  virtual void SetDirty(bool dirty) = 0;
};

// The questions to an entry that are no for every kind that does not say otherwise.
#define Y_POSTABENTRY_TESTS(T) /* presence */ \
  T(HasOwner) T(HasChildren) T(HasError) T(HasDatengeber) T(HasLvPosInfo) T(HasRabattSchema)                \
  T(HasKalkulationsSchema) T(HasObjektKalkulationSettings)                                                 \
  /* how it is calculated */                                                                               \
  T(UseExactBModi) T(UseBestellMode) T(DependsOnZuschlaege) T(DependsOnVermassung) T(DependsOnKalkSchema)  \
  T(DependsEkOnMaterial) T(DependsEkOnZeiten)                                                              \
  /* properties */                                                                                         \
  T(IsSkontoFaehig) T(IsNeuAuswertbar) T(IsMietPreisFaehig) T(IsKundenRabattFaehig)                        \
  T(IsSkizzeDruckenAktiv) T(IsImported) T(IsServiceBased) T(IsBedarf) T(IsNachtrag) T(IsAlternativ)        \
  T(IsAusgewiesen) T(IsVerrechnet) T(IsVerborgen) T(IsUnterdrueckt) T(IsEkUnterdrueckt)                    \
  T(IsVkUnterdrueckt) T(IsTechnikEntry) T(IsZukaufArtikel) T(IsMontageArtikel) T(IsDienstleistung)         \
  T(IsSummiertesZubehoer)                                                                                  \
  /* level */                                                                                              \
  T(IsPosition) T(IsPosExtension) T(IsZubehoer) T(IsFolgeZubehoer)                                         \
  /* kind */                                                                                               \
  T(IsTextEntry) T(IsZwSumEntry) T(IsUmbruchEntry) T(IsArtikelEntry) T(IsFreeArtikelEntry)                 \
  T(IsTechnikArtikelEntry) T(IsSumPosTabEntry) T(IsZubehoerEntry) T(IsFreeZubehoerEntry)                   \
  T(IsSumZubehoerEntry) T(IsSumFolgeZubehoerEntry) T(IsAnbauEntry) T(IsZuschlagFaktorEntry)                \
  T(IsKonstruktionsEntry) T(IsKonstruktionsVarEntry)                                                       \
  /* what may be edited */                                                                                 \
  T(SupportsMietPreise) T(SupportsGewichtsEdit) T(SupportsArtikelNrEdit) T(SupportsNeuAuswertung)          \
  T(SupportsDienstleistung) T(SupportsVermassungsEdit)

// A line of a document: a position, an accessory or extension of it, or a part of an accessory. What the system uses
// on every line without knowing its kind.
class IPosTabEntry : public IExportable {
 public:
  Y_CLASSNAME(IPosTabEntry)
  enum AT_CauseForDirty {  // each kind decides what it marks for which cause
    CauseZuschlag = 1,
    CauseDienstleistung = 2,
    CauseKalkSchema = 3,
    CauseBaseData = 6,  // texts, numbers, picture, kind: only the grid row is stale
    CauseStueck = 7,
    CauseMenge = 8,
    CauseGewicht = 9,
    CauseKopie = 10,
    CausePreis = 11,
    CauseZeiten = 12,
    CauseVermassung = 13,  // unit or measures
    CauseAuswerteBasis = 14,
    CauseFehler = 15,
    CauseNotiz = 16,
    CauseOwnerMenge = 17,   // from an owner to its children
    CauseOwnerStueck = 18,  // the same
    CauseSubPosition = 19   // from a child to its owner
  };
  enum AT_KindOfDirty {
    DirtyZeile = 0x01,
    DirtyPreis = 0x08,
    DirtyText = 0x10,
    DirtyFehler = 0x20,
    DirtyMaterial = 0x40,
    DirtyAlles = 0xFFFF
  };

  IPosTabEntry() = default;
  IPosTabEntry(const IPosTabEntry& other) : IExportable(other), m_dirty(other.m_dirty) {}  // observers stay with other
  IPosTabEntry& operator=(const IPosTabEntry&) { return *this; }  // copies are made with CopyFrom and CreateCopy

  void AddObserver(IPosTabEntryAccess* observer);  // not owned
  void RemoveObserver(IPosTabEntryAccess* observer);
  static Y_LStringW GetNotizNewLineText() { return L"\n"; }
  static constexpr wchar_t GetPictureDelimiter() { return L'|'; }

  // Storage and exchange
  virtual void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const = 0;
  virtual void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) = 0;
  virtual int ArchiveSize(Y_ArchiveInfo* info = nullptr) const = 0;
  int GetArchiveSize() const { return ArchiveSize(); }
  virtual bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const = 0;
  virtual bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) = 0;

  // Questions
  virtual bool Supports(const Y_LStringW& mode) const = 0;  // "TEXTBASIS_HANDEINGABE" and the like
#define Y_TEST(Name) virtual bool Name() const { return false; }
  Y_POSTABENTRY_TESTS(Y_TEST)
#undef Y_TEST

  // All that the levels have in common, for those who fill an entry field by field and then mark it dirty
  virtual const Y_PosTabEntryDaten& GetDaten() const = 0;
  virtual Y_PosTabEntryDaten& GetDaten() = 0;

  // Base data
  virtual Y_PosTab* GetPosTab() const = 0;  // null while the entry is free
  virtual const Y_ID& GetKid() const = 0;
  virtual const Y_PosNummer& GetPosNbr() const = 0;
  virtual int GetStueck() const = 0;
  virtual Y_LStringW GetKurzBez() const = 0;
  virtual Y_LStringW GetNotiz(const Y_LStringW& newLine) const = 0;
  virtual Y_Menge GetMenge() const = 0;
  virtual Y_Menge GetGewicht() const = 0;
  virtual Y_Prozent GetMietSatzPrz() const = 0;
  virtual Y_Currency GetEigenAnteilEinzelPreis(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetEigenAnteilEinzelPreisUnrabattiert(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Prozent GetEigenAnteilEinzelPreisRabatt(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetEigenAnteilEinzelPreisBasis(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetEigenAnteilEinzelPreisEk(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetAuszuweisendenEinzelPreis(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetAuszuweisendenGesamtPreis(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_PictureHolder& GetPictureForChange() = 0;
  virtual const Y_PictureHolder& GetPicture() const = 0;
  virtual Y_LStringW GetArtikelNr() const = 0;
  virtual Y_LStringW GetArtikelNrIntern() const = 0;
  virtual Y_LStringW GetAuswertBasisBez() const = 0;
  virtual Y_LStringW GetVermassungsDescription() const = 0;
  virtual Y_LStringW GetSortKz() const = 0;
  virtual Y_ID GetRabattGruppe() const = 0;
  virtual Y_ID GetWarenGruppe() const = 0;
  virtual Y_ID GetProvision() const = 0;
  virtual Y_ID GetErloeskonto() const = 0;
  virtual Y_ID GetFibuKostenStelle() const = 0;
  virtual Y_ID GetIdMwstKey() const = 0;
  virtual Y_ID GetIdMwst2Key() const = 0;
  virtual Y_ID GetIdDbSchema() const = 0;
  virtual X_Id GetIdDatengeber() const = 0;

  // Relations; null: none
  virtual const IPosTabEntry* GetOwner() const = 0;
  virtual IPosTabEntry* GetOwner() = 0;
  virtual const Y_PosTabEntryArt* GetPosArt() const = 0;
  virtual Y_PosTabEntryArt* GetPosArt() = 0;
  virtual const Y_QuendObjInfo* GetLvPosInfo() const = 0;
  virtual Y_QuendObjInfo* GetLvPosInfo() = 0;

  // The document as the entry sees it
  virtual Y_LStringW GetGpIsoSprachCode() const = 0;
  virtual Y_LStringW GetMandantenIsoSprachCode() const = 0;
  Y_LStringW GetIsoSprachCode(Y_LumoAnsicht ansicht) const;
  virtual Y_LStringW GetGpIsoWaehrungsCode() const = 0;
  virtual Y_LStringW GetMandantenIsoWaehrungsCode() const = 0;
  virtual const Y_LieferInfo& GetLieferInfo() const = 0;
  virtual const Y_MwstSettings* GetMwstSettings() const = 0;
  virtual const Y_BelegEinstellung* GetBelegEinstellung() const = 0;
  virtual const Y_PosTabEntryListe* GetMengenServer() const = 0;  // the entries that its quantity formulas read
  virtual const Y_PosTabEntryError& GetCauseInValid() const = 0;

  // Long text
  virtual bool GetLangText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht) const = 0;
  virtual bool GetLangText(IRTFStream& text, Y_LumoAnsicht ansicht) const = 0;
  virtual bool GetFormattedLangText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht, const IPosTextSchema* schema,
                                    Y_Error& error) const = 0;
  virtual bool GetFormattedLangText(IRTFStream& text, Y_LumoAnsicht ansicht, const IPosTextSchema* schema,
                                    Y_Error& error) const = 0;

  // Schemes (false: the entry has none) and what it is made of
  virtual bool GetRabattSchema(Y_Rabattschema& schema) const = 0;
  virtual bool GetKalkulationsSchema(Y_KalkSchema& schema) const = 0;
  virtual bool GetObjektKalkulationSettings(Y_ObjektKalkulationSettings& settings) const = 0;
  virtual Y_ObjKalkKey GetObjKalkKey(int version) const = 0;
  virtual const Y_MultiLanguageRTFText& GetMultiLanguageLangText() const = 0;
  virtual Y_MultiLanguageRTFText& GetMultiLanguageLangTextForChange() = 0;
  virtual Y_AtTextBasis GetTextBasis() const = 0;
  virtual Y_AtMengenBasis GetMengenBasis() const = 0;
  virtual Y_AtArtikelPreisBasis GetPreisBasis() const = 0;
  virtual Y_AtZubehoerPreisDarst GetPreisDarst() const = 0;
  virtual const Y_ArtikelGewicht& GetArtikelGewicht() const = 0;
  virtual const Y_ArtikelPreis& GetArtikelPreis() const = 0;
  virtual const Y_ArtikelMenge& GetArtikelMenge() const = 0;
  virtual const Y_ArtikelZeit& GetArtikelZeit() const = 0;

  // Changes
  virtual void SetDirty(AT_CauseForDirty cause) = 0;
  virtual void SetPosNbr(const Y_PosNummer& nummer) = 0;
  virtual void SetPosNbr(const Y_LStringW& text) = 0;
  virtual void SetArtikelNr(const Y_LStringW& nummer) = 0;
  virtual void SetArtikelNrIntern(const Y_LStringW& nummer) = 0;
  virtual void SetStueck(int stueck) = 0;
  virtual void SetKurzBez(const Y_LStringW& text) = 0;
  virtual void SetNotiz(const Y_LStringW& text, const Y_LStringW& newLine) = 0;
  virtual void SetSortKz(const Y_LStringW& text) = 0;
  virtual void SetWarenGruppe(const Y_ID& kid) = 0;
  virtual void SetProvision(const Y_ID& kid) = 0;
  virtual void SetErloeskonto(const Y_ID& kid) = 0;
  virtual void SetFibuKostenStelle(const Y_ID& kid) = 0;
  virtual void SetMwst(const Y_ID& kid) = 0;
  virtual void SetMwst2(const Y_ID& kid) = 0;
  virtual bool SetLangText(const Y_ArchiveRef& text, Y_LumoAnsicht ansicht) = 0;
  virtual bool SetLangText(const IRTFStream& text, Y_LumoAnsicht ansicht) = 0;
  virtual void SetKundenRabattFaehig(bool faehig) = 0;
  virtual void SetSkontoFaehig(bool faehig) = 0;
  virtual void SetSkizzeDrucken(bool drucken) = 0;
  virtual void SetZukaufArtikel(bool zukauf) = 0;
  virtual void SetDienstleistung(bool dienstleistung) = 0;
  virtual void SetPicture(const Y_PictureHolder& picture) = 0;
  virtual bool SetPosArt(std::unique_ptr<Y_PosTabEntryArt> art) = 0;
  virtual bool SetLvPosInfo(std::unique_ptr<Y_QuendObjInfo> info) = 0;
  virtual bool ResetPosArt() = 0;
  virtual bool ResetLvPosInfo() = 0;

  // Editors. They must not outlive the entry; all but the last watch it while they live. Its flag changes nothing.
  virtual std::unique_ptr<Y_PosTabEntryVglKalkPreis> CreateVglKalkPreisBearbeiter(Y_LumoAnsicht ansicht, int level) = 0;
  virtual std::unique_ptr<Y_PosTabEntryPreis> CreatePreisBearbeiter(Y_LumoAnsicht ansicht, int level) = 0;
  virtual std::unique_ptr<Y_PosTabEntryZeit> CreateZeitenBearbeiter() = 0;
  virtual std::unique_ptr<Y_PosTabEntryGewicht> CreateGewichtBearbeiter() = 0;
  virtual std::unique_ptr<Y_PosTabEntryMenge> CreateMengenBearbeiter(bool withSubPositions) = 0;

  // Identity and recalculation
  virtual bool ChangeIdTo(const Y_ID& kid) = 0;
  // Replaces the own id and each id of another entry that it holds; neither the entries below nor others are told.
  using IdMapping = std::function<Y_ID(const Y_ID&)>;
  virtual void MapIds(const IdMapping& map) = 0;
  virtual bool ChangeAuswertungToKalkulation() = 0;
  virtual bool RecalcGpPreis() = 0;

  // Life cycle; called by the position table, and by entries for their children
  virtual bool DoAfterInsert() = 0;
  virtual bool DoAfterUpdate() = 0;
  virtual bool DoAfterDelete() = 0;
  virtual bool DoAfterUebernahme() = 0;
  virtual bool DoAfterCopy(const Y_LumoCopySettings& settings) = 0;
  virtual bool Visit(IPosTabEntryVisitor& visitor) = 0;  // the operation of the entry's kind; not its children

  // Grid rows and data from outside
  virtual bool ToViewContainer(Y_ViewContainerSequenz& rows) const = 0;
  virtual bool FromViewContainer(Y_ViewContainer& row) = 0;
  virtual bool SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) = 0;
  virtual bool UpdateZuordnungsDaten(Y_ExchangeItemClass* data, const Y_MultiState& zuordnungen,
                                     const Y_MultiState& optionen, Y_ErrorLog& log) = 0;
  virtual bool UpdateAuswertungsDaten(Y_ExchangeItemClass* data, Y_ErrorLog& log) = 0;

  // Whether the id is the entry's own or that of an entry below it, which is answered in found
  virtual bool ElementKid(const Y_ID& kid, IPosTabEntry*& found) = 0;
  virtual bool ElementKid(const Y_ID& kid) const = 0;

  // Schemes and modes
  virtual bool ApplyKalkSchema(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt,
                               const Y_OptimierteKalkulationSettings& optimiert) = 0;
  virtual bool ApplyKalkSchema(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt) = 0;
  virtual bool ApplyKalkSchema(const Y_KalkSchema& schema) = 0;
  virtual bool ApplyRabattSchema(const Y_Rabattschema& schema, bool force) = 0;  // force: also a typed one
  virtual bool FillBerModus(Y_BerModus& modus) const = 0;
  virtual bool AktualisiereLangText() = 0;
  virtual bool ProcessMessage(Y_Message& message) = 0;  // asks the user; false: nobody there to ask

  // Copies
  virtual std::unique_ptr<IPosTabEntry> Clone() const = 0;  // a new, empty entry of the same kind
  virtual bool CopyFrom(const IPosTabEntry* other) = 0;
  virtual bool CopySubPosFrom(const IPosTabEntry* other) = 0;
  virtual bool CopyFromExceptSubPos(const IPosTabEntry* other) = 0;
  virtual bool CopyFromImportedPosTabEntry(const IPosTabEntry* other) = 0;

 protected:
  virtual const Y_Waehrung* GetGpWaehrungIntern() const = 0;
  virtual const Y_Waehrung* GetMandantenWaehrungIntern() const = 0;
  void NotifyObservers();
  bool IsDirty(AT_KindOfDirty kind) const { return m_dirty.IsStateSet(kind); }

  mutable Y_MultiState m_dirty;  // stale data are renewed at their next reading

 private:
  std::vector<IPosTabEntryAccess*> m_observers;
  bool m_bearbeitet = false;  // changed while one is there
};
