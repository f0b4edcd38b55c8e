/*
 * Gives callers one abstract view of a business document: they ask what its kind can do, read its
 * state, sums and texts, set single values, change the whole document and move positions or head
 * data between documents. Macro lists supply the names of features, kinds and head parts, and
 * small inline methods turn a named call into one virtual call with an enumerator. Values come in
 * by loading, setters or take-over; totals, payment and status are then renewed from the
 * positions, in that order. Where ownership passes to or from the document, the type is a
 * unique_ptr.
 */
#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YKindCasts.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/appfw/YProzessInfo.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/core/XDataType.h"
#include "platform/core/YObjSet.h"
#include "platform/core/YPtrArray.h"
#include "platform/core/YRefBasisSC.h"
#include "platform/store/IExportable.h"

// What a kind of document can do, with the answer of most kinds.
#define Y_BELEG_FEATURES(F)                                                                            \
  F(BelegSummen, true) F(BelegTermine, true) F(BelegVorNachText, true) F(BelegEinstellungen, true)     \
  F(BelegAnschrift, true) F(BelegLieferAnschrift, true) F(BelegRechnungsAnschrift, true)               \
  F(BelegZahlungsBedingungen, true) F(BelegEinsatzEmpfehlung, true) F(BelegFreieFelder, true)          \
  F(BelegNotizen, true) F(BAStatus, false) F(LieferStatus, false) F(VertragStatus, false)              \
  F(BetriebsStatus, false) F(AbrechnungsStatus, false) F(GutschriftsStatus, false)                     \
  F(UebernahmeStatus, false) F(FakturierungsDruck, true) F(MengenListenDruck, false)                   \
  F(NachtragsDruck, false) F(QorvDirection, false) F(ZuordnungsCtrl, true) F(ZielWertCtrl, true)       \
  F(MatPreisCtrl, true) F(PreisReport, true) F(StatusReport, true) F(SummenReport, true)               \
  F(MontageReport, true) F(ZeitenReport, true) F(GewichtReport, true) F(MaterialReport, true)          \
  F(PreisVergleichReport, true) F(GpChange, true) F(AnsichtChange, true) F(AddressChange, true)        \
  F(RabInternChange, true) F(PosSummenChange, true) F(AuswertungsChange, true)                         \
  F(TechnikDatenChange, true) F(PosTextSchemaChange, true) F(BelegTextSchemaChange, true)              \
  F(MwstKeyChange, true) F(MwstBerechnungChange, true) F(MwstSystemBearbeitung, true)                  \
  F(NeuKalkulation, true) F(NeuRabattierung, true) F(KdRabBerechnungChange, true)                      \
  F(KalkDataExport, true) F(MaterialOptmierung, false) F(EkUpdate, true) F(GpPreisUpdate, true)        \
  F(ZahlEingangUpdate, false) F(BelegEinstellungUpdate, true) F(ObjektKalkulationSettings, true)       \
  F(KundenRabattVerrechnung, true) F(LieferTerminEingabe, true) F(MontageTerminEingabe, true)          \
  F(LieferTerminErmittlung, false) F(MaterialVerfuegbarkeitsCheck, false)                              \
  F(BlockReservierung, false) F(CasesvcAppearance, true) F(BelegCheck, true) F(Aufmass, false)         \
  F(Duplizieren, false) F(Verwerfen, false) F(Uebernahme, true) F(RueckUebergabe, true)                \
  F(Alternativen, false) F(PosImport, false) F(PosRundung, true) F(PosSplitting, false)                \
  F(PosComparison, false) F(PosCopyFromBeleg, true)

// The feature list is expanded twice in this header, here into enumerators and in IBeleg into
// named questions. Both definitions drop the second argument, so the true or false in the list
// changes nothing here; a table of answers has to expand the list with a definition that uses
// Standard.
#define Y_FEATURE(Name, Standard) Name,
// Enumerators count from 0 in list order: BelegSummen is 0, BelegTermine 1. A name put in the
// middle moves the values behind it, which matters to code that stores the number or uses it as an
// index. The list has more than 64 names, so a set of features does not fit one 64-bit mask.
enum class Y_BelegFeature : std::uint8_t { Y_BELEG_FEATURES(Y_FEATURE) };
#undef Y_FEATURE

// Kinds by which callers reach what only these documents have.
#define Y_BELEG_CASTS(K)                                                                               \
  K(Angebot) K(Auftrag) K(LeistungsVerzeichnis) K(HauptAuftrag) K(BetriebsAuftrag) K(Lieferschein)      \
  K(LvAbrechnung) K(AbschlagsZahlung) K(TeilRechnung) K(SchlussRechnung) K(BuergschaftsRechnung)        \
  K(Rechnung) K(Gutschrift) K(Vertrag) K(TransferBeleg) K(InTransferBeleg) K(OutTransferBeleg)

