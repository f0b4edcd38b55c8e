/*
 * Keeps a sales document: header values, statuses, references and owned tables, with the
 * operations on them that its kinds share. What a copy can take by plain assignment sits in
 * Y_BelegWerte; Y_Beleg adds what needs handling one by one: the row of its kind, the process that
 * it belongs to, and four owned tables. The public side answers to IBeleg, and the protected
 * virtual steps are where a kind joins in. Piece counters are stored, so they have to be counted
 * anew after positions change. Planning dates and free fields are copies of what the host keeps.
 */
#pragma once
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/checkers/YRabattEinstellungen.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/documents/IBelegVisitor.h"
#include "lumo/production/YBelegPlanung.h"
#include "lumo/production/YEinsatzEmpfehlung.h"
#include "lumo/status/YStatusCounts.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/trade/YActivityStatus.h"
#include "platform/trade/YAnschrift.h"
#include "platform/trade/YAtAbrechnungStatus.h"
#include "platform/trade/YAtBAStatus.h"
#include "platform/trade/YAtBelegUebernahmeStatus.h"
#include "platform/trade/YAtBetriebsStatus.h"
#include "platform/trade/YAtGutschriftsStatus.h"
#include "platform/trade/YAtLieferStatus.h"
#include "platform/trade/YAtVertragStatus.h"
#include "platform/trade/YFreieFelder.h"
#include "platform/trade/YItKontakt.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YKalkulationSettings.h"
#include "platform/trade/YMenge.h"
#include "platform/trade/YNummernkreis.h"
#include "platform/trade/YQuendObjInfoRef.h"
#include "platform/trade/YWaehrung.h"

// Forward declarations suffice because this header uses the two types through a reference and
// through the unique_ptr that a declared function returns. Code that calls or overrides
// CreateUebernahmeManager needs the full definition of the manager, since the unique_ptr deletes
// it.
struct Y_BelegArtInfo;
class Y_PositionsUebernahmeManager;

// The values of a document: all that a copy takes over by assignment.
struct Y_BelegWerte {
  // Goes along when the whole struct is assigned, so the receiver has the id of the source until
  // it puts its own back, which is what KeepId is for.
  Y_ID m_kid;
  // Holds the number range as well as the current number; GetBelegNummer without an argument hands
  // out just the current one.
  Y_Nummernkreis m_nummer;
  Y_LStringW m_bezeichnung;  // "|" separates its lines
  X_String m_extSysKey;
  Y_ID m_bearbeiterId;
  Y_LStringW m_bearbeiterName;
  // The takeover date has no setter of its own, unlike the other two: DetermineUebernahmeStatus
  // derives it from the counters.
  X_Date m_erfassungsDatum, m_belegDatum, m_uebernahmeDatum;

  // Other documents. Only some kinds have the first two, and each stores them itself.
  X_Id m_referenzId, m_vorgaengerId;
  X_Id m_zweiteReferenzId;    // the main order of a partial invoice; only stored
  // A set, so a predecessor that several positions come from stands in it once.
  Y_Kid_Set m_vorgaengerIds;  // all that its positions come from

  // A stored total: GetPosStkZahl returns it as it stands and counts nothing, so it is right only
  // if the pieces were counted after the last change of the positions.
  int m_stkZahl = 0;
  // Holds the piece numbers by counter, read through GetStkZahl. The takeover status is derived
  // from them, so an outdated counter gives an outdated status too.
  Y_StatusCounts m_zaehler;
  Y_ActivityStatusListe m_activities;
  // The statuses from here to m_uebernahmeStatus are stored results, and their getters return them
  // as they are. GetBelegStatus, GetDruckStatus and GetMeldeStatus have no field among these
  // values.
  Y_AtBAStatus m_baStatus;
  Y_AtLieferStatus m_lieferStatus;
  Y_AtVertragStatus m_vertragStatus;
  Y_AtBetriebsStatus m_betriebsStatus;
  Y_AtAbrechnungStatus m_abrechnungsStatus;
  Y_AtGutschriftsStatus m_gutschriftsStatus;
  Y_AtBelegUebernahmeStatus m_uebernahmeStatus;

  // The partner of this document, who may be another than that of the process:
  // HasDifferentGpAssignment compares the two ids.
  Y_QuendObjInfoRef m_gp;
  bool m_gpChanged = false;
  X_Id m_vertriebsGebietId;
  Y_Anschrift m_anschrift, m_rechnungsAnschrift, m_lieferAnschrift;
  Y_ItKontaktListe m_itKontakte;

  Y_Waehrung m_mandantenWaehrung, m_gpWaehrung;
  Y_MwstSettings m_mwst;
  Y_RabattEinstellungen m_rabatt;
  Y_KalkSchema m_kalkSchema;
  Y_ObjektKalkulationSettings m_objektKalkulation;
  // Kept as ids and not as objects, so the document still knows its account and cost centre while
  // the master data cannot be read.
  Y_ID m_erloesKontoId, m_kostenStelleId;

  Y_ID m_posTextSchemaId, m_belegTextSchemaId;
  // These two texts exist in several languages and are read for a view; the note below has one
  // language, which is why GetNotiz takes no view.
  Y_MultiLanguageRTFText m_vortext, m_nachtext;
  Y_SingleLanguageRTFText m_notiz;
  Y_EinsatzEmpfehlung m_einsatzEmpfehlung;
  Y_Menge m_waermeschutz;

  // The host keeps these two; they are fetched when first asked for.
  mutable Y_BelegPlanung m_planung;
  mutable std::vector<Y_BelegPlanung> m_planungBeimHost;  // as it last said, and was told since; none: not heard yet
  mutable Y_FreieBoFelder m_freieFelder;
  // They tell a planning or field set that was fetched and is empty from one that was not fetched
  // yet. The contents alone cannot show the difference.
  mutable bool m_hasPlanung = false, m_hasFreieFelder = false;
  mutable bool m_hasLegacyTermine = false;

  // Being one of the values, the snapshot travels with an assignment: the receiver then holds the
  // snapshot of its source, with the id of the source in it. A null blob means that there is no
  // snapshot.
  X_Blob m_backup;
  // What m_planung and m_freieFelder held at the time of a backup, together with their flags:
  // values without flags would pass off something that was not fetched as an empty answer of the
  // host. The two flags have no default value, so whoever makes an entry must fill all four
  // members.
  struct BeimHost {
    Y_BelegPlanung Planung;
    Y_FreieBoFelder FreieFelder;
    bool HasPlanung, HasFreieFelder;
  };
  std::vector<BeimHost> m_backupBeimHost;  // which no record has: that of the latest backup stands last
};

