#pragma once
// The classes of the business logic that others name before they need them whole. Y_PosTab stands in YPosTab.h; where
// it is another file, that is named.
class IAbrTabEntry;
// A visitor interface may share the header of the type it visits or have its own.
// IAbzTabEntryVisitor comes with IAbzTabEntry.h, so that one include completes both, while
// IPosTabEntryVisitor further down carries no note and so stands in IPosTabEntryVisitor.h. Check
// the note before adding an include.
class IAbzTabEntry;
class IAbzTabEntryVisitor;  // lumo/deductions/IAbzTabEntry.h
class IAuswerteBasis;
class IBeleg;
class IBelegERechnungDatenErsteller;
class IBelegEinstellungsVisitor;  // lumo/managers/YBelegEinstellung.h
class IBelegVisitor;
// This and ILvTabEntryVisitor below are two separate types in one header, not one type with and
// without const. From these declarations the compiler knows no relation between them, so a pointer
// to one can't be passed where the other is expected unless the full definitions are included and
// permit it.
class IConstLvTabEntryVisitor;  // lumo/boq/ILvTabEntry.h
class IFolgeZubehoerEntry;
class ILvTabEntry;
class ILvTabEntryVisitor;  // lumo/boq/ILvTabEntry.h
class IMass;
class IMassVisitor;
class IPosExtensionEntry;
class IPosNummerAgent;
class IPosTabEntry;
// Shares IPosTabEntry.h with the interface it is named after, so including that header completes
// both, whereas the visitor on the next line needs an include of its own.
class IPosTabEntryAccess;  // lumo/postab/IPosTabEntry.h
class IPosTabEntryVisitor;
class IPositionEntry;
class IPreisBasis;
class ISumTabEntry;
class ISumTabEntryVisitor;
// Comes with IBelegVisitor.h, although its name would suggest a header of its own. Code that
// implements this visitor needs that include, because deriving from a class requires its full
// definition; a method that merely takes a reference to it can be declared with this line alone.
class ITransferBelegVisitor;  // lumo/documents/IBelegVisitor.h
class IVorgangVisitor;
// An interface that lives in a header with the Y prefix. YZahlungsReferenzErmittler.h holds this
// interface, Y_ZahlungsReferenzErmittler and the four classes whose names put a further word
// before ZahlungsReferenzErmittler, so one include brings in the whole group.
class IZahlungsReferenzErmittler;  // lumo/status/YZahlungsReferenzErmittler.h
class IZubehoerEntry;
// How a name leads to its header: drop the underscore and add .h, so Y_AbrTab gives YAbrTab.h. The
// next line is the exception that needs a note, since the rule would give YAbrTabBackup.h for
// Y_AbrTabBackup, while the class is in YAbrTab.h. When a class moves to another header, its note
// here has to move with it, because the compiler doesn't check comments.
class Y_AbrTab;
// The backups of the three tables sit with their tables: this one in YAbrTab.h, Y_LvTabBackup in
// YLvTab.h and Y_PosTabBackup in YPosTab.h. Y_BelegBackup has no note and therefore follows the
// plain rule with YBelegBackup.h.
class Y_AbrTabBackup;  // lumo/deductions/YAbrTab.h
class Y_AbrTabEntry;
class Y_AbrTabEntryFactory;
class Y_AbrTabEntryListe;
// One of six managers kept in YBelegStatusManager.h beside Y_BelegStatusManager; the others are
// those for BA, Betriebs, Gutschrifts, Liefer and Uebernahme. Y_LvPositionsStatusManager and
// Y_PositionsStatusManager end alike but have headers of their own.
class Y_AbrechnungsStatusManager;  // lumo/status/YBelegStatusManager.h
class Y_AbschlagZahlungsEntry;
class Y_AbschlagZahlungsManager;
// Mind the s: this is Y_AbschlagsZahlung, but the two classes above begin with Y_AbschlagZahlungs.
// A misspelt forward declaration is no error. It introduces a further class that is never defined,
// and the mistake shows up only later, as an incomplete type, a failed conversion or an unresolved
// symbol at link time.
class Y_AbschlagsZahlung;
class Y_AbschlagsZahlungsEntryTextManager;  // lumo/totalstable/YSumTabEntryTextManager.h
class Y_AbzPosEntry;
class Y_AbzTab;
class Y_AbzTabDruckDatenErsteller;
class Y_AbzTabERechnungDeuDatenErsteller;
class Y_AbzTabERechnungItaDatenErsteller;
class Y_AbzTabEntry;
class Y_AbzTabEntryFactory;
class Y_AbzTabEntryListe;
class Y_AbzTabHeaderDatenErsteller;
class Y_AbzTabMwstAktualisierer;
class Y_AbzTabReferenceChecker;
class Y_AbzTabReferenzAktualisierer;
class Y_AbzTabSummenAktualisierer;
class Y_AbzTabSummenErsteller;
class Y_AbzZuZahlendeSummeEntry;
class Y_AftOffeneSummeEntry;
class Y_AftRestSummeEntry;
class Y_AftSummeEntry;
class Y_AftTeilSummenEntry;
class Y_AktiveSummenErsteller;
class Y_AnbauEntry;
class Y_AnbauEntryManager;
class Y_AnbauEntryPreisManager;
class Y_AnbauEntryTextManager;
class Y_Angebot;
class Y_ArbeitsPlatzZeitenListe;  // lumo/production/YPosTabZeitenErmittler.h
class Y_ArtikelEntry;
class Y_ArtikelEntryManager;
class Y_ArtikelEntryPreisManager;
class Y_ArtikelEntryTextManager;
class Y_ArtikelGewicht;
// Grouped by kind of price basis, not by article: this class and Y_KonstruktionsKalkPreisBasis are
// in YKalkPreisBasis.h, and their two Teil counterparts are in YTeilKalkPreisBasis.h.
// Y_KalkPreisBasis and Y_TeilKalkPreisBasis follow the plain naming rule and so lead to the same
// two headers.
class Y_ArtikelKalkPreisBasis;  // lumo/pricebases/YKalkPreisBasis.h
class Y_ArtikelMenge;
class Y_ArtikelPreis;
class Y_ArtikelTeilKalkPreisBasis;  // lumo/pricebases/YTeilKalkPreisBasis.h
class Y_ArtikelZeit;
// The names from here to Y_AtZuAbschlagsSummenBezug are announced as classes, not as enums. Should
// one of them become an enum, this line must change too, because a class and an enum of the same
// name in one scope are a compile error.
class Y_AtLumoSymbol;
class Y_AtLvTabEntryArt;
class Y_AtPosTabEntryArt;
class Y_AtPosTabEntryError;
class Y_AtPreisReportAufbau;
class Y_AtRabattBasis;
class Y_AtStammdatenRefCheckMsg;
class Y_AtSumTabEntryError;
class Y_AtWiederholungsZeitraum;
class Y_AtZuAbschlagsSummenBezug;
// Shares a header with the XmlTags class on the next line. The matching pair for GAEB X84,
// Y_GaebX84DatenExportEnumValues and Y_GaebX84DatenExportXmlTags, is placed differently: both are
// in YGaebX84ExportManager.h together with the manager.
class Y_AufmassDataExportEnumValues;  // lumo/measurement/YAufmassDataExportXmlTags.h
class Y_AufmassDataExportXmlTags;
class Y_AufmassDatenBasis;
class Y_AufmassDatenEinleser;
class Y_AufmassDatenErstellerBasis;
class Y_AufmassExportManager;
class Y_AufmassImportManager;
class Y_AufmassImportManagerBasis;
class Y_AufmassListenMass;
// YMassArten.h holds twelve classes, formed from three families, Y_AufmassListenMass, Y_EinzelMass
// and Y_FormelMass, times four endings, Anzahl, Breite, Hoehe and Tiefe. The names without an
// ending have no note and so belong to headers of their own. A fifth ending would mean three more
// declarations, one in each family's block.
class Y_AufmassListenMassAnzahl;  // lumo/measures/YMassArten.h
class Y_AufmassListenMassBreite;  // lumo/measures/YMassArten.h
class Y_AufmassListenMassHoehe;   // lumo/measures/YMassArten.h
class Y_AufmassListenMassTiefe;   // lumo/measures/YMassArten.h
class Y_AufmassPositionsImportManager;
class Y_Auftrag;
class Y_AusgehendeAnfrage;
class Y_AusgehendeBestellung;
class Y_AusgehenderAustauschBeleg;
class Y_AuswertDatenErstellerBasis;
class Y_AuswertungsVisitorBasis;
// One of seven settings classes gathered in YLumoSettings.h. The other six are
// Y_ErpDatenExportSettings, Y_PosTabReportSettings and the Y_Lumo classes for Copy, Numerate,
// Rabattierungs and Sort. Not each name with Settings belongs there: Y_PreisReportSettings, for
// one, has its own header, and Y_PosUpdateSettings stands in YPositionsAktualisierer.h.
class Y_AuswertungsWechselSettings;  // lumo/checkers/YLumoSettings.h
class Y_BAStatusManager;             // lumo/status/YBelegStatusManager.h
// The four classes from here on belong to YPositionsBauNummer.h in lumo/postab, whereas
// Y_BauNummernListe after them comes from YBaunummer.h in lumo/process. Y_Baunummer is written
// with a small n, unlike its neighbours, and both the class name and the include path depend on
// that on a case-sensitive file system.
class Y_BauNummerBereichEintrag;     // lumo/postab/YPositionsBauNummer.h
class Y_BauNummerEintrag;            // lumo/postab/YPositionsBauNummer.h
class Y_BauNummerEintragsListe;      // lumo/postab/YPositionsBauNummer.h
class Y_BauNummerEinzelEintrag;      // lumo/postab/YPositionsBauNummer.h
class Y_BauNummernListe;             // lumo/process/YBaunummer.h
class Y_Baunummer;
class Y_Beleg;
class Y_BelegAufmassDatenErsteller;
// Start of the first of three parallel sets. YBelegStatusInfoErmittler.h has eight classes, for
// AuftragsUebergabe, Bestell, GutschriftsUebergabe, Herkunfts, Liefer, Produktions,
// RechnungsUebergabe and Zahlungs. The same eight words recur in the Y_Pos classes of
// YPosStatusInfoErmittler.h and in the Y_Positions classes of YPositionsStatusInfo.h, so when one
// of them is renamed or added, look at all three sets.
class Y_BelegAuftragsUebergabeStatusInfoErmittler;  // lumo/status/YBelegStatusInfoErmittler.h
class Y_BelegAuswertDatenErsteller;
class Y_BelegAuswertungsAktualisierer;
class Y_BelegAuswertungsWechsler;
class Y_BelegBackup;
class Y_BelegBereitstellungsDatenErsteller;
class Y_BelegBereitstellungsPruefer;
class Y_BelegBestellDruckDatenErsteller;
class Y_BelegBestellStatusInfoErmittler;  // lumo/status/YBelegStatusInfoErmittler.h
class Y_BelegCopySettingsChecker;
class Y_BelegCrmDatenErsteller;
class Y_BelegDruckDatenErsteller;
class Y_BelegERechnungDeuDatenErsteller;
class Y_BelegERechnungItaDatenErsteller;
class Y_BelegEinstellung;
class Y_BelegEinstellungAnbautenEntry;
class Y_BelegEinstellungAnbautenListe;  // lumo/managers/YBelegEinstellungAnbautenEntry.h
class Y_BelegEinstellungen;
class Y_BelegEinstellungsListe;  // lumo/managers/YBelegEinstellung.h
class Y_BelegEinstellungsTransferDatenPruefer;
class Y_BelegFactory;
class Y_BelegFibuDatenErsteller;
class Y_BelegGaebX84DatenErsteller;
class Y_BelegGaebX84PreviewReporter;
class Y_BelegGewichtReporter;
class Y_BelegGpPreisAktualisierer;
class Y_BelegGutmannDatenEinleser;
class Y_BelegGutmannDatenPruefer;
class Y_BelegGutschriftsUebergabeStatusInfoErmittler;  // lumo/status/YBelegStatusInfoErmittler.h
class Y_BelegHerkunftsStatusInfoErmittler;             // lumo/status/YBelegStatusInfoErmittler.h
// Shares its header with Y_PositionsImportValidationContext, so a source that works with both
// contexts needs one include for them.
class Y_BelegImportValidationContext;                  // lumo/transfer/YImportValidationContext.h
class Y_BelegKalkulierer;
class Y_BelegKdRabBerechnungWechsler;
class Y_BelegLeistungserklaerungsDatenErsteller;
class Y_BelegLieferStatusInfoErmittler;  // lumo/status/YBelegStatusInfoErmittler.h
class Y_BelegListe;
class Y_BelegListenDruckDatenErsteller;
class Y_BelegLvDatenEinleser;
class Y_BelegManager;
class Y_BelegMaterialOptimierer;
class Y_BelegMaterialReporter;
class Y_BelegMengenAktualisierer;
class Y_BelegMontagePreisReporter;
class Y_BelegMwstAktualisierer;
class Y_BelegMwstWechsler;
// The Nach and Vor variants are both in YBelegTextManager.h next to Y_BelegTextManager. With only
// these declarations a pointer to a variant doesn't convert to a pointer to Y_BelegTextManager,
// even if one derives from the other, because the base classes become known only with the full
// definition.
class Y_BelegNachTextManager;  // lumo/managers/YBelegTextManager.h
class Y_BelegNachtragSettingsChecker;
class Y_BelegOrgadataDatenEinleser;
class Y_BelegOrgadataDatenPruefer;
class Y_BelegPlanung;
class Y_BelegPositionsTextAktualisierer;
class Y_BelegPreisReporter;
class Y_BelegPreisVergleichReporter;
class Y_BelegPreisVerrechner;
class Y_BelegProduktionsStatusInfoErmittler;  // lumo/status/YBelegStatusInfoErmittler.h
class Y_BelegPruefer;
class Y_BelegRabatteAktualisierer;
class Y_BelegRechnungsUebergabeStatusInfoErmittler;  // lumo/status/YBelegStatusInfoErmittler.h
class Y_BelegRunder;
class Y_BelegStammdatenRefChecker;
class Y_BelegStatistikObjectErsteller;
class Y_BelegStatusManager;
class Y_BelegStatusReporter;
class Y_BelegSummenErsteller;
class Y_BelegSummenErstellerBasis;
class Y_BelegSummenReporter;
class Y_BelegTechnikDatenAufteiler;
class Y_BelegTechnikDatenBearbeiter;
class Y_BelegTerminManager;
class Y_BelegTextManager;
class Y_BelegTransferDatenEinleser;
class Y_BelegTransferDatenErsteller;
class Y_BelegTransferDatenPruefer;
class Y_BelegUebData;
class Y_BelegUmsatzDatenErsteller;
class Y_BelegUrBelegDatenErsteller;
class Y_BelegUwWertErmittler;
class Y_BelegVekaIpsDatenErsteller;
class Y_BelegVertreterSummenReporter;
class Y_BelegVertreterUmsatzDatenErsteller;
class Y_BelegVglKalkSettingsChecker;
class Y_BelegVorTextManager;  // lumo/managers/YBelegTextManager.h
class Y_BelegWebShopDatenEinleser;
class Y_BelegWebShopDatenPruefer;
class Y_BelegWithoutSichEinbSettingsChecker;
class Y_BelegZahlBedManager;
class Y_BelegZahlungsStatusInfoErmittler;  // lumo/status/YBelegStatusInfoErmittler.h
class Y_BelegZeitenReporter;
class Y_BelvoZahlungsReferenzErmittler;  // lumo/status/YZahlungsReferenzErmittler.h
class Y_BerModusErmittler;
class Y_BereitstellungsDatenErstellerBasis;
class Y_BestellDruckDatenErstellerBasis;
class Y_BestellungsPosTabEntrySettingsChecker;
class Y_BetriebsAuftrag;
class Y_BetriebsStatusManager;  // lumo/status/YBelegStatusManager.h
class Y_BruttoSummenController;
class Y_BruttoSummenEntry;
class Y_BruttoZielwertController;
class Y_BuchungsErsteller;
class Y_BuergschaftsRechnung;
class Y_CategoryEntry;
// Four iterator classes share YVorgangRef1ToNBelege.h: the two Const ones here and their
// counterparts without Const near the end of the list. As with standard containers, a const
// iterator is a type of its own, so writing const before the other iterator's name does not give
// this one.
class Y_ConstVorgangRef1ToNBelegeIterator;  // lumo/process/YVorgangRef1ToNBelege.h
class Y_ConstVorgangRef1ToNStatusIterator;  // lumo/process/YVorgangRef1ToNBelege.h
class Y_CrmDatenErstellerBasis;
class Y_CsvDatenEinleserBasis;
class Y_CsvDatenErstellerBasis;
// The header can't be derived from this name at all: the class comes with
// YPosTabEntryDarstellungsManager.h. The same goes for Y_EpSplitEntry, found in
// YLvTabEpSplitInfo.h, and Y_GewinnSatzBerechner, found in YMwstBerechner.h.
class Y_DarstellungsParam;  // lumo/postab/YPosTabEntryDarstellungsManager.h
class Y_DelZubehoerFinder;
class Y_DienstleistungsAnteilSummenErsteller;
class Y_DruckDatenErstellerBasis;
class Y_DruckDatenHelper;
class Y_DruckPreisMarkenErmittler;
class Y_ERechDeuDict;
class Y_ERechnungDatenErstellerBasis;
class Y_ERechnungDeuDatenErstellerBasis;
class Y_ERechnungErstellerFactory;
class Y_ERechnungItaDatenErstellerBasis;
class Y_EdiGarrowZahlungsReferenzErmittler;  // lumo/status/YZahlungsReferenzErmittler.h
class Y_EingehendeAnfrage;
class Y_EingehendeBestellung;
class Y_EingehenderAustauschBeleg;
class Y_EinkaufsPreisBasis;
class Y_EinsatzEmpfehlung;
class Y_EinzelMass;
class Y_EinzelMassAnzahl;  // lumo/measures/YMassArten.h
class Y_EinzelMassBreite;  // lumo/measures/YMassArten.h
class Y_EinzelMassHoehe;   // lumo/measures/YMassArten.h
class Y_EinzelMassTiefe;   // lumo/measures/YMassArten.h
class Y_EpSplitEntry;      // lumo/boq/YLvTabEpSplitInfo.h
class Y_ErfassungsManager;
class Y_ErpBelegDatenErsteller;
class Y_ErpBelegUebersichtNorlatDatenErsteller;
class Y_ErpDatenExportManager;
class Y_ErpDatenExportSettings;  // lumo/checkers/YLumoSettings.h
class Y_ErpKalkulationsDatenErsteller;
class Y_ErpLumoDatenErsteller;
class Y_ErpVorgangDatenErsteller;
class Y_ErpVorgangsAbrechnungSWDatenErsteller;
class Y_FibuSummenErsteller;
// Entry classes of the totals lists come with their list: this one in YFibuSummenListe.h, and
// likewise the ListEntry classes for Mwst, Netto, Rabatt, Umsatz and Vertreter.
// Y_SummenBasisListEntry is the exception, with a header of its own. Don't confuse them with the
// names lacking List, since Y_MwstSummenEntry and Y_MwstSummenListEntry are different classes.
class Y_FibuSummenListEntry;  // lumo/totals/YFibuSummenListe.h
class Y_FibuSummenListe;
class Y_FolgeZubehoerEntry;
class Y_FolgeZubehoerEntryTextManager;
// Weight, quantity and time classes for FolgeZubehoer, PosExtension, Positions and SubPosition are
// grouped by what they measure, in YPosTabEntryGewicht.h, YPosTabEntryMenge.h and
// YPosTabEntryZeit.h. The price classes break this pattern: Y_FolgeZubehoerPreis,
// Y_PosExtensionPreis and Y_PositionsPreis have no note and so have headers of their own.
class Y_FolgeZubehoerGewicht;  // lumo/production/YPosTabEntryGewicht.h
class Y_FolgeZubehoerListe;
class Y_FolgeZubehoerMenge;  // lumo/measures/YPosTabEntryMenge.h
class Y_FolgeZubehoerPreis;
class Y_FolgeZubehoerZeit;  // lumo/production/YPosTabEntryZeit.h
class Y_FormelMass;
class Y_FormelMassAnzahl;  // lumo/measures/YMassArten.h
class Y_FormelMassBreite;  // lumo/measures/YMassArten.h
class Y_FormelMassHoehe;   // lumo/measures/YMassArten.h
class Y_FormelMassTiefe;   // lumo/measures/YMassArten.h
class Y_FreeArtikelEntry;
class Y_FreePositionEntry;
class Y_FreeZubehoerEntry;
class Y_FremdAuswertung;
// YGaebInfos.h gathers ten small GAEB types, so including it for one completes all ten. Two names
// in the middle of this block don't belong to it: Y_GaebLvTree and Y_GaebLvTreeItem are both in
// YGaebLvTree.h.
class Y_GaebCtlgAssign;     // lumo/gaeb/YGaebInfos.h
class Y_GaebCtlgInfo;       // lumo/gaeb/YGaebInfos.h
class Y_GaebLvBereichInfo;  // lumo/gaeb/YGaebInfos.h
class Y_GaebLvInfo;         // lumo/gaeb/YGaebInfos.h
class Y_GaebLvTree;
class Y_GaebLvTreeItem;  // lumo/gaeb/YGaebLvTree.h
class Y_GaebPictInfo;    // lumo/gaeb/YGaebInfos.h
class Y_GaebPosInfo;     // lumo/gaeb/YGaebInfos.h
class Y_GaebSTLBauId;    // lumo/gaeb/YGaebInfos.h
class Y_GaebSTLBauInfo;  // lumo/gaeb/YGaebInfos.h
class Y_GaebTableInfo;   // lumo/gaeb/YGaebInfos.h
class Y_GaebTsbInfo;     // lumo/gaeb/YGaebInfos.h
class Y_GaebX83BelegReader;
class Y_GaebX83Dict;
class Y_GaebX83ImportSettings;
class Y_GaebX83ItemReader;
class Y_GaebX83LblTxReader;
class Y_GaebX83MarkUpItemReader;
class Y_GaebX83PerfDescReader;
class Y_GaebX83PosTabReader;
class Y_GaebX83Reader;
class Y_GaebX83RemarkReader;
class Y_GaebX83TextPartReader;
class Y_GaebX83TextReader;
class Y_GaebX83TextReaderBase;
class Y_GaebX84DatenErstellerBasis;
class Y_GaebX84DatenExportEnumValues;  // lumo/gaeb/YGaebX84ExportManager.h
class Y_GaebX84DatenExportXmlTags;     // lumo/gaeb/YGaebX84ExportManager.h
class Y_GaebX84ExportManager;
class Y_GaebX84ExportSettings;
class Y_GesamtMengenErmittler;
class Y_GewaehrleistungsEinbEntry;
class Y_GewinnSatzBerechner;  // lumo/totals/YMwstBerechner.h
class Y_GpDatenAktualisierer;
class Y_GpPreisAktualisiererBasis;
class Y_Gutschrift;
class Y_GutschriftsStatusManager;  // lumo/status/YBelegStatusManager.h
class Y_HandeingabePreisBasis;
class Y_HandeingabeZahlungsReferenzErmittler;  // lumo/status/YZahlungsReferenzErmittler.h
class Y_HauptAuftrag;
class Y_HeaderDatenErstellerBasis;
class Y_ImportedFolgeZubehoerEntry;
class Y_ImportedPosExtensionEntry;
class Y_ImportedPosTabEntryManager;
class Y_ImportedPosTabEntryPreisManager;
class Y_ImportedPositionEntry;
class Y_ImportedSubPositionEntry;
class Y_ImportedZuAbschlagEntry;
class Y_InTransferBeleg;
class Y_ItemEntry;
class Y_KalkPreisBasis;
class Y_KettenRechnung;
class Y_KonstruktionsAnforderung;
class Y_KonstruktionsEntry;
class Y_KonstruktionsEntryManager;
class Y_KonstruktionsEntryPreisManager;
class Y_KonstruktionsEntryTextManager;
class Y_KonstruktionsEntryZeitenManager;
class Y_KonstruktionsKalkPreisBasis;      // lumo/pricebases/YKalkPreisBasis.h
class Y_KonstruktionsTeilKalkPreisBasis;  // lumo/pricebases/YTeilKalkPreisBasis.h
class Y_KonstruktionsVarEntry;
class Y_KonstruktionsVarEntryPreisManager;
// The four declarations from here on, together with Y_ArbeitsPlatzZeitenListe and
// Y_PosTabLohnKostenErmittler, come with YPosTabZeitenErmittler.h in lumo/production, the header
// of Y_PosTabZeitenErmittler. Because the list is sorted by name, the members of this one header
// are spread over three places in it.
class Y_KostenstelleZeitenListe;  // lumo/production/YPosTabZeitenErmittler.h
class Y_KstJeAplZeitenEntry;      // lumo/production/YPosTabZeitenErmittler.h
class Y_KstJeAplZeitenListe;      // lumo/production/YPosTabZeitenErmittler.h
class Y_KstZeitenEntry;           // lumo/production/YPosTabZeitenErmittler.h
class Y_KundenRabattEntry;
class Y_LeistungsVerzeichnis;
class Y_LeistungsVerzeichnisImportManager;
class Y_LeistungsVerzeichnisManager;
class Y_LeistungserklaerungsDatenErstellerBasis;
class Y_LieferStatusManager;  // lumo/status/YBelegStatusManager.h
class Y_LieferartEntry;
class Y_Lieferschein;
class Y_ListGroupControl;
class Y_LumoAbfrage;
class Y_LumoAbfrageExecutionManager;
class Y_LumoAbfragenFactory;
class Y_LumoAbfragenListe;  // lumo/services/YLumoAbfrage.h
class Y_LumoAbfragenManager;
class Y_LumoAbfragenScreenHtmlContentReporter;
class Y_LumoAnsicht;
class Y_LumoCmdCtrl;
class Y_LumoCopySettings;        // lumo/checkers/YLumoSettings.h
// The three FieldContainerInfo classes are in three different headers.
// Y_MwstSettingsFieldContainerInfo and Y_VertragsKontoFieldContainerInfo stand beside the class
// they are named after, but this one is in YSkontoZahlungsBedingung.h, which its name gives no
// hint of.
class Y_LumoFieldContainerInfo;  // lumo/totalstable/YSkontoZahlungsBedingung.h
class Y_LumoFreieFelderManager;
class Y_LumoHelper;
class Y_LumoMsgConnectionListErsteller;
class Y_LumoMsgItemRefDatenErsteller;
class Y_LumoMsgRecipientErmittler;
class Y_LumoNumerateSettings;       // lumo/checkers/YLumoSettings.h
class Y_LumoRabattierungsSettings;  // lumo/checkers/YLumoSettings.h
class Y_LumoReportVisitor;
class Y_LumoServiceCallProcessor;
class Y_LumoSortSettings;  // lumo/checkers/YLumoSettings.h
class Y_LumoSqlCommandFactory;
class Y_LumoVisitorHelper;
class Y_LvAbrEntry;
class Y_LvAbrechnung;
class Y_LvFolgePosAnlageManager;
class Y_LvPosUebergabeStatusInfoErmittler;  // lumo/status/YPosStatusInfoErmittler.h
class Y_LvPositionsStatus;
class Y_LvPositionsStatusManager;
class Y_LvPreisCsvDatenEinleser;
class Y_LvPreisCsvDatenErsteller;
class Y_LvPreisKalkSettings;
class Y_LvTab;
class Y_LvTabBackup;  // lumo/boq/YLvTab.h
class Y_LvTabEntry;
class Y_LvTabEntryFactory;
class Y_LvTabEntryListe;
class Y_LvTabEntryMenge;
class Y_LvTabEntryPreis;
class Y_LvTabEntryTsbInfo;
class Y_LvTabEntryTsbInfoListe;  // lumo/boq/YLvTabEntryTsbInfo.h
class Y_LvTabEpSplitInfo;
// Defined beside Y_LvTabNummerFormat. A std::vector of such a class can be named as a member while
// the element type is incomplete (since C++17), but its members, including construction and
// destruction, need the full header.
class Y_LvTabFormatStufe;  // lumo/boq/YLvTabNummerFormat.h
class Y_LvTabGaebX84DatenErsteller;
class Y_LvTabHeaderDatenErsteller;
class Y_LvTabMwstAktualisierer;
class Y_LvTabNullPreisChecker;
class Y_LvTabNummerFormat;
class Y_LvTabReferenceChecker;
class Y_LvTabReferenzAktualisierer;
class Y_LvTabStatusReporter;
class Y_LvTabSummenAktualisierer;
class Y_LvTabSummenErsteller;
class Y_LvTabTextErgaenzungsChecker;
class Y_MainItemEntry;
class Y_MarkupItemEntry;
class Y_Mass;
class Y_MaterialUndZeitenAuswertung;
class Y_MengeAuswertDatenErsteller;
class Y_MengeBereitstellungsDatenErsteller;
class Y_MengeLeistungserklaerungsDatenErsteller;
class Y_MengeTransferDatenErsteller;
class Y_MwstBerechner;
class Y_MwstSettings;
class Y_MwstSettingsFieldContainerInfo;  // lumo/checkers/YMwstSettings.h
class Y_MwstSummenEntry;
class Y_MwstSummenListEntry;  // lumo/totals/YMwstSummenListe.h
class Y_MwstSummenListe;
class Y_MwstVisitorBasis;
class Y_NettoSummenEntry;
class Y_NettoSummenListEntry;  // lumo/totals/YNettoSummenListe.h
class Y_NettoSummenListe;
class Y_NeueAbzTeilSummenEntry;
class Y_OutTransferBeleg;
class Y_PerfDescEntry;
class Y_PosAuftragsUebergabeStatusInfoErmittler;  // lumo/status/YPosStatusInfoErmittler.h
class Y_PosBestellStatusInfoErmittler;            // lumo/status/YPosStatusInfoErmittler.h
class Y_PosExtensionEntry;
class Y_PosExtensionEntryManager;
class Y_PosExtensionEntryPreisManager;
class Y_PosExtensionEntryTextManager;
class Y_PosExtensionGewicht;  // lumo/production/YPosTabEntryGewicht.h
class Y_PosExtensionListe;
class Y_PosExtensionMenge;  // lumo/measures/YPosTabEntryMenge.h
class Y_PosExtensionPreis;
class Y_PosExtensionZeit;  // lumo/production/YPosTabEntryZeit.h
class Y_PosForSumPosTabEntryFinder;
class Y_PosGutschriftsUebergabeStatusInfoErmittler;  // lumo/status/YPosStatusInfoErmittler.h
class Y_PosHerkunftsStatusInfoErmittler;             // lumo/status/YPosStatusInfoErmittler.h
class Y_PosLieferStatusInfoErmittler;                // lumo/status/YPosStatusInfoErmittler.h
class Y_PosNrToken;                                  // lumo/postab/YPosNummer.h
class Y_PosNummer;
// Nine numbering agents are kept in YPosTabEntryNummerAgent.h beside Y_PosTabEntryNummerAgent: the
// four whose names begin with Y_PosNummer, and those for PositionEntry, SubPositionEntry, Text,
// Zubehoer and ZwSum. IPosNummerAgent is not among them; it follows the naming rule with a header
// of its own.
class Y_PosNummerAgent;                            // lumo/postab/YPosTabEntryNummerAgent.h
class Y_PosNummerArchitektAgent;                   // lumo/postab/YPosTabEntryNummerAgent.h
class Y_PosNummerInternAgent;                      // lumo/postab/YPosTabEntryNummerAgent.h
class Y_PosNummerOnlineAgent;                      // lumo/postab/YPosTabEntryNummerAgent.h
class Y_PosProduktionsStatusInfoErmittler;         // lumo/status/YPosStatusInfoErmittler.h
class Y_PosRechnungsUebergabeStatusInfoErmittler;  // lumo/status/YPosStatusInfoErmittler.h
class Y_PosStatusInfoErmittlerBasis;
class Y_PosStkUebData;  // lumo/status/YStkUebDataListe.h
class Y_PosTab;
class Y_PosTabActivityStatusAktualisierer;
// YTextRefChecker.h holds four classes, made from PosTab or Vorgang combined with Alternativen or
// Nachtrags. The header takes its name from their common ending rather than from one of them.
class Y_PosTabAlternativenTextRefChecker;  // lumo/checkers/YTextRefChecker.h
class Y_PosTabArtSearchPattern;
class Y_PosTabArtSearchPatternListe;  // lumo/postab/YPosTabArtSearchPattern.h
class Y_PosTabAufmassDatenErsteller;
class Y_PosTabAuswertDatenErsteller;
class Y_PosTabAuswertungsAktualisierer;
class Y_PosTabBAnweisungsVergleichReporter;
class Y_PosTabBackup;  // lumo/postab/YPosTab.h
class Y_PosTabBereitstellungsDatenErsteller;
class Y_PosTabBestellDruckDatenErsteller;
class Y_PosTabCrmDatenErsteller;
class Y_PosTabDatengeberErmittler;
class Y_PosTabDatengeberFilterChecker;  // lumo/checkers/YPosTabFilterChecker.h
class Y_PosTabDruckDatenErsteller;
class Y_PosTabERechnungDeuDatenErsteller;
class Y_PosTabERechnungItaDatenErsteller;
class Y_PosTabEntryArt;
// These four kinds are in YPosTabEntryArt.h under lumo/status, not under lumo/postab, where many
// other PosTab headers are. A covariant return type, such as an override that returns one of these
// where the base method returns Y_PosTabEntryArt, needs the full header already at its
// declaration; the forward declaration isn't enough.
class Y_PosTabEntryArtBedarf;    // lumo/status/YPosTabEntryArt.h
class Y_PosTabEntryArtNachtrag;  // lumo/status/YPosTabEntryArt.h
class Y_PosTabEntryArtOptional;  // lumo/status/YPosTabEntryArt.h
class Y_PosTabEntryArtStandard;  // lumo/status/YPosTabEntryArt.h
class Y_PosTabEntryBaseSettingsChecker;
class Y_PosTabEntryByLvPosInfoFinder;
class Y_PosTabEntryCopySettingsChecker;
class Y_PosTabEntryDarstellungsManager;
class Y_PosTabEntryDaten;
class Y_PosTabEntryDuplicateSettingsChecker;
class Y_PosTabEntryError;
class Y_PosTabEntryFactory;
class Y_PosTabEntryFormelBerechner;
class Y_PosTabEntryGewicht;
// Only the last letter separates this from Y_PosTabEntryGewicht above, yet it is another class
// from another header: Gewichte comes with YPosTabGewichtErmittler.h, as does
// Y_PosTabGewichtsEntry, while the singular has YPosTabEntryGewicht.h.
class Y_PosTabEntryGewichte;  // lumo/production/YPosTabGewichtErmittler.h
class Y_PosTabEntryListe;
class Y_PosTabEntryManager;
class Y_PosTabEntryMenge;
class Y_PosTabEntryNummerAgent;
class Y_PosTabEntryPreis;
class Y_PosTabEntryPreisManager;
class Y_PosTabEntrySplitSettingsChecker;
class Y_PosTabEntryTakeoverSettingsChecker;
class Y_PosTabEntryTextManager;
class Y_PosTabEntryVglKalkPreis;
class Y_PosTabEntryZeit;
class Y_PosTabEntryZeitenManager;
// The assignment checkers come in two matching sets of four, for ErloesKonto, FibuKostenstellen,
// Provisionsgruppen and Warengruppen. The PosTab set is in YPosTabZuordnungsChecker.h and the
// SumTab set in YSumTabZuordnungsChecker.h, each beside the class that gives the header its name.
class Y_PosTabErloesKontoZuordnungsChecker;  // lumo/checkers/YPosTabZuordnungsChecker.h
class Y_PosTabErrorChecker;
class Y_PosTabFibuKostenstellenZuordnungsChecker;  // lumo/checkers/YPosTabZuordnungsChecker.h
class Y_PosTabFilterChecker;
class Y_PosTabGewichtErmittler;
class Y_PosTabGewichtJePosReporter;
class Y_PosTabGewichtJePosReporterBasis;
class Y_PosTabGewichtReporter;
class Y_PosTabGewichtsEntry;  // lumo/production/YPosTabGewichtErmittler.h
class Y_PosTabGpPreisAktualisierer;
class Y_PosTabGutmannDatenEinleser;
class Y_PosTabGutmannDatenPruefer;
class Y_PosTabHeaderDatenErsteller;
class Y_PosTabIdRefAktualisierer;
class Y_PosTabKalkPreisDetailReporter;
class Y_PosTabKalkZuschlagsChecker;
class Y_PosTabLeistungserklaerungsDatenErsteller;
class Y_PosTabLohnKostenErmittler;  // lumo/production/YPosTabZeitenErmittler.h
class Y_PosTabLvDatenEinleser;
class Y_PosTabMatPreisRechnerMaterialErmittler;
class Y_PosTabMaterialErmittler;
class Y_PosTabMaterialReporter;
class Y_PosTabMontagePreisReporter;
class Y_PosTabMwstSettingsChecker;
class Y_PosTabNachtragsTextRefChecker;  // lumo/checkers/YTextRefChecker.h
class Y_PosTabNotizVergleichReporter;
class Y_PosTabNummerierer;
class Y_PosTabOnlineNrUniquenessChecker;
class Y_PosTabOptimierbaresMaterialErmittler;
class Y_PosTabOrgadataDatenEinleser;
class Y_PosTabOrgadataDatenPruefer;
class Y_PosTabPisStatistikObjectErsteller;
class Y_PosTabPosReporter;
class Y_PosTabPosSearchPattern;
class Y_PosTabPosSearchPatternListe;  // lumo/postab/YPosTabPosSearchPattern.h
class Y_PosTabPreisJePosDetailliertReporter;
class Y_PosTabPreisJePosGruppiertReporter;
class Y_PosTabPreisJePosReporter;
class Y_PosTabPreisJePosReporterBasis;
class Y_PosTabPreisJePosStueckBezogenReporter;
class Y_PosTabPreisRabattierer;
class Y_PosTabPreisReporter;
class Y_PosTabPreisVergleichJePosDetailliertReporter;
class Y_PosTabPreisVergleichJePosGruppiertReporter;
class Y_PosTabPreisVergleichJePosReporter;
class Y_PosTabPreisVergleichJePosReporterBasis;
class Y_PosTabPreisVergleichReporter;
class Y_PosTabPreisVerrechner;
class Y_PosTabProvisionsgruppenZuordnungsChecker;  // lumo/checkers/YPosTabZuordnungsChecker.h
class Y_PosTabQueryObj;
class Y_PosTabReferenceChecker;
class Y_PosTabReferenzAktualisierer;
class Y_PosTabReportSettings;  // lumo/checkers/YLumoSettings.h
class Y_PosTabSizeReporter;
class Y_PosTabSortEntry;  // lumo/postab/YPosTabSortierer.h
class Y_PosTabSortierer;
class Y_PosTabStammdatenRefChecker;
class Y_PosTabStatistikObjectErsteller;
class Y_PosTabStatusReporter;
class Y_PosTabSubSetAnalyzer;
class Y_PosTabSubSetCreator;
class Y_PosTabSummenAktualisierer;
class Y_PosTabSummenErsteller;
class Y_PosTabSummenErstellerBasis;
class Y_PosTabTechnikKeyErmittler;
class Y_PosTabTransferDatenEinleser;
class Y_PosTabTransferDatenErsteller;
class Y_PosTabTransferDatenPruefer;
class Y_PosTabUniquenessChecker;
// Both this factory and Y_SumTabValidatorFactory are in YValidatorFactory.h under lumo/settlement,
// together with Y_ValidatorFactory.
class Y_PosTabValidatorFactory;  // lumo/settlement/YValidatorFactory.h
class Y_PosTabVekaIpsDatenErsteller;
class Y_PosTabVermassungsVergleichReporter;
class Y_PosTabVglKalkSettingsChecker;
class Y_PosTabWarengruppenZuordnungsChecker;  // lumo/checkers/YPosTabZuordnungsChecker.h
class Y_PosTabWebShopDatenEinleser;
class Y_PosTabWebShopDatenPruefer;
class Y_PosTabZeitenErmittler;
class Y_PosTabZeitenReporter;
class Y_PosTabZubehoerVergleichReporter;
class Y_PosTabZuordnungsChecker;
class Y_PosUebData;
class Y_PosUpdateSettings;               // lumo/takeover/YPositionsAktualisierer.h
class Y_PosZahlungsStatusInfoErmittler;  // lumo/status/YPosStatusInfoErmittler.h
class Y_PositionEntry;
class Y_PositionEntryManager;
class Y_PositionEntryNummerAgent;  // lumo/postab/YPosTabEntryNummerAgent.h
class Y_PositionEntryTextManager;
class Y_PositionsAktualisierer;
class Y_PositionsAuftragsUebergabeStatusInfo;  // lumo/status/YPositionsStatusInfo.h
class Y_PositionsBAnweisungsAktualisierer;
class Y_PositionsBAnweisungsDuplizierer;
class Y_PositionsBAnweisungsErmittler;
class Y_PositionsBauNummer;
class Y_PositionsBestellStatusInfo;               // lumo/status/YPositionsStatusInfo.h
class Y_PositionsGewicht;                         // lumo/production/YPosTabEntryGewicht.h
class Y_PositionsGutschriftsUebergabeStatusInfo;  // lumo/status/YPositionsStatusInfo.h
class Y_PositionsHerkunftsStatusInfo;             // lumo/status/YPositionsStatusInfo.h
class Y_PositionsImportValidationContext;         // lumo/transfer/YImportValidationContext.h
class Y_PositionsInfoManager;
class Y_PositionsLieferStatusInfo;  // lumo/status/YPositionsStatusInfo.h
class Y_PositionsListe;
class Y_PositionsMenge;  // lumo/measures/YPosTabEntryMenge.h
class Y_PositionsPreis;
class Y_PositionsPreisVerrechner;
class Y_PositionsProduktionsStatusInfo;         // lumo/status/YPositionsStatusInfo.h
class Y_PositionsRechnungsUebergabeStatusInfo;  // lumo/status/YPositionsStatusInfo.h
class Y_PositionsStatus;
class Y_PositionsStatusManager;
class Y_PositionsSummenEntry;
class Y_PositionsSummenUnrabattiertEntry;
// Fifteen managers follow, one for each target named after UebernahmeIn, each in a header of its
// own, and then Y_PositionsUebernahmeManager. While the types are incomplete, static_cast between
// pointers to them is rejected, but a C-style cast compiles as a reinterpret_cast and doesn't
// adjust the address to a base class. Include the full headers wherever such pointers are
// converted.
class Y_PositionsUebernahmeInAbschlagZahlungManager;
class Y_PositionsUebernahmeInAnfrageManager;
class Y_PositionsUebernahmeInAngebotManager;
class Y_PositionsUebernahmeInAuftragManager;
class Y_PositionsUebernahmeInAustauschBelegManager;
class Y_PositionsUebernahmeInBestellungManager;
class Y_PositionsUebernahmeInBetriebsAuftragManager;
class Y_PositionsUebernahmeInGutschriftManager;
class Y_PositionsUebernahmeInHauptAuftragManager;
class Y_PositionsUebernahmeInLieferscheinManager;
class Y_PositionsUebernahmeInLvManager;
class Y_PositionsUebernahmeInRechnungManager;
class Y_PositionsUebernahmeInSchlussRechnungManager;
class Y_PositionsUebernahmeInTeilRechnungManager;
class Y_PositionsUebernahmeInVertragManager;
class Y_PositionsUebernahmeManager;
class Y_PositionsVergleicher;
class Y_PositionsVergleichsDaten;     // lumo/reports/YPositionsVergleicher.h
class Y_PositionsZahlungsStatusInfo;  // lumo/status/YPositionsStatusInfo.h
class Y_PositionsZeit;                // lumo/production/YPosTabEntryZeit.h
class Y_PreisAusEinzelPreisAuswertung;
class Y_PreisAusPreisListenAuswertung;  // can be asked for, but there is none
class Y_PreisAusPreisTabellenAuswertung;
class Y_PreisBasis;
// Four classes share YPreisReportTextMarken.h: Y_PreisReportTextMarken, its singular
// Y_PreisReportTextMarke, and the two JePos variants. Singular and plural are separate classes
// whose names differ by one letter.
class Y_PreisJePosReportTextMarken;  // lumo/reports/YPreisReportTextMarken.h
class Y_PreisReportSettings;
class Y_PreisReportTextMarke;  // lumo/reports/YPreisReportTextMarken.h
class Y_PreisReportTextMarken;
class Y_PreisVergleichJePosReportTextMarken;  // lumo/reports/YPreisReportTextMarken.h
class Y_PreisVergleichReportSettings;
class Y_RabattEinstellungen;
class Y_RabattSummenEntry;
class Y_RabattSummenListEntry;  // lumo/totals/YRabattSummenListe.h
class Y_RabattSummenListe;
class Y_RasterMassCtrl;
class Y_RasterMassValidator;
class Y_Rechnung;
class Y_Ref1To1Beleg;
class Y_ReferenzAktualisiererBasis;
class Y_RegionSettings;
class Y_RemarkEntry;
class Y_RundungsSettings;                // lumo/checkers/YRegionSettings.h
class Y_SarvoZahlungsReferenzErmittler;  // lumo/status/YZahlungsReferenzErmittler.h
class Y_SchlussRechnung;
class Y_ServiceBasedEntryVisitor;
class Y_ShortBelegListEntry;  // lumo/documents/YShortBelegListe.h
class Y_ShortBelegListe;
class Y_SicherheitsEinbEntry;
class Y_SkontoZahlungsBedingung;
class Y_StammdatenRefCheckerBasis;
class Y_StatistikObjectErsteller;
class Y_StatusCounts;
class Y_StatusReporterBasis;
class Y_StkUebDataListe;
class Y_StorableBeleg;
// Here the list stands in the header of its element, YStorableBeleg.h, the reverse of
// Y_ShortBelegListEntry, which stands in the header of its list, YShortBelegListe.h.
// Y_LumoAbfragenListe, in YLumoAbfrage.h, follows the same pattern as this one.
class Y_StorableBelegListe;  // lumo/process/YStorableBeleg.h
class Y_StringKidSetMap;
class Y_StubErsteller;
// Nine variants share YStubErsteller.h with Y_StubErsteller. A std::unique_ptr to one of them can
// be a member of a class that knows only this declaration, but the destructor of that class must
// be defined where the full header is included, because deleting needs the complete type.
class Y_StubErstellerBelegLoeschen;      // lumo/process/YStubErsteller.h
class Y_StubErstellerBelegNeu;           // lumo/process/YStubErsteller.h
class Y_StubErstellerBelegUpdate;        // lumo/process/YStubErsteller.h
class Y_StubErstellerBelegUpdateFF;      // lumo/process/YStubErsteller.h
class Y_StubErstellerOnlyVorgang;        // lumo/process/YStubErsteller.h
class Y_StubErstellerUpdateVorgangFF;    // lumo/process/YStubErsteller.h
class Y_StubErstellerVorgangBereinigen;  // lumo/process/YStubErsteller.h
class Y_StubErstellerVorgangLoeschen;    // lumo/process/YStubErsteller.h
class Y_StubErstellerVorgangNeu;         // lumo/process/YStubErsteller.h
class Y_StueckListEntry;
class Y_StueckListEntryTextManager;
class Y_StueckStatus;
class Y_SubItemEntry;
class Y_SubPositionEntry;
class Y_SubPositionEntryManager;
class Y_SubPositionEntryNummerAgent;  // lumo/postab/YPosTabEntryNummerAgent.h
class Y_SubPositionEntryTextManager;
// Written Y_SubPositionMenge without an s, while its weight and time counterparts are
// Y_SubPositionsGewicht and Y_SubPositionsZeit. A name built by analogy with those two would
// declare a different class that nothing here refers to.
class Y_SubPositionMenge;     // lumo/measures/YPosTabEntryMenge.h
class Y_SubPositionsGewicht;  // lumo/production/YPosTabEntryGewicht.h
class Y_SubPositionsListe;
class Y_SubPositionsZeit;  // lumo/production/YPosTabEntryZeit.h
class Y_SumFolgeZubehoerEntry;
class Y_SumFolgeZubehoerEntryTextManager;
class Y_SumFolgeZubehoerFinder;
class Y_SumFolgeZubehoerManager;
class Y_SumPosTabEntry;
class Y_SumPosTabEntryTextManager;
class Y_SumTab;
class Y_SumTabAuswertDatenErsteller;
class Y_SumTabCrmDatenErsteller;
class Y_SumTabDruckDatenErsteller;
class Y_SumTabERechnungDeuDatenErsteller;
class Y_SumTabERechnungItaDatenErsteller;
class Y_SumTabEntry;
class Y_SumTabEntryFactory;
class Y_SumTabEntryListe;
class Y_SumTabEntryManager;
class Y_SumTabEntryTextManager;
class Y_SumTabErloesKontoZuordnungsChecker;  // lumo/checkers/YSumTabZuordnungsChecker.h
class Y_SumTabErrorChecker;
class Y_SumTabFibuKostenstellenZuordnungsChecker;  // lumo/checkers/YSumTabZuordnungsChecker.h
class Y_SumTabGpPreisAktualisierer;
class Y_SumTabHeaderDatenErsteller;
class Y_SumTabKumulierteAzDruckDatenErsteller;
class Y_SumTabPreisVerrechner;
class Y_SumTabProvisionsgruppenZuordnungsChecker;  // lumo/checkers/YSumTabZuordnungsChecker.h
class Y_SumTabReferenceChecker;
class Y_SumTabReferenzAktualisierer;
class Y_SumTabReporter;
class Y_SumTabStammdatenRefChecker;
class Y_SumTabStatistikObjectErsteller;
class Y_SumTabSummenAktualisierer;
class Y_SumTabSummenErsteller;
class Y_SumTabSummenErstellerBasis;
class Y_SumTabTransferDatenEinleser;
class Y_SumTabTransferDatenErsteller;
class Y_SumTabTransferDatenPruefer;
class Y_SumTabValidatorFactory;               // lumo/settlement/YValidatorFactory.h
class Y_SumTabWarengruppenZuordnungsChecker;  // lumo/checkers/YSumTabZuordnungsChecker.h
class Y_SumTabZuordnungsChecker;
class Y_SumZubehoerEntry;
class Y_SumZubehoerEntryTextManager;
class Y_SumZubehoerFinder;
class Y_SumZubehoerManager;
class Y_SumZubehoerVisitorBasis;
class Y_SummeJeMwstEntry;  // lumo/totals/YSummenJeMwstListe.h
class Y_SummenBasisListEntry;
class Y_SummenErstellerBasis;
class Y_SummenJeMwstListe;
class Y_SummenLogger;
// Both logger implementations, this one and Y_SummenLoggerReportImp, are in
// YSummenLoggerImpBase.h, not in the header of Y_SummenLogger. Code that only passes a
// Y_SummenLogger on by pointer or reference needs neither header.
class Y_SummenLoggerExcelImp;  // lumo/totals/YSummenLoggerImpBase.h
class Y_SummenLoggerImpBase;
class Y_SummenLoggerReportImp;  // lumo/totals/YSummenLoggerImpBase.h
class Y_TechnikArtikelEntry;
class Y_TechnikDatenVisitorBasis;
class Y_TechnikStueckListEntry;
class Y_TechnikZubehoerEntry;
class Y_TeilKalkPreisBasis;
class Y_TeilMengenAktualisierer;
class Y_TeilRechnung;
class Y_TeilRechnungsEntry;
// Comes with YSumTabEntryTextManager.h, as Y_AbschlagsZahlungsEntryTextManager does.
// Y_SumPosTabEntryTextManager, despite its similar name, has a header of its own.
class Y_TeilRechnungsEntryTextManager;  // lumo/totalstable/YSumTabEntryTextManager.h
class Y_TeilSummenEntry;                // lumo/totals/YTeilSummenListe.h
class Y_TeilSummenListe;
class Y_TextEntry;
class Y_TextNummerAgent;  // lumo/postab/YPosTabEntryNummerAgent.h
class Y_TransferBeleg;
class Y_TransferBelegCreationData;
class Y_TransferBelegExportManager;
class Y_TransferBelegImportManager;
class Y_TransferBelegNrAgent;
class Y_TransferDatenBasis;
class Y_TransferDatenEinleserBasis;
class Y_TransferDatenErstellerBasis;
class Y_TransferPositionsImportManager;
class Y_UebPosStatusInfo;  // lumo/status/YUebPosStatusInfoErmittler.h
class Y_UebPosStatusInfoErmittler;
class Y_UebernahmeStatusManager;  // lumo/status/YBelegStatusManager.h
class Y_UmbruchEntry;
class Y_UmsatzSummenErsteller;
class Y_UmsatzSummenListEntry;  // lumo/totals/YUmsatzSummenListe.h
class Y_UmsatzSummenListe;
class Y_VKVorgangFactory;
class Y_ValidatorFactory;
class Y_VekaIpsDatenErstellerBasis;
class Y_VergleichsEntry;  // lumo/reports/YPositionsVergleicher.h
class Y_VerkaufsPreisBasis;
class Y_VerrechnungsSettings;
class Y_Vertrag;
class Y_VertragsAbrechnung;
class Y_VertragsKonto;
// Y_VertragsKontoBuchung and Y_VertragsKontoBuchungen are two classes, singular and plural, both
// in YVertragsKonto.h. Deleting through a pointer to a class known only from a line like this may
// compile with a mere warning, yet the behaviour is undefined if the class has a non-trivial
// destructor, so include the header where an object is destroyed.
class Y_VertragsKontoBuchung;             // lumo/documents/YVertragsKonto.h
class Y_VertragsKontoBuchungen;           // lumo/documents/YVertragsKonto.h
class Y_VertragsKontoFieldContainerInfo;  // lumo/documents/YVertragsKonto.h
class Y_VertragsLaufzeit;
class Y_VertreterSummenErsteller;
class Y_VertreterSummenListEntry;  // lumo/totals/YVertreterSummenListe.h
class Y_VertreterSummenListe;
class Y_VkPreisFormel;
// Written with Vk, whereas Y_VKVorgangFactory above has VK. The header names follow the same
// difference, YVkVorgang.h and YVKVorgangFactory.h, and since capitals sort before small letters
// the two stand well apart in this list.
class Y_VkVorgangListe;  // lumo/process/YVkVorgang.h
class Y_VorgAbzTeilSummenEntry;
class Y_VorgangAlternativenTextRefChecker;  // lumo/checkers/YTextRefChecker.h
class Y_VorgangArchivierer;
class Y_VorgangHeaderDatenErsteller;
class Y_VorgangImportHeaderDatenErsteller;
class Y_VorgangListenDruckDatenErsteller;
class Y_VorgangManager;
class Y_VorgangNachtragsTextRefChecker;  // lumo/checkers/YTextRefChecker.h
class Y_VorgangOverviewReporter;
class Y_VorgangRef1ToNBelege;
class Y_VorgangRef1ToNBelegeIterator;  // lumo/process/YVorgangRef1ToNBelege.h
class Y_VorgangRef1ToNStatusIterator;  // lumo/process/YVorgangRef1ToNBelege.h
class Y_VorgangReferenceChecker;
class Y_VorgangReferenzAktualisierer;
class Y_VorgangSizeReporter;
class Y_VorgangStammdatenRefChecker;
class Y_VorgangStatus;
class Y_WarenGruppenRabattEntry;
class Y_WebShopBelegImportManager;
class Y_XTechnikAuswertung;
class Y_XValueSummierer;
class Y_ZahlBarSummenEntry;
class Y_ZahlBarTeilSummenJeMwstEntry;
class Y_Zahlung;
class Y_ZahlungsReferenzErmittler;
class Y_ZielwertController;
class Y_ZielwertRechnerSummenAktualisierer;
class Y_ZuAbschlagEntry;
class Y_ZuAbschlagInfoManager;
class Y_ZuAbschlagNachMwstEntry;
class Y_ZuAbschlagVerrechner;
class Y_ZuAbschlagVorMwstEntry;
class Y_ZubehoerEntry;
class Y_ZubehoerEntryTextManager;
class Y_ZubehoerForDelZubehoerFinder;
class Y_ZubehoerForSumZubehoerFinder;
class Y_ZubehoerForSumZubehoerVergleicher;
class Y_ZubehoerListe;
class Y_ZubehoerNummerAgent;  // lumo/postab/YPosTabEntryNummerAgent.h
class Y_ZubehoerPreis;
class Y_ZuschlagFaktorEntry;
class Y_ZuschlagFaktorEntryManager;
class Y_ZuschlagFaktorEntryTextManager;
class Y_ZwSumEntry;
class Y_ZwSumNummerAgent;  // lumo/postab/YPosTabEntryNummerAgent.h