// What a document can take over from the preceding one beside its positions.
#define Y_BELEG_KOPFTEILE(T)                                                                           \
  T(GpAssignment) T(Vertriebsgebiet) T(Anschrift) T(LieferAnschrift) T(RechnungsAnschrift) T(Vortext)  \
  T(Nachtext) T(Notiz) T(Termine) T(Bezeichnung) T(Waehrung) T(Kondition) T(EinsatzEmpfehlung)         \
  T(Einstellungen) T(MwstSystem) T(PostextSchema) T(BelegTextSchema) T(ZuAbschlag) T(ZahlungsBed)

// Takes one argument here and two inside IBeleg. A macro cannot be redefined in another form while
// it is still defined, so the #undef after each use has to stay.
#define Y_TEIL(Name) Name,
// The list gives the enumerators and nothing else in this header: the named operations in IBeleg
// are written out one by one. A new head part therefore needs an entry in the list, a Y_TEIL line
// in the class and its handling in UebernehmeAusVorgBeleg.
enum class Y_BelegKopfTeil : std::uint8_t { Y_BELEG_KOPFTEILE(Y_TEIL) };
#undef Y_TEIL

// A business document as the rest of the system uses it, without knowing its kind.
class IBeleg : public IExportable {
 public:
  Y_CLASSNAME(IBeleg)

  // Storage and exchange
  virtual void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const = 0;
  virtual void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) = 0;
  virtual int ArchiveSize(Y_ArchiveInfo* info = nullptr) const = 0;
  // Calls the virtual with a null info. A default argument follows the static type of the call,
  // here IBeleg, so an override that declares another default does not change what is passed.
  int GetArchiveSize() const { return ArchiveSize(); }
  virtual bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const = 0;
  virtual bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) = 0;

  // Kind: IsAngebot, GetAngebot (null for another kind) and so on
  Y_BELEG_CASTS(Y_ASK_KIND)
  virtual Y_AtVKBelegArt GetBelegArt() const = 0;
  // The compiler accepts a plain IBelegVisitor for a transfer document too, so a caller that may
  // meet one has to see to the right type itself. The visitors' operations answer true unless
  // overridden; true therefore does not prove that something was done for this kind.
  virtual bool Visit(IBelegVisitor& visitor) = 0;  // a transfer document needs an ITransferBelegVisitor

  // What it can do: SupportsBelegSummen and so on; one table of the kinds answers them all
  virtual bool Supports(Y_BelegFeature feature) const = 0;
// SupportsAufmass(), for example, becomes Supports(Y_BelegFeature::Aufmass). The generated methods
// are not virtual: a kind that answers differently has to do so in Supports, and the named and the
// enumerated question then agree.
#define Y_FEATURE(Name, Standard) bool Supports##Name() const { return Supports(Y_BelegFeature::Name); }
  Y_BELEG_FEATURES(Y_FEATURE)