// What makes a class a kind of document: Y_BELEG(Angebot) gives Y_Angebot its names, IsAngebot, GetAngebot and Visit.
#define Y_BELEG_VON_ART(Kind)                                 \
 public:                                                      \
  Y_IS_KIND(Kind)
// Visit has to be written out in the class itself, because there "this" has the type of that
// class: Y_BELEG(Angebot) calls visitor.VisitAngebot(this) with a Y_Angebot pointer. A class that
// uses Y_BELEG_VON_ART alone inherits the Visit of its base and is visited as that, unless it
// writes its own.
#define Y_BELEG(Kind)   \
  Y_CLASS(Y_##Kind)     \
  Y_BELEG_VON_ART(Kind) \
  bool Visit(IBelegVisitor& visitor) override { return visitor.Visit##Kind(this); }
// The argument art is the bare name of a static function of Y_AtVKBelegArt; the macro adds the
// call. The constructors made here take one argument but pass two on, so a class used as Basis
// must itself offer the two-argument pair that Y_Beleg has. The pair made by this macro would not
// do.
#define Y_BELEG_CTORS(Kind, Basis, art)                                       \
  explicit Y_##Kind(const Y_ID& kid) : Basis(kid, Y_AtVKBelegArt::art()) {} \
  explicit Y_##Kind(Y_VkVorgang* vorgang) : Basis(vorgang, Y_AtVKBelegArt::art()) {}

// What all kinds of documents have and do. Where they differ only in what they support, accept or begin with, their
// row in YBelegArten.cpp says so; the rest are the steps that a kind overrides, at the end of this class.
class Y_Beleg : public IBeleg, protected Y_BelegWerte {
 public:
  Y_CLASSNAME(Y_Beleg)
  ~Y_Beleg() override;
  // Copying a document means deciding what becomes of its id, its owner and its tables, so it goes
  // through Clone, CreateCopy or CopyFrom. The reference m_art and the unique_ptr members rule out
  // assignment as well.
  Y_Beleg(const Y_Beleg&) = delete;

  // Storage, exchange and print
  void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const override;
  // Reading can need the process, from which TakeFehlendesVomVorgang supplies what an older record
  // lacks. That is why a document that is about to be loaded is constructed with its process and
  // not with an id.
  void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) override;
  int ArchiveSize(Y_ArchiveInfo* info = nullptr) const override;
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;
  // The key follows the number and not the id: it changes with SetBelegNummer, and two documents
  // with the same number have the same key.
  Y_LStringW GetStringKey() const override { return GetBelegNummer(); }
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;

  // The marks that texts may contain; null: they cannot be had
  static const Y_FieldContainerDef* GetFieldContainerDefAbschlagsSummenEntry();
  static const Y_FieldContainerDef* GetFieldContainerDefTeilRechnungsSummenEntry();
  static const Y_FieldContainerDef* GetFieldContainerDefVorNachtext(IWorkSpace* workSpace);

  // Kind
  Y_AtVKBelegArt GetBelegArt() const override;
  // Asks without a report, for code that wants to know before it offers something; Require is the
  // counterpart that reports a missing feature.
  bool Supports(Y_BelegFeature feature) const override;
  bool Supports(const Y_LStringW& entryClassName) const override;
  bool SupportsActivityStatus(int activity) const override;

  // State
  bool IsAktiv() const override;
  // Defined as the plain opposite, so a kind that overrides IsAktiv has changed both answers.
  bool IsInAktiv() const override { return !IsAktiv(); }
  bool IsActivityOutdated(int activity) const override;
  bool HasError() const override;
  bool HasBackup() const override { return !m_backup.IsNull(); }
  bool HasVorgangRef() const override { return m_vorgang; }
  bool HasHauptAuftragRef() const override;
  // Follows from the getter: the base has no external number, so the answer turns true once a kind
  // overrides GetExterneBelegNr and returns one. HasTransferBeleg depends on GetTransferBelegNote
  // in the same way.
  bool HasExternenBeleg() const override { return !GetExterneBelegNr().IsEmpty(); }
  bool HasTransferBeleg() const override { return HasTransferBelegNote(); }
  // Goes through the virtual getter, so a kind that stores its reference itself is covered,
  // whereas HasVorgaengerBeleg reads the field directly. Both tell that an id is set, not that the
  // document can be found.
  bool HasReferenzBeleg() const override { return !GetReferenzBelegId().IsNull(); }
  bool HasVorgaengerBeleg() const override { return !m_vorgaengerId.IsNull(); }
  bool HasPosTextSchema() const override;
  bool HasBelegTextSchema() const override;
  bool HasRabattSchema() const override { return m_rabatt.HasValidRabattschema(); }
  bool HasKalkulationsSchema() const override { return !m_kalkSchema.IsEmpty(); }
  bool HasObjektKalkulationSettings() const override { return !m_objektKalkulation.IsEmpty(); }
  bool HasDifferentGpAssignment() const override { return GetGpId() != GetVorgangsGpId(); }
  bool HasGpChanged() const override { return m_gpChanged; }
  bool HasProjectDir() const override;
  // One difference, in language or in currency, is enough. With "de" and "de" GetAnzSprachCodes
  // gives 1, and with EUR on both sides the answer is false. If the partner has CHF instead, 1 > 1
  // still fails, but the currencies differ and the answer is true.
  bool CanSwitchAnsicht() const override { return GetAnzSprachCodes() > 1 || m_gpWaehrung != m_mandantenWaehrung; }
  bool CanAdjustGpWaehrung() const override { return m_gpWaehrung != m_mandantenWaehrung; }

  // What its positions hold
  bool ContainsPositionen() const override { return GetCountPositionen() > 0; }
  // A fixed answer for kinds without such positions; a kind that can have them must override it.
  // The same goes for ContainsReserviertePositionen.
  bool ContainsImportedPositionen() const override { return false; }
  bool ContainsBedarfsPositionen() const override;
  bool ContainsNachtragsPositionen() const override;
  bool ContainsVariantenPositionen() const override;
  bool ContainsAlternativPositionen() const override;
  bool ContainsReserviertePositionen() const override { return false; }
  bool ContainsUebernommenePositionen() const override;
  bool ContainsEstablishedKapaTermine() const override;
  // Reads a stored flag and looks at no dates, so code that removes the old dates has to clear the
  // flag too.
  bool ContainsLegacyTermine() const override { return m_hasLegacyTermine; }
  bool ContainsVerrechneteKundeRabatte() const override;
  bool ContainsServiceBasiertePositionen() const override;
  bool ContainsTechnikPositionen(const Y_LStringW& modul) const override;

  // Process and statuses
  Y_VkVorgang* GetVorgang() const override { return m_vorgang; }
  Y_AtBelegStatus GetBelegStatus() const override;
  Y_AtBelegDruckStatus GetDruckStatus() const override;
  Y_AtBelegMeldeStatus GetMeldeStatus() const override;
  Y_AtBAStatus GetBAStatus() const override { return m_baStatus; }
  Y_AtLieferStatus GetLieferStatus() const override { return m_lieferStatus; }
  Y_AtVertragStatus GetVertragStatus() const override { return m_vertragStatus; }
  Y_AtBetriebsStatus GetBetriebsStatus() const override { return m_betriebsStatus; }
  Y_AtAbrechnungStatus GetAbrechnungsStatus() const override { return m_abrechnungsStatus; }
  Y_AtGutschriftsStatus GetGutschriftsStatus() const override { return m_gutschriftsStatus; }
  Y_AtBelegUebernahmeStatus GetUebernahmeStatus() const override { return m_uebernahmeStatus; }
  const Y_ID& GetKid() const override { return m_kid; }

  // Region
  const IRegionalschema* GetGpRegschema() const override;
  const IRegionalschema* GetMandantenRegschema() const override;
  const Y_Waehrung& GetGpWaehrung() const override { return m_gpWaehrung; }
  const Y_Waehrung& GetMandantenWaehrung() const override { return m_mandantenWaehrung; }
  Y_LStringW GetGpIsoSprachCode() const override;
  Y_LStringW GetMandantenIsoSprachCode() const override;
  // Gives 1 or 2. It compares language codes and not regional schemas, so two regions that both
  // use "de" count as one language.
  int GetAnzSprachCodes() const override { return GetGpIsoSprachCode() == GetMandantenIsoSprachCode() ? 1 : 2; }
  const IRegionalschema* GetRegschema(Y_LumoAnsicht ansicht) const override;
  const Y_Waehrung& GetWaehrung(Y_LumoAnsicht ansicht) const override;
  Y_FormatContext GetFormatContext(Y_LumoAnsicht ansicht) const override;
  Y_LStringW GetIsoSprachCode(Y_LumoAnsicht ansicht) const override;

  // Other documents
  X_Id GetReferenzBelegId() const override { return m_referenzId; }
  X_Id GetVorgaengerBelegId() const override { return m_vorgaengerId; }
  X_Id GetRefHauptAuftragId() const override;
  // The document is looked up by its id at each call. Y_Beleg keeps no pointer to another document
  // that could outlive its target.
  const IBeleg* GetReferenzBeleg() const override { return FindBeleg(GetReferenzBelegId()); }
  IBeleg* GetReferenzBeleg() override { return FindBeleg(GetReferenzBelegId()); }
  const IBeleg* GetVorgaengerBeleg() const override { return FindBeleg(m_vorgaengerId); }
  IBeleg* GetVorgaengerBeleg() override { return FindBeleg(m_vorgaengerId); }
  // The caller owns this entry, unlike the document that GetReferenzBeleg returns as a plain
  // pointer.
  std::unique_ptr<Y_ShortBelegListEntry> GetShortReferenzBelegRef() const override;
  std::unique_ptr<Y_ShortBelegListEntry> GetShortVorgaengerBelegRef() const override;
  const Y_HauptAuftrag* GetRefHauptAuftrag() const override;
  Y_HauptAuftrag* GetRefHauptAuftrag() override;

  // Master data
  const Y_MwstSettings& GetMwstSettings() const override { return m_mwst; }
  // A change made through this reference touches the settings and nothing else. To have the lines
  // follow, go through the ChangeMwst methods.
  Y_MwstSettings& GetMwstSettings() override { return m_mwst; }
  const IPosTextSchema* GetPosTextSchema() const override;
  const IBelegTextSchema* GetBelegTextSchema() const override;
  const IErloesKonto* GetDefaultErloesKonto() const override;
  const IFIBUKostenStelle* GetDefaultFIBUKostenStelle() const override;
  const IVertriebsGebiet* GetVertriebsGebiet() const override;
  const IUser* GetBearbeiter() const override;
  const IUser* GetLastBearbeiter() const override;

  // Numbers and texts
  bool GetBelegNummer(Y_Nummernkreis& nummer) const override;
  Y_LStringW GetBelegNummer() const override { return m_nummer.GetCurNummer(); }
  Y_LStringW GetBezeichnung(const Y_LStringW& separator) const override;
  Y_LStringW GetTransferBelegNote() const override { return {}; }
  Y_LStringW GetExterneBelegNr() const override { return {}; }
  Y_LStringW GetVorgangsNr() const override;
  const X_String& GetExtSysKey() const override { return m_extSysKey; }

  // Sums
  Y_Currency GetBelegSumme(Y_LumoAnsicht ansicht) const override;
  Y_Currency GetBelegNettoSumme(Y_LumoAnsicht ansicht) const override;
  Y_Currency GetBelegBruttoSumme(Y_LumoAnsicht ansicht) const override;
  Y_Currency GetBelegPositionsSumme(Y_LumoAnsicht ansicht) const override;
  Y_Currency GetBelegKundenRabattSumme(Y_LumoAnsicht ansicht) const override;

  // Pieces
  int GetCountPositionen() const override;
  int GetPosStkZahl() const override { return m_stkZahl; }
  int GetVerworfenePosStkZahl() const override;
  int GetReserviertePosStkZahl() const override;
  int GetBeschafftePosStkZahl() const override;
  int GetInBeschaffungBefindlichePosStkZahl() const override;
  // Counts what came from the one predecessor named. A document can have several, as
  // m_vorgaengerIds shows, and the overload without an argument is for all of them together.
  int GetAusVorgaengerUebernommenePosStkZahl(const Y_ID& vorgaenger) const override;
  int GetAusVorgaengerUebernommenePosStkZahl() const override;
  int GetUebergebbarePosStkZahl() const override;
  int GetLieferbarePosStkZahl() const override;
  int GetAbrechenbarePosStkZahl() const override;
  int GetGutschreibbarePosStkZahl() const override;
  int GetAnBAUebergebbarePosStkZahl() const override;
  int GetAnAuftragAusHAUebergebbarePosStkZahl() const override;
  int GetAnRechnungAusHAUebergebbarePosStkZahl() const override;

  // Dates, partner and addresses
  const X_Date& GetErfassungsDatum() const override { return m_erfassungsDatum; }
  const X_Date& GetBelegDatum() const override { return m_belegDatum; }
  const X_Date& GetUebnahmeDatum() const override { return m_uebernahmeDatum; }
  // Derived from the time stamp, so the two cannot disagree, and a kind that overrides
  // GetAenderungsTimeStamp has changed both.
  Y_Date GetAenderungsDatum() const override { return GetAenderungsTimeStamp().GetDate(); }
  Y_DateTime GetAenderungsTimeStamp() const override;
  X_Id GetGpId() const override { return m_gp.GetKid(); }
  X_Id GetVorgangsGpId() const override;
  Y_FileName GetProjectDirFolder() const override;
  const Y_Anschrift& GetAnschrift() const override { return m_anschrift; }
  const Y_Anschrift& GetLieferAnschrift() const override { return m_lieferAnschrift; }
  const Y_Anschrift& GetRechnungsAnschrift() const override { return m_rechnungsAnschrift; }

  // The tables that it owns
  Y_PosTab* GetPositionsDaten() const override;
  Y_SumTab* GetSummenDaten() const override;
  Y_Zahlung* GetZahlungsDaten() const override;
  Y_BelegEinstellungen* GetEinstellungsDaten() const override;

  // Texts and settings
  const Y_ItKontaktListe& GetItKontakte() const override { return m_itKontakte; }
  Y_ItKontaktListe& GetItKontakte() override { return m_itKontakte; }
  bool GetVorText(IRTFStream& text, Y_LumoAnsicht ansicht, Y_Error& error) const override;
  bool GetVorText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht, Y_Error& error) const override;
  bool GetNachText(IRTFStream& text, Y_LumoAnsicht ansicht, Y_Error& error) const override;
  bool GetNachText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht, Y_Error& error) const override;
  Y_WindlastSettings GetWindlastAnforderungen() const override;
  Y_KonstruktionsAnforderung GetAnforderungsDaten(const Y_AtEinsatzBereich& bereich) const override;
  const Y_SingleLanguageRTFText& GetNotiz() const override { return m_notiz; }
  const Y_RabattEinstellungen& GetRabattEinstellungen() const override { return m_rabatt; }
  const Y_KalkSchema& GetKalkulationsSchema() const override { return m_kalkSchema; }
  Y_Kid_Set GetVorgaengerBelegIds() const override { return m_vorgaengerIds; }
  const Y_MultiLanguageRTFText& GetMultiLanguageVortext() const override { return m_vortext; }
  const Y_MultiLanguageRTFText& GetMultiLanguageNachtext() const override { return m_nachtext; }
  const Y_EinsatzEmpfehlung& GetEinsatzEmpfehlungsDaten() const override { return m_einsatzEmpfehlung; }
  Y_EinsatzEmpfehlung& GetEinsatzEmpfehlungsDaten() override { return m_einsatzEmpfehlung; }
  const Y_Menge& GetWaermeschutzEmpfehlungsDaten() const override { return m_waermeschutz; }
  const Y_ObjektKalkulationSettings& GetObjektKalkulationSettings() const override { return m_objektKalkulation; }
  Y_ObjektKalkulationSettings& GetObjektKalkulationSettings() override { return m_objektKalkulation; }

  // What others are told about it
  enum AT_InfoFlag {
    // Each flag is one bit, so they combine with "|": MitAnschrift | MitSummen is 1 + 16 = 17.
    // Such a combination is an int and no enumerator, hence the int parameters below. The next
    // free value is 64.
    MitAnschrift = 1,
    MitKontakten = 2,
    MitLieferAnschrift = 4,
    MitTerminen = 8,
    MitSummen = 16,
    MitFreienFeldern = 32
  };
  bool GetObjInfo(Y_QuendObjInfo& info, int flags) const override;
  bool GetQuendIdentity(Y_QuendIdentity& identity, int flags) const override;
  std::unique_ptr<Y_QuendIdentity> CreateQuendIdentity(int flags) const override;
  std::unique_ptr<Y_QuendObjInfo> CreateObjInfo(int flags) const override;
  std::unique_ptr<Y_Validator> CreateNkValidator(bool) const override;
  bool GetLatestNachtragInfos(int& rang, const Y_NachtragsText*& text) const override;
  bool GetTechnikPosInfos(Y_String_Set& module) const override;
  bool GetQorvPosInfos(Y_QorvPosInfoMap& infos) const override;
  bool GetActivityStatus(int activity, Y_ActivityStatus& status) const override;
  bool GetBelegStateReport(Y_Report& report) const override;

  // Sets of positions
  bool GetLieferbarePositionen(Y_PositionsListe& positionen) const override;
  bool GetAbrechenbarePositionen(Y_PositionsListe& positionen) const override;
  bool GetBeschaffbarePositionen(Y_PositionsListe& positionen) const override;
  bool GetUebernehmbarePositionen(Y_PositionsListe& positionen) const override;
  bool GetGutschreibbarePositionen(Y_PositionsListe& positionen) const override;
  bool GetAnBaUebergebbarePositionen(Y_PositionsListe& positionen) const override;
  bool GetAnVertragUebergebbarePositionen(Y_PositionsListe& positionen) const override;
  bool GetAusVorgBelegUebernommePositionen(Y_PositionsListe& positionen) const override;
  // Leaves the set as it is and still returns true: the result stands for success, not for whether
  // there are successors.
  bool GetUebNachfolgerBelegeIds(Y_Kid_Set&) const override { return true; }
  bool GetContainedDatengeber(Y_Kid_Set& datengeber) const override;
  bool GetContainedTechnikFormKeys(Y_TechnikFormKeyList& keys) const override;
  bool GetVerrechenbareKundenRabatte(Y_SumTabEntryListe& zeilen) const override;
  bool GetPositionsImportValidationContext(Y_PositionsImportValidationContext& context) const override;

  // What the host keeps
  const Y_QuendObjInfo& GetGpInfo(bool reload) const override;
  Y_LStringW GetGpUmstId(bool reload) const override;
  Y_LStringW GetGpNummer(bool reload) const override;
  Y_LStringW GetGpNummerIntern(bool reload) const override;
  const Y_QuendObjInfo& GetVorgangsGpInfo(bool reload) const override;
  Y_LStringW GetVorgangsGpUmstId() const override;
  Y_LStringW GetVorgangsGpNummer() const override;
  Y_LStringW GetVorgangsGpNummerIntern() const override;
  // With reload the host is asked again instead of relying on the fetched copy. The overload below
  // hands out that copy for changing, so reload before a change and not after it, or the answer of
  // the host takes its place.
  const Y_BelegPlanung& GetPlanungsDaten(bool reload) const override;
  Y_BelegPlanung& GetPlanungsDaten(bool reload) override;
  const Y_FreieBoFelder& GetFreieFeldDaten(bool reload) const override;
  Y_FreieBoFelder& GetFreieFeldDaten(bool reload) override;
  Y_BelegTermin GetLieferTermin() const override;
  Y_BelegTermin GetMontageTermin() const override;
  Y_BelegTermin GetVerkaufsPreisTermin() const override;

  // Setters
  bool SetGpAssignment(const Y_ID& gp) override;
  void SetReferenzBelegId(const X_Id& kid) override;
  void SetVorgaengerBelegId(const X_Id& kid) override;
  // Replaces the current number inside the range that is already there; the overload below
  // replaces the range as a whole.
  void SetBelegNummer(const Y_LStringW& nummer) override { m_nummer.SetCurNummer(nummer); }
  void SetBelegNummer(const Y_Nummernkreis& nummer) override { m_nummer = nummer; }
  void SetBearbeiter(const IUser& user) override;
  // Stores the date and does nothing else, as do the other one-line setters here.
  // ChangeBelegDatumTo is meant for a document whose contents have to follow the new date.
  void SetBelegDatum(const X_Date& datum) override { m_belegDatum = datum; }
  void SetErfassungsDatum(const X_Date& datum) override { m_erfassungsDatum = datum; }
  void SetBezeichnung(const Y_LStringW& text, const Y_LStringW& separator) override;
  void SetExtSysKey(const X_String& key) override { m_extSysKey = key; }
  void SetAnschrift(const Y_Anschrift& anschrift) override { m_anschrift = anschrift; }
  void SetLieferAnschrift(const Y_Anschrift& anschrift) override { m_lieferAnschrift = anschrift; }
  void SetRechnungsAnschrift(const Y_Anschrift& anschrift) override { m_rechnungsAnschrift = anschrift; }
  bool SetPlanungsDaten(const Y_BelegPlanung& planung) override;
  bool SetFreieFeldDaten(const Y_FreieBoFelder& felder) override;
  bool SetEinsatzEmpfehlungsDaten(const Y_EinsatzEmpfehlung& empfehlung) override;
  bool SetWaermeschutzEmpfehlungsDaten(const Y_Menge& empfehlung) override;
  bool SetItKontakte(const Y_ItKontaktListe& kontakte) override;
  bool SetVortext(Y_LumoAnsicht ansicht, const Y_ArchiveRef& text, Y_Error& error) override;
  bool SetNachtext(Y_LumoAnsicht ansicht, const Y_ArchiveRef& text, Y_Error& error) override;
  bool SetNotiz(const Y_SingleLanguageRTFText& notiz) override;
  bool SetMultiLanguageVortext(const Y_MultiLanguageRTFText& text) override;
  bool SetMultiLanguageNachtext(const Y_MultiLanguageRTFText& text) override;
  // The table is moved in, so the caller has nothing left to use even if the answer is false. The
  // same holds for the other setters that take a unique_ptr.
  bool SetSummen(std::unique_ptr<Y_SumTab> summen) override;
  bool SetPositionen(std::unique_ptr<Y_PosTab> positionen, const Y_ObjektKalkulationSettings& settings) override;
  bool SetPositionen(std::unique_ptr<Y_PosTab> positionen) override;
  bool SetZahlungsDaten(std::unique_ptr<Y_Zahlung> zahlung) override;
  bool SetEinstellungen(std::unique_ptr<Y_BelegEinstellungen> einstellungen) override;
  // Takes the id without looking the schema up, so an unknown id is not noticed here. Texts that
  // positions already have stay as they are.
  void SetPosTextSchema(const Y_ID& kid) override { m_posTextSchemaId = kid; }
  void SetBelegTextSchema(const Y_ID& kid) override { m_belegTextSchemaId = kid; }
  void SetVertriebsGebiet(const X_Id& kid) override { m_vertriebsGebietId = kid; }
  Y_ID GetDefaultErloesKontoId() const;  // also while the accounts cannot be read
  Y_ID GetDefaultFIBUKostenStelleId() const;
  void SetDefaultErloesKonto(const Y_ID& kid) override { m_erloesKontoId = kid; }
  void SetDefaultFIBUKostenStelle(const Y_ID& kid) override { m_kostenStelleId = kid; }
  // Sets the pointer and nothing more: the process does not become the owner of the object by this
  // call, and it must live as long as the document refers to it.
  void SetOwner(Y_VkVorgang* vorgang) override { m_vorgang = vorgang; }

  // Changes of state
  bool SetStateAfterAbSchluss() override { return true; }  // nothing to discard
  // Refused unless a kind overrides it. The default argument of Verboten is evaluated at the place
  // of the call, so the report names this method and not Verboten itself.
  bool SetStateAfterStornierung() override { return Verboten(); }
  bool SetStateAfterReaktivierung() override { return Verboten(); }
  bool SetStateAfterKapaReservierung() override { return Verboten(); }
  bool SetStateAfterResetKapaReservierung() override { return Verboten(); }
  bool SetStateAfterUpdateKapaReservierung() override { return Verboten(); }
  bool SetStateAfterReset() override;
  bool SetStateAfterResetExceptHerkunft() override;
  void ResetGpChanged() override;  // the host is told of all
  bool ResetPlanungsDaten() override;
  bool ResetNachtragsPositionen(int rang) override;
  // The defaults come from the process, so the owner has to be set before this is called.
  bool DoAfterInsert() override { return TakeVorbelegung(); }
  // Changes nothing; the answer is just whether the document still has an owner.
  bool DoAfterDelete() override { return HasVorgangRef(); }
  bool AddTransferBelegNote(const IBeleg* beleg) override;
  bool AddTransferBelegNoteToBezeichnung(const IBeleg* beleg) override;
  bool AktualisiereSummenDaten() override;
  bool AktualisiereZahlungsDaten() override;

  // Changes of the whole document
  bool ChangeBelegDatumTo(const Y_Date& datum) override;
  bool ChangeErfassungsDatumTo(const Y_Date& datum) override;
  bool ChangeGpAssignmentTo(const Y_LStringW& zuordnung, const Y_String_Array& komponenten,
                            IWorkerThread* thread) override;
  bool ChangeBelegRundungTo(const Y_RundungsSettings& settings, IWorkerThread* thread) override;
  bool ChangeBelegAuswertungTo(const Y_AuswertungsWechselSettings& settings, IWorkerThread* thread) override;
  bool ChangeMwstKeyTo(const Y_ID& mwstKey, IWorkerThread* thread) override;
  bool ChangeMwstBerechnungTo(const Y_AtMWSTBerechnungsArt& art, IWorkerThread* thread) override;
  bool ChangeMwstSettingsTo(const Y_MwstSettings& settings, IWorkerThread* thread) override;
  bool ChangeInternenRabattTo(const Y_Prozent& prozent, IWorkerThread* thread) override;
  // The target is an amount as seen in the given view, so a sum in the currency of the partner has
  // to come with the view of the partner.
  bool ChangePositionsSummeTo(const Y_Currency& ziel, Y_LumoAnsicht ansicht, IWorkerThread* thread) override;
  bool ChangeRabattSchemaTo(const Y_Rabattschema& schema, const Y_LumoRabattierungsSettings& settings,
                            IWorkerThread* thread) override;
  bool ChangePosTextSchemaTo(const IPosTextSchema* schema, IWorkerThread* thread) override;
  bool ChangeBelegTextSchemaTo(const IBelegTextSchema* schema, IWorkerThread* thread) override;
  bool ChangeKalkulationsSchemaTo(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt,
                                  IWorkerThread* thread) override;
  bool ChangeKalkulationsSchemaTo(const Y_KalkSchema& schema, IWorkerThread* thread) override;
  bool Calculate(const Y_KalkSchema& schema, IWorkerThread* thread);  // also where the kind forbids it: a copy to see
  bool ChangeKdRabBerechnungsArtTo(const Y_AtKdRabBerechnungsArt& art, IWorkerThread* thread) override;
  bool AktualisiereGpDaten(const Y_String_Array& komponenten, IWorkerThread* thread) override;
  bool AktualisiereGpPreise(double umrechnungsFaktor, IWorkerThread* thread) override;
  bool AktualisiereAuswertung(IWorkerThread* thread) override;
  bool AktualisiereBelegEinstellungen(IWorkerThread* thread) override;
  bool AktualisiereAbschlagZahlungsEingaenge(bool mitDruckTexten, IWorkerThread* thread) override;
  bool PruefeBeleg(Y_ErrorLog& log, IWorkerThread* thread) override;
  bool VerrechneKundenRabatt(const Y_VerrechnungsSettings& settings, IWorkerThread* thread) override;

  // Parts of the document read from an item
  bool ImportiereAnschriftAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) override;
  bool ImportiereVortextAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) override;
  bool ImportiereNachtextAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) override;
  bool ImportiereNotizAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) override;
  bool ImportiereEinsatzEmpfehlungAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) override;
  bool ImportiereZuAbschlagAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) override;
  bool ImportiereZahlungsBedAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) override;
  bool ImportiereEinstellungenAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) override;
  bool ImportierePositionenAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) override;

  // From and to other documents
  bool BeginPositionsUebernahme() override;
  // Belongs to a BeginPositionsUebernahme. Takeovers and returns are counted apart, so an open
  // takeover cannot be closed by EndPositionsReUebernahme.
  bool EndPositionsUebernahme() override;
  bool BeginPositionsReUebernahme() override;
  bool EndPositionsReUebernahme() override;
  bool UebernehmeAusVorgBeleg(Y_BelegKopfTeil teil, IBeleg* vorgaenger) override;
  bool KopiereAllePositionenAusVorgBeleg(IBeleg* vorgaenger, const Y_MultiState& auswahl) override;
  // Here pieces move, so other documents change as well, and geaendert collects them for the
  // caller. KopiereAllePositionenAusVorgBeleg has no such list, because copying takes nothing away
  // from the predecessor.
  bool UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                            const Y_MultiState& auswahl) override;
  bool ReUebergebeAllePositionenAnVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert) override;
  bool ReUebergebeEinzelPositionAnVorgBeleg(IBeleg* vorgaenger, const Y_ID& position, Y_BelegListe& geaendert) override;
  bool UebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                    const Y_PosUebDatenListe& auftraege) override;
  bool ReUebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                      const Y_PosUebDatenListe& auftraege) override;
  bool TrenneAllePositionenVomVorgaenger(IBeleg*, Y_BelegListe&, bool, bool) override { return Verboten(); }
  bool TrennePositionenVomNachfolger(IBeleg* nachfolger, Y_BelegListe& geaendert,
                                     const Y_PosUebDatenListe& auftraege) override;
  bool UpdatePositionen(const Y_PositionsListe& positionen) override;
  bool KopierePositionen(const Y_PositionsListe& positionen, const Y_LumoCopySettings& settings) override;

  // Snapshots and copies
  bool Backup() override;
  // Needs both halves of the snapshot: the record in m_backup and, from the last entry of
  // m_backupBeimHost, what the host keeps and no record contains. The id comes back from the
  // record too.
  bool Restore() override;
  // Both halves go together; an entry left in m_backupBeimHost would have no record that it
  // belongs to.
  void ClearBackup() override {
    m_backup = {};
    m_backupBeimHost.clear();
  }
  // Measures the record alone; the entries of m_backupBeimHost are not included.
  int GetBackupSize() const { return m_backup.ArchiveSize(); }
  // Clone and CreateCopy give the caller a new object to own, while CopyFrom overwrites this one.
  // CreateCopy is told which process the copy is for, since copying the base data leaves the owner
  // out.
  std::unique_ptr<IBeleg> Clone() const override;
  std::unique_ptr<IBeleg> CreateCopy(Y_VkVorgang* owner) const override;
  bool CopyFrom(const IBeleg* other) override;

 protected:
  // The kind is passed in because a base constructor cannot ask the derived class for it: a
  // virtual call made there reaches the version of Y_Beleg.
  Y_Beleg(const Y_ID& kid, const Y_AtVKBelegArt& art);       // a new one
  Y_Beleg(Y_VkVorgang* vorgang, const Y_AtVKBelegArt& art);  // one that is about to be loaded

  // The steps that a kind overrides. The first four call their base's, and add what the kind has of its own.
  virtual void Fields(Y_Fields& f);  // the record
  // A value that a kind adds belongs in Fields for the record, in both exchange steps and in
  // CopyBaseDataFrom. If one of them is forgotten, the value is lost on that way without a
  // message.
  virtual bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const;
  virtual bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info);
  // Assigning Y_BelegWerte covers the plain values of the base. Members that a kind declares
  // itself are not in that struct, so its override has to copy them; as both are of the same
  // class, it can cast the other one to its own type.
  virtual void CopyBaseDataFrom(const Y_Beleg& other);  // of the same class; with its id, without its owner
  virtual bool TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger);
  // Its lines, after the VAT settings have changed. keinZweiter: as a second key it gives way to the standard one.
  virtual bool AktualisiereMwst(const Y_ID& keinZweiter);
  // By default a text is in the language of the view. A kind whose texts follow another rule
  // overrides this, and the language code used for the rest of the document stays as it is.
  virtual Y_LStringW GetTextSprache(Y_LumoAnsicht ansicht) const { return GetIsoSprachCode(ansicht); }
  // The argument selects a counter and is not an amount. Being virtual, this lets a kind give
  // another number without changing what is stored.
  virtual int GetStkZahl(int zaehler) const { return m_zaehler[zaehler]; }
  using Y_PositionsTest = bool (*)(const IPositionEntry& position);
  // The test is a plain function pointer, so a lambda passed here cannot capture anything.
  // ContainsPosition takes a std::function and has no such limit.
  virtual bool SearchPositionen(int zaehler, Y_PositionsTest test, Y_PositionsListe& positionen) const;

  // Moves pieces into this document. Null: the kind does not do what is asked.
  enum class Bewegung { Uebernahme, Ruecknahme, Trennung };
  virtual std::unique_ptr<Y_PositionsUebernahmeManager> CreateUebernahmeManager(Bewegung bewegung) const;

  // Asks for the pieces of the position that go back to the document that they came from.
  virtual bool AddUebPosDataForRueckUebergabe(const IPositionEntry& position, const IBeleg& vorgaenger,
                                              Y_PosUebDatenListe& auftraege) const;

  // What the kinds are made of: their beginning
  IWorkSpace* GetWorkSpaceIntern() const;
  static bool Verboten(Y_SourceLocation where = Y_SourceLocation::Current());  // reports the call; false
  // Meant for the start of a method: on false the report has been made, and the caller has only to
  // return.
  bool Require(Y_BelegFeature feature) const;                                  // reports that the kind lacks it
  bool TakeVorbelegung();                                                      // from the process, as its row says
  bool AddDefaultSumTabEntrys();
  void SetPlanungsDatenIntern(const Y_BelegTerminListe& termine);
  void CompleteTermin(AT_BelegTermin art);  // that an old record did not know
  bool RemoveGeplanteTermine();             // those that planning modules have set
  // Null, and reported: the host, which keeps them, cannot be asked just now. Once it answers, its dates would replace
  // those that were changed meanwhile, and who takes them over would get none.
  static Y_BelegTerminListe* FindTermine(IBeleg& beleg);
  Y_Termin GetFertigungsBeginn() const;  // that of the capacity planning goes first

  // Their references
  IBeleg* FindBeleg(const X_Id& kid) const;
  std::unique_ptr<Y_ShortBelegListEntry> FindShortBeleg(const X_Id& kid) const;
  void AddVorgaengerId(const X_Id& kid);
  // With the prefix "alt" the entries are "altbelegid" and "altbelegnummer". ReadReferenz goes by
  // the number, so a reference written without one cannot be found again from the item.
  void WriteReferenz(Y_ExchangeItemClass& item, const Y_LStringW& prefix,
                     const X_Id& kid) const;  // "…belegid", "…belegnummer"
  // By "…belegnummer", among the kinds in this order; null without a number. False: reported.
  bool ReadReferenz(const Y_ExchangeItemClass& item, const Y_LStringW& prefix, const std::vector<Y_AtVKBelegArt>& arten,
                    X_Id& kid) const;
  // Its own. verlangt: the item must name it, or say that there is none.
  bool ReadReferenz(const Y_ExchangeItemClass& item, const std::vector<Y_AtVKBelegArt>& arten, bool verlangt);
  // The function given decides which kinds count as successors. With nurDenErsten one hit is
  // enough, which answers whether there is a successor; the set is then no complete list.
  bool SearchNachfolger(Y_Kid_Set& belege, bool (*isNachfolgerArt)(const Y_AtVKBelegArt& art),
                        bool nurDenErsten = false) const;

  // Their statuses
  bool ContainsPosition(const std::function<bool(const IPositionEntry& position)>& test) const;
  enum class Umfang { Gezaehlte, Alle };  // of the positions; counted are those whose pieces can be taken over
  // The span refers to the array of the caller and copies nothing. Look at the result before
  // deriving a status: on false a position had no status to count, so the counters do not cover
  // the whole document.
  bool CountStuecke(std::span<const int> zaehler, Umfang mitStatus = Umfang::Gezaehlte);  // false: one has no status
  void AddZaehler(const Y_PositionsStatus& status, std::span<const int> zaehler);
  // Completes a count with Umfang::Gezaehlte, which passes these positions over; without it their
  // origin would be missing from the document.
  void CountHerkunftDerUebrigen();           // positions that are not counted still tell where their pieces came from
  // Because ids are added, those of an earlier run stay. For a fresh result the set must be
  // emptied first, or a predecessor whose positions are gone is still named.
  void CollectVorgaengerIds(Umfang umfang);  // both add to those that are there
  void CollectLvIds();
  bool DetermineActivities();
  // Has to run after CountStuecke. The other way round, status and date would show the state
  // before the change.
  void DetermineUebernahmeStatus();                   // and its date, from the counters
  // Counting at this point would miss positions that have not been read yet, so the need is noted
  // in m_geladenerStatus. With behalteDatum the takeover date that was read is kept.
  void SetStatusVeraltet(bool behalteDatum = false);  // while loading: renewed when the whole document has been read
  using Y_StatusTest = bool (*)(const Y_PositionsStatus* status);
  using Y_StatusWechsel = std::unique_ptr<Y_PositionsStatus> (*)(const Y_PositionsStatus* status);
  // The second function returns a new status, since the one that it is given is const. Both get a
  // pointer and must expect null, because a position can be without a status.
  bool SwitchStatus(Y_StatusTest betrifft, Y_StatusWechsel wechsel);  // of all positions, or those that pass the test

  // Their takeovers
  bool Move(Bewegung bewegung, IBeleg* anderer, Y_BelegListe& geaendert, const Y_PosUebDatenListe& auftraege,
            Y_SourceLocation where = Y_SourceLocation::Current());
  bool NachBewegung(Y_PositionsUebernahmeManager& manager, Y_BelegListe& geaendert);
  bool TakeAlles(IBeleg& vorgaenger, Y_BelegListe& geaendert, const Y_PosUebDatenListe& auftraege);
  bool FitSummenTo(const IBeleg& quelle, const Y_Kid_Set& bisherige);  // which it has just taken pieces from
  bool ReUebergebePositionenAnBeleg(IBeleg* ziel, Y_BelegListe& geaendert, const Y_PosUebDatenListe& auftraege);
  bool RemoveBegleiter(const std::function<bool(const Y_ID& zeile)>& betrifft);
  bool TrennePositionenVomVorgaenger(IBeleg* vorgaenger, Y_BelegListe& geaendert, const Y_PosUebDatenListe& auftraege);
  bool TakeObjektKalkulation(const IBeleg& vorgaenger);
  std::unique_ptr<Y_SumTab> CopySummen(const IBeleg& vorgaenger);  // without the discounts that are in its prices
  bool StayInWaehrung(const IBeleg& vorgaenger);  // for a new document that settles what that one has asked for
  bool TakeSummen(std::unique_ptr<Y_SumTab> summen);
  // These two keep the object that a host may hold, unlike SetSummen and SetZahlungsDaten, which take the host's own.
  bool RenewSummen(std::unique_ptr<Y_SumTab> summen);
  // The contents go into the object that is already there, so a pointer obtained from
  // GetZahlungsDaten stays usable.
  bool RenewZahlung(std::unique_ptr<Y_Zahlung> zahlung);

  // Their items
  static void WriteRegschema(Y_ExchangeItemClass& item, const Y_LStringW& wessen, const IRegionalschema* schema,
                             const Y_LStringW& sprache);
  // The last argument is a pointer to a member function: the setter of Y_BelegTerminListe that
  // receives the date found under the key. A caller thus pairs a key with its setter, and one
  // method serves several dates.
  bool ReadAltenTermin(const Y_ExchangeItemClass& item, const Y_LStringW& key,
                       void (Y_BelegTerminListe::*set)(const Y_Termin&));
  static bool ImportGesammelt(const std::function<bool()>& importiere);  // its messages are shown as one
  // The item of an import; null: reported
  static const Y_ExchangeItemClass* GetImportItem(const Y_ExchangeItem* item, const Y_LStringW& was,
                                                  const Y_LStringW& operation);

 private:
  // Friends reach the private members and, through the protected base, the stored values as well,
  // so renaming a field can affect these two classes.
  friend class Y_BelegStammdatenRefChecker;
  friend class Y_Verweise;
  void RenewGeladenenStatus(bool ganzGeladen);  // if it is out of date
  bool IsInVorgang() const;                     // which knows it by its id
  void KeepId(const Y_ID& kid);  // after it took the data of another; the backup would turn it into that one
  // Takes the settings from before the change, because m_mwst already holds the new ones by then.
  // The caller has to save a copy before it assigns.
  bool FolgeMwstSettings(const Y_MwstSettings& vorher);
  // The record is described in stretches, by this and the similar methods below. The version is
  // passed along because older records hold other fields; one that is added later must be tied to
  // its version, since older records lack it.
  void HeaderFields(Y_Fields& f, int version);
  void BeginStatus();  // as in a new document
  void StatusFields(Y_Fields& f, int version);
  void KonditionsFields(Y_Fields& f, int version);
  void AlteTerminFields(Y_Fields& f, int version);
  void PartFields(Y_Fields& f, int version);
  void TakeFehlendesVomVorgang(int version);
  void ExchangeWerte(Y_Fields& f, int version);
  void WriteStatusZaehler(Y_ExchangeItemClass& item) const;
  void WriteRegion(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const;
  bool ReadKonditionen(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info);
  bool ReadTermine(const Y_ExchangeItemClass& item, int version, Y_ExchangeContainerInfo* info);
  bool ReadParts(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info);
  bool FreieFelderToExchangeItem(const Y_LStringW& name, Y_ExchangeItemClass& item) const;
  bool FillPathField(const Y_LStringW& head, const Y_LStringW& rest, Y_FieldContainerItem& item,
                     Y_FieldContainerInfo* info) const;
  // The optional tells a key that has no field from a field whose text is empty; a plain string
  // would look the same in both cases.
  std::optional<Y_LStringW> GetFieldText(const Y_LStringW& key, const Y_FieldContainerInfo* info) const;

  // In this and the next two methods the process is const: defaults go from the process to the
  // document and not back.
  void TakePartner(const Y_VkVorgang& vorgang);
  void TakeKonditionen(const Y_VkVorgang& vorgang);
  void TakeTexteUndPlanung(const Y_VkVorgang& vorgang);
  // Returns a reference and not a copy. It may refer to one of the arguments, so do not pass
  // temporaries and keep the result.
  const Y_Anschrift& ChooseAnschrift(const Y_Anschrift& anschrift, const Y_Anschrift& rechnung,
                                     const Y_Anschrift& lieferung) const;
  bool AddDefaultBelegEinstellungen();
  bool AddVorbelegungSumTabEntrys();
  // In this and the similar methods below the predecessor is const: taking its header data leaves
  // it unchanged, unlike moving its pieces.
  bool TakeAnschrift(const IBeleg& vorgaenger);
  bool TakeTermine(const IBeleg& vorgaenger);
  bool TakeWaehrung(const IBeleg& vorgaenger);
  bool TakeKonditionen(const IBeleg& vorgaenger);
  bool TakeZuAbschlaege(const IBeleg& vorgaenger);
  // Declared without its members, which is enough for naming std::optional of it in a declaration.
  // Defining or calling FitKundenRabatte needs the full type.
  struct RabattFolge;
  std::optional<RabattFolge> FitKundenRabatte(Y_SumTab& summen, const IBeleg& vorgaenger);  // none: reported
  bool ChangeVerrechneteKundenRabattDarstellungTo(bool verrechnet);
  // The function given may stop halfway and return false: the copy is then dropped and m_posTab
  // stays as it was.
  bool ExtendPositionen(const std::function<bool(Y_PosTab& posTab)>& ergaenze);  // in a copy: all or nothing

  void FitNeueSummen(Y_SumTab& summen);

  // The row that says what the kind supports. A reference cannot be pointed elsewhere, so the kind
  // is fixed for the life of the object, and the row has to outlive the document.
  const Y_BelegArtInfo& m_art;
  // Not owned, and null while the document belongs to no process, so check it before reading from
  // the process.
  Y_VkVorgang* m_vorgang = nullptr;
  // The four tables stand here and not in Y_BelegWerte because a unique_ptr cannot be copied; a
  // copy of the document has to duplicate them itself. Being mutable, they can be put in place by
  // const methods.
  mutable std::unique_ptr<Y_BelegEinstellungen> m_einstellungen;
  mutable std::unique_ptr<Y_Zahlung> m_zahlung;
  mutable std::unique_ptr<Y_SumTab> m_sumTab;
  mutable std::unique_ptr<Y_PosTab> m_posTab;
  // Those that have begun and not ended yet, for each direction. Being numbers and not flags, they
  // allow one pair inside another: two begins and one end leave 1, so the takeover is still open.
  int m_offeneUebernahmen = 0, m_offeneRuecknahmen = 0;
  // Veraltet asks for a new count and new statuses after loading; VeraltetBisAufDatum asks for the
  // same but leaves the takeover date as it was read. It stands outside Y_BelegWerte, so an
  // assignment of the values does not carry it over.
  enum class Status { Aktuell, Veraltet, VeraltetBisAufDatum } m_geladenerStatus = Status::Aktuell;
};