#undef Y_FEATURE
  virtual bool SupportsActivityStatus(int activity) const = 0;
  // Shares its name with the question about a feature. A derived class that declares just one of
  // the two hides the other for calls through its own type, unless it adds a using declaration.
  virtual bool Supports(const Y_LStringW& entryClassName) const = 0;  // takes entries of that class

  // State
  virtual bool IsAktiv() const = 0;
  virtual bool IsInAktiv() const = 0;
  virtual bool IsActivityOutdated(int activity) const = 0;
  virtual bool HasError() const = 0;
  virtual bool HasBackup() const = 0;
  virtual bool HasVorgangRef() const = 0;
  virtual bool HasHauptAuftragRef() const = 0;
  virtual bool HasExternenBeleg() const = 0;
  virtual bool HasTransferBeleg() const = 0;
  // Works from the note itself, so there is no separate flag to keep in step. GetTransferBelegNote
  // returns the string by value; code that also needs the text does better to fetch it once and
  // test IsEmpty.
  bool HasTransferBelegNote() const { return !GetTransferBelegNote().IsEmpty(); }
  virtual bool HasReferenzBeleg() const = 0;
  virtual bool HasVorgaengerBeleg() const = 0;
  virtual bool HasPosTextSchema() const = 0;
  virtual bool HasBelegTextSchema() const = 0;
  virtual bool HasRabattSchema() const = 0;
  virtual bool HasKalkulationsSchema() const = 0;
  virtual bool HasObjektKalkulationSettings() const = 0;
  virtual bool HasDifferentGpAssignment() const = 0;  // from its process
  virtual bool HasGpChanged() const = 0;
  virtual bool HasProjectDir() const = 0;
  virtual bool CanSwitchAnsicht() const = 0;
  virtual bool CanAdjustGpWaehrung() const = 0;

  // What its positions hold
  virtual bool ContainsPositionen() const = 0;
  virtual bool ContainsImportedPositionen() const = 0;
  virtual bool ContainsBedarfsPositionen() const = 0;
  virtual bool ContainsNachtragsPositionen() const = 0;
  virtual bool ContainsVariantenPositionen() const = 0;
  virtual bool ContainsAlternativPositionen() const = 0;
  virtual bool ContainsReserviertePositionen() const = 0;
  virtual bool ContainsUebernommenePositionen() const = 0;
  virtual bool ContainsEstablishedKapaTermine() const = 0;
  virtual bool ContainsLegacyTermine() const = 0;  // its dates came from an old record, not from the host
  virtual bool ContainsVerrechneteKundeRabatte() const = 0;
  virtual bool ContainsServiceBasiertePositionen() const = 0;
  virtual bool ContainsTechnikPositionen(const Y_LStringW& modul) const = 0;

  // Process and statuses
  virtual Y_VkVorgang* GetVorgang() const = 0;  // null outside a process
  virtual Y_AtBelegStatus GetBelegStatus() const = 0;
  virtual Y_AtBelegDruckStatus GetDruckStatus() const = 0;
  virtual Y_AtBelegMeldeStatus GetMeldeStatus() const = 0;
  // From here to GetUebernahmeStatus there is a feature of the same name for each getter, and its
  // usual answer is false. The getters return by value and have no null with which to say that the
  // kind lacks the status, so ask first, for example SupportsLieferStatus before GetLieferStatus.
  virtual Y_AtBAStatus GetBAStatus() const = 0;
  virtual Y_AtLieferStatus GetLieferStatus() const = 0;
  virtual Y_AtVertragStatus GetVertragStatus() const = 0;
  virtual Y_AtBetriebsStatus GetBetriebsStatus() const = 0;
  virtual Y_AtAbrechnungStatus GetAbrechnungsStatus() const = 0;
  virtual Y_AtGutschriftsStatus GetGutschriftsStatus() const = 0;
  virtual Y_AtBelegUebernahmeStatus GetUebernahmeStatus() const = 0;
  virtual const Y_ID& GetKid() const = 0;

  // Region; the company's side or the partner's
  virtual const IRegionalschema* GetGpRegschema() const = 0;
  virtual const IRegionalschema* GetMandantenRegschema() const = 0;
  virtual const Y_Waehrung& GetGpWaehrung() const = 0;
  virtual const Y_Waehrung& GetMandantenWaehrung() const = 0;
  virtual Y_LStringW GetGpIsoSprachCode() const = 0;
  virtual Y_LStringW GetMandantenIsoSprachCode() const = 0;
  virtual int GetAnzSprachCodes() const = 0;
  // The view picks the side as a value, Y_LumoAnsicht::Gp() or Y_LumoAnsicht::Mandant(), so code
  // that serves both can loop over the views; the down payment sets its texts for both languages
  // that way with GetIsoSprachCode.
  virtual const IRegionalschema* GetRegschema(Y_LumoAnsicht ansicht) const = 0;
  virtual const Y_Waehrung& GetWaehrung(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_FormatContext GetFormatContext(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_LStringW GetIsoSprachCode(Y_LumoAnsicht ansicht) const = 0;

  // Other documents; null ids and pointers: none
  virtual X_Id GetReferenzBelegId() const = 0;
  virtual X_Id GetVorgaengerBelegId() const = 0;
  virtual X_Id GetRefHauptAuftragId() const = 0;
  virtual const IBeleg* GetReferenzBeleg() const = 0;
  // The compiler picks between the two by the constness of this document, not by what the result
  // is assigned to: in a non-const method even const IBeleg* auftrag = GetReferenzBeleg() runs
  // this one.
  virtual IBeleg* GetReferenzBeleg() = 0;
  virtual const IBeleg* GetVorgaengerBeleg() const = 0;
  virtual IBeleg* GetVorgaengerBeleg() = 0;
  virtual std::unique_ptr<Y_ShortBelegListEntry> GetShortReferenzBelegRef() const = 0;  // these two load no document
  virtual std::unique_ptr<Y_ShortBelegListEntry> GetShortVorgaengerBelegRef() const = 0;
  virtual const Y_HauptAuftrag* GetRefHauptAuftrag() const = 0;
  virtual Y_HauptAuftrag* GetRefHauptAuftrag() = 0;

  // Master data
  virtual const Y_MwstSettings& GetMwstSettings() const = 0;
  virtual Y_MwstSettings& GetMwstSettings() = 0;
  virtual const IPosTextSchema* GetPosTextSchema() const = 0;
  virtual const IBelegTextSchema* GetBelegTextSchema() const = 0;
  virtual const IErloesKonto* GetDefaultErloesKonto() const = 0;
  virtual const IFIBUKostenStelle* GetDefaultFIBUKostenStelle() const = 0;
  virtual const IVertriebsGebiet* GetVertriebsGebiet() const = 0;
  virtual const IUser* GetBearbeiter() const = 0;
  virtual const IUser* GetLastBearbeiter() const = 0;

  // Numbers and texts
  virtual bool GetBelegNummer(Y_Nummernkreis& nummer) const = 0;
  virtual Y_LStringW GetBelegNummer() const = 0;
  virtual std::unique_ptr<Y_Validator> CreateNkValidator(bool) const = 0;
  // The separator is the caller's choice: the down payment passes the new line text of IRTFStream,
  // so that the lines stay apart in its formatted text.
  virtual Y_LStringW GetBezeichnung(const Y_LStringW& separator) const = 0;  // which stands between its lines
  virtual Y_LStringW GetTransferBelegNote() const = 0;
  virtual Y_LStringW GetExterneBelegNr() const = 0;
  virtual Y_LStringW GetVorgangsNr() const = 0;
  virtual const X_String& GetExtSysKey() const = 0;

  // Sums
  virtual Y_Currency GetBelegSumme(Y_LumoAnsicht ansicht) const = 0;  // to be paid
  virtual Y_Currency GetBelegNettoSumme(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetBelegBruttoSumme(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetBelegPositionsSumme(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetBelegKundenRabattSumme(Y_LumoAnsicht ansicht) const = 0;

  // Pieces
  virtual int GetCountPositionen() const = 0;
  virtual int GetPosStkZahl() const = 0;
  virtual int GetVerworfenePosStkZahl() const = 0;
  virtual int GetReserviertePosStkZahl() const = 0;
  virtual int GetBeschafftePosStkZahl() const = 0;
  virtual int GetInBeschaffungBefindlichePosStkZahl() const = 0;
  // Pieces can come from more than one predecessor; GetVorgaengerBelegIds is a set for that
  // reason. This overload takes the id of one of them, the next takes none and so is not limited
  // to one.
  virtual int GetAusVorgaengerUebernommenePosStkZahl(const Y_ID& vorgaenger) const = 0;
  virtual int GetAusVorgaengerUebernommenePosStkZahl() const = 0;
  virtual int GetUebergebbarePosStkZahl() const = 0;
  virtual int GetLieferbarePosStkZahl() const = 0;
  virtual int GetAbrechenbarePosStkZahl() const = 0;
  virtual int GetGutschreibbarePosStkZahl() const = 0;
  virtual int GetAnBAUebergebbarePosStkZahl() const = 0;
  virtual int GetAnAuftragAusHAUebergebbarePosStkZahl() const = 0;
  virtual int GetAnRechnungAusHAUebergebbarePosStkZahl() const = 0;

  // Dates, partner and addresses
  virtual const X_Date& GetErfassungsDatum() const = 0;
  virtual const X_Date& GetBelegDatum() const = 0;
  virtual const X_Date& GetUebnahmeDatum() const = 0;
  virtual Y_Date GetAenderungsDatum() const = 0;
  // Serves as a mark of change between documents: the down payment notes it in the rows of its
  // order and renews them when it differs. Edits that are not saved yet have to be found by
  // comparing contents.
  virtual Y_DateTime GetAenderungsTimeStamp() const = 0;
  virtual X_Id GetGpId() const = 0;
  virtual X_Id GetVorgangsGpId() const = 0;
  virtual Y_FileName GetProjectDirFolder() const = 0;
  virtual const Y_Anschrift& GetAnschrift() const = 0;
  virtual const Y_Anschrift& GetLieferAnschrift() const = 0;
  virtual const Y_Anschrift& GetRechnungsAnschrift() const = 0;

  // The tables that it owns, made on first use
  virtual Y_PosTab* GetPositionsDaten() const = 0;
  virtual Y_SumTab* GetSummenDaten() const = 0;
  virtual Y_Zahlung* GetZahlungsDaten() const = 0;
  virtual Y_BelegEinstellungen* GetEinstellungsDaten() const = 0;

  // Texts and settings
  virtual const Y_ItKontaktListe& GetItKontakte() const = 0;
  virtual Y_ItKontaktListe& GetItKontakte() = 0;
  virtual bool GetVorText(IRTFStream& text, Y_LumoAnsicht ansicht, Y_Error& error) const = 0;
  virtual bool GetVorText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht, Y_Error& error) const = 0;
  virtual bool GetNachText(IRTFStream& text, Y_LumoAnsicht ansicht, Y_Error& error) const = 0;
  virtual bool GetNachText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht, Y_Error& error) const = 0;
  virtual Y_WindlastSettings GetWindlastAnforderungen() const = 0;
  virtual Y_KonstruktionsAnforderung GetAnforderungsDaten(const Y_AtEinsatzBereich& bereich) const = 0;
  virtual const Y_SingleLanguageRTFText& GetNotiz() const = 0;
  virtual const Y_RabattEinstellungen& GetRabattEinstellungen() const = 0;
  virtual const Y_KalkSchema& GetKalkulationsSchema() const = 0;
  virtual Y_Kid_Set GetVorgaengerBelegIds() const = 0;  // a copy: a loop over it may hand back
  virtual const Y_MultiLanguageRTFText& GetMultiLanguageVortext() const = 0;
  virtual const Y_MultiLanguageRTFText& GetMultiLanguageNachtext() const = 0;
  virtual const Y_EinsatzEmpfehlung& GetEinsatzEmpfehlungsDaten() const = 0;
  virtual Y_EinsatzEmpfehlung& GetEinsatzEmpfehlungsDaten() = 0;
  virtual const Y_Menge& GetWaermeschutzEmpfehlungsDaten() const = 0;
  virtual const Y_ObjektKalkulationSettings& GetObjektKalkulationSettings() const = 0;
  virtual Y_ObjektKalkulationSettings& GetObjektKalkulationSettings() = 0;

  // What others are told about it
  virtual bool GetObjInfo(Y_QuendObjInfo& info, int flags) const = 0;
  virtual bool GetQuendIdentity(Y_QuendIdentity& identity, int flags) const = 0;
  virtual std::unique_ptr<Y_QuendIdentity> CreateQuendIdentity(int flags) const = 0;
  virtual std::unique_ptr<Y_QuendObjInfo> CreateObjInfo(int flags) const = 0;
  virtual bool GetLatestNachtragInfos(int& rang, const Y_NachtragsText*& text) const = 0;
  // A kind without such positions of its own may pass the question on: the down payment asks its
  // order, and when there is no usable one it reports an error, answers false and leaves the set
  // as it was.
  virtual bool GetTechnikPosInfos(Y_String_Set& module) const = 0;
  virtual bool GetQorvPosInfos(Y_QorvPosInfoMap& infos) const = 0;

  // Positions of one kind, and what they refer to
  virtual bool GetLieferbarePositionen(Y_PositionsListe& positionen) const = 0;
  virtual bool GetAbrechenbarePositionen(Y_PositionsListe& positionen) const = 0;
  virtual bool GetBeschaffbarePositionen(Y_PositionsListe& positionen) const = 0;
  virtual bool GetUebernehmbarePositionen(Y_PositionsListe& positionen) const = 0;
  virtual bool GetGutschreibbarePositionen(Y_PositionsListe& positionen) const = 0;
  virtual bool GetAnBaUebergebbarePositionen(Y_PositionsListe& positionen) const = 0;
  virtual bool GetAnVertragUebergebbarePositionen(Y_PositionsListe& positionen) const = 0;
  virtual bool GetAusVorgBelegUebernommePositionen(Y_PositionsListe& positionen) const = 0;
  virtual bool GetUebNachfolgerBelegeIds(Y_Kid_Set& belege) const = 0;
  virtual bool GetContainedDatengeber(Y_Kid_Set& datengeber) const = 0;
  virtual bool GetContainedTechnikFormKeys(Y_TechnikFormKeyList& keys) const = 0;
  virtual bool GetVerrechenbareKundenRabatte(Y_SumTabEntryListe& zeilen) const = 0;
  virtual bool GetPositionsImportValidationContext(Y_PositionsImportValidationContext& context) const = 0;

  // From other modules, read again on demand
  virtual const Y_QuendObjInfo& GetGpInfo(bool reload) const = 0;
  virtual Y_LStringW GetGpUmstId(bool reload) const = 0;
  virtual Y_LStringW GetGpNummer(bool reload) const = 0;
  virtual Y_LStringW GetGpNummerIntern(bool reload) const = 0;
  virtual const Y_QuendObjInfo& GetVorgangsGpInfo(bool reload) const = 0;
  virtual Y_LStringW GetVorgangsGpUmstId() const = 0;
  virtual Y_LStringW GetVorgangsGpNummer() const = 0;
  virtual Y_LStringW GetVorgangsGpNummerIntern() const = 0;
  virtual const Y_BelegPlanung& GetPlanungsDaten(bool reload) const = 0;
  virtual Y_BelegPlanung& GetPlanungsDaten(bool reload) = 0;
  virtual const Y_FreieBoFelder& GetFreieFeldDaten(bool reload) const = 0;
  virtual Y_FreieBoFelder& GetFreieFeldDaten(bool reload) = 0;
  virtual Y_BelegTermin GetLieferTermin() const = 0;
  virtual Y_BelegTermin GetMontageTermin() const = 0;
  virtual Y_BelegTermin GetVerkaufsPreisTermin() const = 0;
  // The activity is the same number that SupportsActivityStatus and IsActivityOutdated take. Ask
  // the first whether the kind has such a status, and read the output just when the result here is
  // true.
  virtual bool GetActivityStatus(int activity, Y_ActivityStatus& status) const = 0;
  virtual bool GetBelegStateReport(Y_Report& report) const = 0;

  // Setters: no more than the value; what follows from it is the work of the Change operations below
  virtual bool SetGpAssignment(const Y_ID& gp) = 0;
  virtual void SetReferenzBelegId(const X_Id& kid) = 0;
  virtual void SetVorgaengerBelegId(const X_Id& kid) = 0;
  virtual void SetBelegNummer(const Y_LStringW& nummer) = 0;
  virtual void SetBelegNummer(const Y_Nummernkreis& nummer) = 0;
  virtual void SetBearbeiter(const IUser& user) = 0;
  virtual void SetBelegDatum(const X_Date& datum) = 0;
  virtual void SetErfassungsDatum(const X_Date& datum) = 0;
  virtual void SetBezeichnung(const Y_LStringW& text, const Y_LStringW& separator) = 0;
  virtual void SetExtSysKey(const X_String& key) = 0;
  virtual void SetAnschrift(const Y_Anschrift& anschrift) = 0;
  virtual void SetLieferAnschrift(const Y_Anschrift& anschrift) = 0;
  virtual void SetRechnungsAnschrift(const Y_Anschrift& anschrift) = 0;
  virtual bool SetPlanungsDaten(const Y_BelegPlanung& planung) = 0;
  virtual bool SetFreieFeldDaten(const Y_FreieBoFelder& felder) = 0;
  virtual bool SetEinsatzEmpfehlungsDaten(const Y_EinsatzEmpfehlung& empfehlung) = 0;
  virtual bool SetWaermeschutzEmpfehlungsDaten(const Y_Menge& empfehlung) = 0;
  virtual bool SetItKontakte(const Y_ItKontaktListe& kontakte) = 0;
  virtual bool SetVortext(Y_LumoAnsicht ansicht, const Y_ArchiveRef& text, Y_Error& error) = 0;
  virtual bool SetNachtext(Y_LumoAnsicht ansicht, const Y_ArchiveRef& text, Y_Error& error) = 0;
  virtual bool SetNotiz(const Y_SingleLanguageRTFText& notiz) = 0;
  virtual bool SetMultiLanguageVortext(const Y_MultiLanguageRTFText& text) = 0;
  virtual bool SetMultiLanguageNachtext(const Y_MultiLanguageRTFText& text) = 0;
  // Takes the table over for good: the caller's pointer is empty after the move, also when false
  // comes back. Pointers fetched earlier with GetSummenDaten belong to the replaced table and must
  // not be relied on.
  virtual bool SetSummen(std::unique_ptr<Y_SumTab> summen) = 0;  // these replace the document's own and refresh it
  virtual bool SetPositionen(std::unique_ptr<Y_PosTab> positionen, const Y_ObjektKalkulationSettings& settings) = 0;
  virtual bool SetPositionen(std::unique_ptr<Y_PosTab> positionen) = 0;
  virtual bool SetZahlungsDaten(std::unique_ptr<Y_Zahlung> zahlung) = 0;
  virtual bool SetEinstellungen(std::unique_ptr<Y_BelegEinstellungen> einstellungen) = 0;
  virtual void SetPosTextSchema(const Y_ID& kid) = 0;
  virtual void SetBelegTextSchema(const Y_ID& kid) = 0;
  virtual void SetVertriebsGebiet(const X_Id& kid) = 0;
  virtual void SetDefaultErloesKonto(const Y_ID& kid) = 0;
  virtual void SetDefaultFIBUKostenStelle(const Y_ID& kid) = 0;
  virtual void SetOwner(Y_VkVorgang* vorgang) = 0;

  // Changes of state
  virtual bool SetStateAfterAbSchluss() = 0;
  virtual bool SetStateAfterStornierung() = 0;
  virtual bool SetStateAfterReaktivierung() = 0;
  virtual bool SetStateAfterKapaReservierung() = 0;
  virtual bool SetStateAfterResetKapaReservierung() = 0;
  virtual bool SetStateAfterUpdateKapaReservierung() = 0;
  virtual bool SetStateAfterReset() = 0;  // of a copy: its pieces are as new
  virtual bool SetStateAfterResetExceptHerkunft() = 0;
  virtual void ResetGpChanged() = 0;
  virtual bool ResetPlanungsDaten() = 0;
  virtual bool ResetNachtragsPositionen(int rang) = 0;

  // For the process that holds it
  virtual bool DoAfterInsert() = 0;  // a new document gets its defaults here
  virtual bool DoAfterDelete() = 0;
  virtual bool AddTransferBelegNote(const IBeleg* beleg) = 0;
  virtual bool AddTransferBelegNoteToBezeichnung(const IBeleg* beleg) = 0;

  // What follows from the positions, in this order. Print, exports and saving take the totals as they are: all of it is
  // due after the last change. The last one also renews the summed quantities and the subtotals among the positions.
  virtual bool AktualisiereSummenDaten() = 0;
  virtual bool AktualisiereZahlungsDaten() = 0;
  virtual bool AktualisiereStatusDaten() = 0;
  // Stops at the first failure, so the payment is not worked out from sums that could not be
  // renewed. Statuses are left out: after a change that touches pieces, call AktualisiereAlles.
  bool AktualisiereSummenUndZahlung() { return AktualisiereSummenDaten() && AktualisiereZahlungsDaten(); }
  // Not virtual, so a kind can adapt the single steps above but not replace the sequence as a
  // whole.
  bool AktualisiereAlles();

  // Changes of the whole document with all that follows from them; the worker may be null
  virtual bool ChangeBelegDatumTo(const Y_Date& datum) = 0;
  virtual bool ChangeErfassungsDatumTo(const Y_Date& datum) = 0;
  virtual bool ChangeGpAssignmentTo(const Y_LStringW& zuordnung, const Y_String_Array& komponenten,
                                    IWorkerThread* thread) = 0;
  virtual bool ChangeBelegRundungTo(const Y_RundungsSettings& settings, IWorkerThread* thread) = 0;
  virtual bool ChangeBelegAuswertungTo(const Y_AuswertungsWechselSettings& settings, IWorkerThread* thread) = 0;
  virtual bool ChangeMwstKeyTo(const Y_ID& mwstKey, IWorkerThread* thread) = 0;
  virtual bool ChangeMwstBerechnungTo(const Y_AtMWSTBerechnungsArt& art, IWorkerThread* thread) = 0;
  virtual bool ChangeMwstSettingsTo(const Y_MwstSettings& settings, IWorkerThread* thread) = 0;
  virtual bool ChangeInternenRabattTo(const Y_Prozent& prozent, IWorkerThread* thread) = 0;  // it replaces typed prices
  virtual bool ChangePositionsSummeTo(const Y_Currency& ziel, Y_LumoAnsicht ansicht, IWorkerThread* thread) = 0;
  virtual bool ChangeRabattSchemaTo(const Y_Rabattschema& schema, const Y_LumoRabattierungsSettings& settings,
                                    IWorkerThread* thread) = 0;
  virtual bool ChangePosTextSchemaTo(const IPosTextSchema* schema, IWorkerThread* thread) = 0;
  virtual bool ChangeBelegTextSchemaTo(const IBelegTextSchema* schema, IWorkerThread* thread) = 0;
  virtual bool ChangeKalkulationsSchemaTo(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt,
                                          IWorkerThread* thread) = 0;
  virtual bool ChangeKalkulationsSchemaTo(const Y_KalkSchema& schema, IWorkerThread* thread) = 0;
  virtual bool ChangeKdRabBerechnungsArtTo(const Y_AtKdRabBerechnungsArt& art, IWorkerThread* thread) = 0;
  virtual bool AktualisiereGpDaten(const Y_String_Array& komponenten, IWorkerThread* thread) = 0;
  virtual bool AktualisiereGpPreise(double umrechnungsFaktor, IWorkerThread* thread) = 0;
  virtual bool AktualisiereAuswertung(IWorkerThread* thread) = 0;
  virtual bool AktualisiereBelegEinstellungen(IWorkerThread* thread) = 0;
  virtual bool AktualisiereAbschlagZahlungsEingaenge(bool mitDruckTexten, IWorkerThread* thread) = 0;
  virtual bool PruefeBeleg(Y_ErrorLog& log, IWorkerThread* thread) = 0;
  virtual bool VerrechneKundenRabatt(const Y_VerrechnungsSettings& settings, IWorkerThread* thread) = 0;

  // Parts of the document read from an item
  virtual bool ImportiereAnschriftAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) = 0;
  virtual bool ImportiereVortextAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) = 0;
  virtual bool ImportiereNachtextAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) = 0;
  virtual bool ImportiereNotizAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) = 0;
  virtual bool ImportiereEinsatzEmpfehlungAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) = 0;
  virtual bool ImportiereZuAbschlagAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) = 0;
  virtual bool ImportiereZahlungsBedAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) = 0;
  virtual bool ImportiereEinstellungenAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) = 0;
  virtual bool ImportierePositionenAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) = 0;

  // Parts of the document taken over from the preceding one; positions bring none of them. The currency goes before
  // these.
  virtual bool UebernehmeAusVorgBeleg(Y_BelegKopfTeil teil, IBeleg* vorgaenger) = 0;
#define Y_TEIL(Operation, Name) \
  bool Operation(IBeleg* vorgaenger) { return UebernehmeAusVorgBeleg(Y_BelegKopfTeil::Name, vorgaenger); }
  // The order of these lines is no order of calls: Waehrung stands in the middle, yet has to be
  // taken over before the other parts.
  Y_TEIL(UebernehmeGpAssignmentAusVorgBeleg, GpAssignment)
  Y_TEIL(UebernehmeVertriebsgebietAusVorgBeleg, Vertriebsgebiet)
  Y_TEIL(UebernehmeAnschriftAusVorgBeleg, Anschrift)
  Y_TEIL(UebernehmeLieferAnschriftAusVorgBeleg, LieferAnschrift)
  Y_TEIL(UebernehmeRechnungsAnschriftAusVorgBeleg, RechnungsAnschrift)
  Y_TEIL(UebernehmeVortextAusVorgBeleg, Vortext)
  Y_TEIL(UebernehmeNachtextAusVorgBeleg, Nachtext)
  Y_TEIL(UebernehmeNotizAusVorgBeleg, Notiz)
  Y_TEIL(UebernehmeTermineAusVorgBeleg, Termine)
  Y_TEIL(UebernehmeBezeichnungAusVorgBeleg, Bezeichnung)
  Y_TEIL(UebernehmeWaehrungAusVorgBeleg, Waehrung)
  Y_TEIL(UebernehmeKonditionAusVorgBeleg, Kondition)
  Y_TEIL(UebernehmeEinsatzEmpfehlungAusVorgBeleg, EinsatzEmpfehlung)
  Y_TEIL(UebernehmeEinstellungenAusVorgBeleg, Einstellungen)
  Y_TEIL(UebernehmeMwstSystemAusVorgBeleg, MwstSystem)
  Y_TEIL(UebernehmePostextSchemaAusVorgBeleg, PostextSchema)
  Y_TEIL(UebernehmeBelegTextSchemaAusVorgBeleg, BelegTextSchema)
  Y_TEIL(UebernehmeZuAbschlagAusVorgBeleg, ZuAbschlag)
  Y_TEIL(UebernehmeZahlungsBedAusVorgBeleg, ZahlungsBed)
#undef Y_TEIL

  // Around what another document does with the positions of this one: the last End renews what follows from them
  virtual bool BeginPositionsUebernahme() = 0;
  virtual bool EndPositionsUebernahme() = 0;
  virtual bool BeginPositionsReUebernahme() = 0;
  virtual bool EndPositionsReUebernahme() = 0;

  // Positions taken over from other documents, and handed back. Further documents that change are added to the list.
  enum AT_Auswahl { MitAlternativen = 1, MitBedarf = 2, NurDatengeber = 4 };  // the bits of an "auswahl"
  using Y_PosUebDatenListe = Y_PtrArray<Y_PosUebData, Y_ListSingleTyp>;       // the same as Y_PosUebDataListe
  virtual bool KopiereAllePositionenAusVorgBeleg(IBeleg* vorgaenger, const Y_MultiState& auswahl) = 0;
  // The list is added to and not started afresh, so one list can pass through several calls and in
  // the end name the further documents that changed along with this one.
  virtual bool UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                                    const Y_MultiState& auswahl) = 0;
  virtual bool ReUebergebeAllePositionenAnVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert) = 0;
  virtual bool ReUebergebeEinzelPositionAnVorgBeleg(IBeleg* vorgaenger, const Y_ID& position,
                                                    Y_BelegListe& geaendert) = 0;
  virtual bool UebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                            const Y_PosUebDatenListe& auftraege) = 0;
  virtual bool ReUebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                              const Y_PosUebDatenListe& auftraege) = 0;
  // Two neighbouring flags of the same type, alternatives first. Swapped arguments still compile,
  // so check the order at the call.
  virtual bool TrenneAllePositionenVomVorgaenger(IBeleg* vorgaenger, Y_BelegListe& geaendert, bool alternativen,
                                                 bool bedarf) = 0;
  virtual bool TrennePositionenVomNachfolger(IBeleg* nachfolger, Y_BelegListe& geaendert,
                                             const Y_PosUebDatenListe& auftraege) = 0;
  virtual bool UpdatePositionen(const Y_PositionsListe& positionen) = 0;
  virtual bool KopierePositionen(const Y_PositionsListe& positionen, const Y_LumoCopySettings& settings) = 0;

  // Snapshot of the whole document. Each holds the one before, and is saved with the document: ClearBackup drops all.
  virtual bool Backup() = 0;
  virtual bool Restore() = 0;
  // Since a snapshot is saved along, one that is left after an accepted change travels with the
  // document into storage. Clear it then; after that there is no earlier state to restore.
  virtual void ClearBackup() = 0;

  virtual std::unique_ptr<IBeleg> Clone() const = 0;                         // a new, empty document of the same kind
  // With the same id as the original, a lookup by id cannot tell the two apart, even though the
  // copy is an object of its own that belongs to the caller.
  virtual std::unique_ptr<IBeleg> CreateCopy(Y_VkVorgang* owner) const = 0;  // keeps the id
  // The other document has to be of the same kind, because a kind copies fields that another does
  // not have; the down payment reads it as a down payment.
  virtual bool CopyFrom(const IBeleg* other) = 0;
};
