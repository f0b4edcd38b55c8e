/*
 * Supplies two things to the headers of the platform: the common standard headers, so that
 * YXMLDOM.h, for one, need include none itself, and the names of the classes as incomplete types.
 * With these, headers can mention each other's classes without including each other in a circle. A
 * path behind a name tells which header completes it; Y_Validator, which has none, is defined in
 * the header of its own name, YValidator.h. No declaration here uses another, so their order means
 * nothing to the compiler; the paths are grouped by directory. A changed line here rebuilds nearly
 * everything, so definitions belong elsewhere.
 */
#pragma once
// The classes of the platform, declared in advance: where a reference or a pointer is enough, this is all one needs.
#include <algorithm>
#include <array>
#include <compare>
#include <concepts>
#include <cstdint>
#include <exception>
#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>
// Enough for parameters such as the text of Validate. Whoever builds, copies or compares a text
// needs the full class; YXMLDOM.h includes YLStringW.h for its users, as its methods return texts
// by value.
class Y_LStringW;
class IObject;  // platform/core/YObject.h
// The words struct and class have to match the definition. The language lets them differ, but the
// Microsoft compiler puts the difference into the names it links by, and other compilers may warn.
struct Y_SourceLocation;
// In an archive it is a single 64-bit number, taken back exactly as it was stored.
class Y_ID;
class Y_KidFactory;
class Y_Guid;
class Y_MultiState;
// Stored as a 64-bit number. What comes back from an archive passes through Limited before it
// becomes the value.
class Y_Currency;
// A class of its own beside Y_Prozent and Y_Percentage further down. The three are separate types,
// and none stands for another just because the names resemble each other.
class Y_Percent;
class Y_DoubleAverager;  // platform/core/YDouble.h
struct Y_Double_Limits;  // platform/core/YDouble.h
// A function may be declared to take or return a date by value with no more than this line; to
// define or call it, the full class is needed. The stored form is a 32-bit day number.
class Y_Date;
class Y_Time;      // platform/core/YDate.h
// The stored form is a 64-bit number. One that yields no valid date becomes 0 on loading, so a
// reader need not expect an invalid date from a damaged number.
class Y_DateTime;  // platform/core/YDate.h
// Its header also defines the template X_DataType, which is not declared here, so code that names
// X_DataType has to include XDataType.h. A blob is stored as a flag and, when it is not null, a
// length and the bytes.
class X_Blob;      // platform/core/XDataType.h
class Y_ListPos;
struct Y_ListGrundTyp;     // platform/core/YPtrArray.h
struct Y_ListSingleTyp;    // platform/core/YPtrArray.h
struct Y_ListMultiTyp;     // platform/core/YPtrArray.h
struct Y_LessNoCase;       // platform/core/YPtrArray.h
// The parameters of a message travel in it. Calls that write them as a list in braces, as the
// loading of XML does, create an object and so need the full class.
class Y_StringParam_List;  // platform/core/YMakeString.h
// Stored in an archive as the text of its path and rebuilt from that text through its constructor.
class Y_FileName;
class Y_FS_Session;
// One header may complete many names: YFormatServer.h is given for this class and for others in
// the lines below, so a single include serves them together.
class Y_FormatBase;        // platform/core/YFormatServer.h
// Y_NumberValidator keeps its format in a shared_ptr to const. Such a pointer learns how to delete
// its object when it is first filled, so code that merely holds or passes it on gets by with this
// declaration; calling the format does not.
class Y_NumberBaseFormat;  // platform/core/YFormatServer.h
class Y_CurrencyFormat;    // platform/core/YFormatServer.h
class Y_DateFormat;        // platform/core/YFormatServer.h
class Y_FormatServer;
class IComparator;         // platform/core/YFormatServer.h
class Y_LanguageSettings;  // platform/core/YFormatServer.h
// Clone and CreateCopy hand out a unique_ptr to this class. Such a pointer can be named with this
// line alone, but the code that destroys it must see the full class. The states that Validate
// answers are an enum inside the class, which cannot be declared in advance from outside, so
// callers of Validate include YValidator.h.
class Y_Validator;
// Nothing here says that it derives from Y_Validator. Until YValidator.h is included, the compiler
// refuses to turn a pointer to one into a pointer to the other.
class Y_NumberValidator;  // platform/core/YValidator.h
class Y_SingletonManager;
class Y_ErrorItem;     // platform/core/YError.h
class Y_ErrorItemKey;  // platform/core/YError.h
// Mostly passed by reference as the place where messages are added, for which this line will do.
// Y_Validator holds one as a member, and a member's size must be known, so YValidator.h includes
// YError.h.
class Y_Error;
struct Y_ErrorLogEntry;  // platform/core/YErrorLog.h
class Y_ErrorLog;
struct Y_TitledErrorLog;      // platform/core/YErrorLog.h
class Y_ErrorLogList;         // platform/core/YErrorLog.h
struct Y_ErrorLogListViewer;  // platform/core/YErrorLog.h
class IErrorHandler;          // platform/core/YErrorHandler.h
class Y_ErrorHandlerCookie;   // platform/core/YErrorHandler.h
class IWorkerThread;
class Y_InfoException;     // platform/core/YException.h
class Y_NullPtrException;  // platform/core/YException.h
// Passed as a pointer that may be null, and null is the default in the validator's methods. The
// plain values of YValuesArchive.cpp leave the parameter unnamed and store the same whatever is
// passed.
class Y_ArchiveInfo;       // platform/core/YArchive.h
// Handed by reference to the methods that store and load. An archive can also be made just for
// counting: YCountStored sends the same store call through one and asks for its size.
class Y_Archive;
class Y_CompressedArchive;
class Y_ArchiveContainer;
// Taken by reference in the private Fields method of Y_Validator; that declaration needs the name
// only, so YValidator.h does not include YRecord.h.
class Y_Fields;  // platform/core/YRecord.h
class Y_Record;
// A friend of Y_XMLDOMNode, so it can reach the pugixml pointers inside a node. A change to those
// two members has to take this class into account.
class Y_ExchangeItem;
class Y_ExchangeValue;              // platform/core/YExchangeItem.h
class Y_ExchangeNode;               // platform/core/YExchangeItem.h
class Y_ExchangeItemSequence;       // platform/core/YExchangeItem.h
class Y_ExchangeItemClass;          // platform/core/YExchangeItem.h
class Y_ExchangeStringKeySequence;  // platform/core/YExchangeItem.h
class Y_ExchangeKIDKeySequence;     // platform/core/YExchangeItem.h
class Y_ExchangeContainerInfo;      // platform/core/YExchangeItem.h
class IExchangeItemVisitor;         // platform/core/YExchangeVisitor.h
struct Y_XValueRenamer;             // platform/core/YExchangeVisitor.h
struct Y_XValueRemover;             // platform/core/YExchangeVisitor.h
// A handle of two pointers, cheap to copy, that owns nothing and must not outlive the tree it
// points into. Y_XMLDOMElement is a second name for it, made with using in YXMLDOM.h; declaring
// that name as a class here would clash with it.
class Y_XMLDOMNode;                 // platform/core/YXMLDOM.h
// Holds node handles, not copies of the nodes, so a list dangles just as its nodes do once the
// document is gone or loaded anew.
class Y_XMLDOMNodeList;             // platform/core/YXMLDOM.h
// Derives from Y_XMLDOMNodeList, which shows only in YXMLDOM.h; GetLength and GetItem come from
// there.
class Y_XMLDOMNamedNodeMap;         // platform/core/YXMLDOM.h
// The owner of the tree and of the bytes its texts lie in. It cannot be copied, so it is passed by
// reference, and it has to stay alive as long as any node taken from it is in use.
class Y_XMLDOMDocument;             // platform/core/YXMLDOM.h
class Y_UnicodeTextFile;
class Y_ReportEntry;          // platform/core/YReport.h
struct Y_ReportTableHeadDef;  // platform/core/YReport.h
// GetReport fills one by reference and is itself const: the report changes, the validator does
// not.
class Y_Report;
class Y_HTMLReportFormater;  // platform/core/YReport.h
class IExportable;
class Y_ModFlag;
// From here to Y_Transaction the paths given lie in platform/store. A class added to one of those
// headers fits in beside its neighbours from the same header.
class Y_ColumnDef;  // platform/store/YDataContainerDef.h
class Y_DataContainerDef;
class Y_DataContainer;
class IStorable;
class IStorableSequenz;    // platform/store/IStorable.h
struct Y_StorableFactory;  // platform/store/IStorable.h
class Y_Database;
class Y_Transaction;  // platform/store/YDatabase.h
class IWorkSpace;
struct Y_SqlCommand;
class Y_Resource;
// From here to Y_WaitIndicator the paths given lie in platform/screen.
struct Y_ColorValue;            // platform/screen/YTextFormat.h
struct Y_FontInfo;              // platform/screen/YTextFormat.h
struct Y_ParagraphTabStopInfo;  // platform/screen/YTextFormat.h
class Y_ParagraphInfo;          // platform/screen/YTextFormat.h
class IRTFStream;
class Y_AutoRTFStream;         // platform/screen/IRTFStream.h
struct Y_MultilineEdit;        // platform/screen/IRTFStream.h
struct Y_Size;                 // platform/screen/YPicture.h
class Y_DrawOptions;           // platform/screen/YPicture.h
class Y_UniversalPictureName;  // platform/screen/YPicture.h
class Y_Picture;
class Y_Pixmap;  // platform/screen/YPicture.h
class Y_PictureSourceRegistry;
struct Y_ListItemData;  // platform/screen/YListItem.h
class Y_ListItem;
class Y_ListItemList;  // platform/screen/YListItem.h
class Y_ExcelWrapper;
struct Y_FileFilter;           // platform/screen/IScreenHost.h
class Y_Pac_Model_FormelEdit;  // platform/screen/IScreenHost.h
class IScreenHost;
struct Y_Model_Basis;      // platform/screen/YDialog.h
struct Y_FileDialog;       // platform/screen/YDialog.h
struct Y_PacRunAsDlg;      // platform/screen/YDialog.h
class Y_Pac_FormelEdit;    // platform/screen/YDialog.h
class Y_WaitIndicator;     // platform/screen/YDialog.h
// The paths given from here to Y_IPCServiceProviderImp lie in platform/link, and both name the
// same header.
class IRemoteServiceHost;  // platform/link/YRemoteConnection.h
struct Y_RemoteConnection;
class Y_IPCServiceProviderImp;  // platform/link/YRemoteConnection.h
// From here to IForeignServiceProvider's result type and the lines around it, the paths given lie
// in platform/appfw.
struct Y_EnumValue;             // platform/appfw/IEnum.h
struct Y_EnumData;              // platform/appfw/IEnum.h
class IEnum;
class Y_AtVKBelegArt;
struct Y_ViewCell;  // platform/appfw/YViewContainer.h
class Y_ViewContainer;
class Y_ViewContainerSequenz;  // platform/appfw/YViewContainer.h
class Y_FieldValue;            // platform/appfw/YFieldContainer.h
class IFormatContext;          // platform/appfw/YFieldContainer.h
class Y_FieldContainerInfo;    // platform/appfw/YFieldContainer.h
class Y_FieldContainerItem;    // platform/appfw/YFieldContainer.h
class Y_FieldContainer;
class Y_FieldContainerDef;            // platform/appfw/YFieldContainer.h
class Y_FieldContainerDefServer;      // platform/appfw/YFieldContainer.h
struct Y_TextMarkenFueller;           // platform/appfw/YTextMarken.h
struct Y_SumTabEntryDruckTextMarken;  // platform/appfw/YTextMarken.h
struct Y_VKBelegMarken;               // platform/appfw/YTextMarken.h
struct Y_PositionsTextMarken;         // platform/appfw/YTextMarken.h
struct Y_BelegTextMarken;             // platform/appfw/YTextMarken.h
struct Y_RTFTextHelper;
class Y_SingleLanguageRTFText;  // platform/appfw/YMultiLanguageRTFText.h
class Y_MultiLanguageRTFText;
class Y_PictureHolder;
class Y_TechnikKey;
class Y_TechnikModulKey;       // platform/appfw/YTechnikKey.h
class Y_TechnikFormKey;        // platform/appfw/YTechnikKey.h
class Y_TechnikKeyTranslator;  // platform/appfw/YTechnikKey.h
class Y_TechnikAuswertArt;     // platform/appfw/YTechnikData.h
class Y_TechnikPosStatus;      // platform/appfw/YTechnikData.h
class Y_AnbauMassVorgaben;     // platform/appfw/YTechnikData.h
class Y_TechnikGrunddaten;     // platform/appfw/YTechnikData.h
class Y_TechnikInfoBasis;      // platform/appfw/YTechnikInfos.h
class Y_TechnikMerkmalInfo;    // platform/appfw/YTechnikInfos.h
class Y_TechnikUwWertInfo;     // platform/appfw/YTechnikInfos.h
class Y_TechnikRawDataInfo;    // platform/appfw/YTechnikInfos.h
class Y_TechnikGeometrieInfo;  // platform/appfw/YTechnikInfos.h
class Y_TechnikIpsDataInfo;    // platform/appfw/YTechnikInfos.h
class Y_TechnikInfos;
class Y_ObjKalkKey;            // platform/appfw/YMaterial.h
struct Y_MaterialCompareMode;  // platform/appfw/YMaterial.h
class Y_Material;
class Y_MaterialPrfBase;       // platform/appfw/YMaterial.h
class Y_MaterialFuellBase;     // platform/appfw/YMaterial.h
class Y_MaterialHolz;          // platform/appfw/YMaterial.h
class Y_MaterialAnstrich;      // platform/appfw/YMaterial.h
class Y_MaterialSonstiges;     // platform/appfw/YMaterial.h
class Y_MaterialBeschlag;      // platform/appfw/YMaterial.h
class Y_MaterialBeschichtung;  // platform/appfw/YMaterial.h
class Y_MaterialZubehoer;      // platform/appfw/YMaterial.h
class Y_MaterialKantel;        // platform/appfw/YMaterial.h
class Y_MaterialProfil;        // platform/appfw/YMaterial.h
class Y_MaterialAluProfil;     // platform/appfw/YMaterial.h
class Y_MaterialGlas;          // platform/appfw/YMaterial.h
class Y_MaterialFuellung;      // platform/appfw/YMaterial.h
class Y_MaterialListe;         // platform/appfw/YMaterial.h
class Y_QuendObjInfo;
class Y_QuendIdentity;
class Y_QuendIdentityListe;  // platform/appfw/YQuendIdentity.h
class Y_ProzessObjRef;       // platform/appfw/YProzessInfo.h
class IProgress;             // platform/appfw/YProzessInfo.h
class Y_StkProgressInfo;     // platform/appfw/YProzessInfo.h
class Y_BetragProgressInfo;  // platform/appfw/YProzessInfo.h
class Y_ProdProgressInfo;    // platform/appfw/YProzessInfo.h
class Y_ProzessInfo;
class Y_UebergabeProzessInfo;   // platform/appfw/YProzessInfo.h
class Y_HerkunftsProzessInfo;   // platform/appfw/YProzessInfo.h
class Y_LieferProzessInfo;      // platform/appfw/YProzessInfo.h
class Y_ProdProzessInfo;        // platform/appfw/YProzessInfo.h
class Y_RechnungProzessInfo;    // platform/appfw/YProzessInfo.h
class Y_ZahlungProzessInfo;     // platform/appfw/YProzessInfo.h
class Y_QorvPosProzessInfo;     // platform/appfw/YProzessInfo.h
class Y_QorvPosProzessInfoMap;  // platform/appfw/YProzessInfo.h
class Y_Message;
class IUser;                   // platform/appfw/YSettings.h
class IUserManager;            // platform/appfw/YSettings.h
class Y_CentralAccessManager;  // platform/appfw/YSettings.h
class IStdFormatServer;        // platform/appfw/YSettings.h
class ISystemSettings;         // platform/appfw/YSettings.h
class Y_Settings;
class Y_FormularValue;  // platform/appfw/YFormel.h
class IFormel;          // platform/appfw/YFormel.h
class Y_Formel;
struct Y_Query;            // platform/appfw/YQueryObject.h
class Y_QueryObjectEntry;  // platform/appfw/YQueryObject.h
class Y_QueryObject;
class ISearchPattern;
class ISearchPatternListe;  // platform/appfw/ISearchPattern.h
class Y_UseCase;            // platform/appfw/YUcServer.h
class Y_UcServer;
struct Y_ServiceResult;  // platform/appfw/IForeignServiceProvider.h
class IForeignServiceProvider;
class Y_DynamicForeignServiceRegistry;
class Y_YappfwModulHelper;
// The longest stretch begins here: up to Y_CsvExportSettings the paths given lie in
// platform/trade.
class Y_Stammsatz;  // platform/trade/YStammdatenServer.h
class IRunder;
class Y_RunderAufNkStellen;  // platform/trade/IRunder.h
struct Y_WaehrungsDaten;     // platform/trade/YWaehrung.h
class Y_Waehrung;
struct Y_WaehrungenUmrechner;  // platform/trade/YWaehrung.h
class Y_Preis;
// Separate from Y_Percentage in the next line and from Y_Percent above. An overload for one does
// not take the others unless their full classes offer a conversion, and that cannot be seen from
// declarations alone.
class Y_Prozent;
class Y_Percentage;
class IEinheit;
class Y_Menge;
struct Y_EinheitenUmrechner;
struct Y_GUIUnitConverter;  // platform/trade/YEinheitenUmrechner.h
class IMWSTKey;             // platform/trade/YMWSTSystem.h
class Y_MWSTTabellenEntry;  // platform/trade/YMWSTSystem.h
class Y_MWSTTabelle;        // platform/trade/YMWSTSystem.h
class Y_MWSTSystem;
class Y_Rabatteintrag;  // platform/trade/YRabattschema.h
class Y_Rabattschema;
class Y_RabattStufe;  // platform/trade/YStaffelRabatt.h
class Y_StaffelRabatt;
class Y_ZuAbschlagBasis;  // platform/trade/YZuAbschlag.h
class Y_ZuAbschlag;
class Y_KundenRabatt;       // platform/trade/YZuAbschlag.h
class Y_Lieferart;          // platform/trade/YZuAbschlag.h
class Y_WarenGruppenRab;    // platform/trade/YZuAbschlag.h
class Y_Sicherheit;         // platform/trade/YZuAbschlag.h
class Y_Einbehalt;          // platform/trade/YZuAbschlag.h
class Y_KalkZuschlag;       // platform/trade/YKalkSchema.h
class Y_KalkZuschlagListe;  // platform/trade/YKalkSchema.h
class Y_FertZuschlag;       // platform/trade/YKalkSchema.h
class Y_KalkSchema;
class Y_KalkMaterialGemeinKosten;
class Y_KalkMaterialGemeinKostenListe;  // platform/trade/YKalkMaterialGemeinKosten.h
class Y_PreisDBSchema;
class Y_ObjektKalkulationSettings;      // platform/trade/YKalkulationSettings.h
class Y_OptKalkSettingsEntry;           // platform/trade/YKalkulationSettings.h
class Y_OptimierteKalkulationSettings;  // platform/trade/YKalkulationSettings.h
class Y_Skontoeintrag;                  // platform/trade/YSkontoZahlung.h
class Y_SkontoZahlung;
class Y_SkontoZahlungsExchangeContainerInfo;  // platform/trade/YSkontoZahlung.h
class Y_SingleParamFormel;
class Y_UC_Waehrungen;  // platform/trade/YGeldServer.h
class Y_UC_Einheiten;   // platform/trade/YGeldServer.h
class Y_Visitor;
class Y_VisitorBasis;              // platform/trade/YVisitor.h
class Y_DataVisitor;               // platform/trade/YVisitor.h
class Y_HtmlContentReporterBasis;  // platform/trade/YVisitor.h
class Y_FormatContext;
class Y_PictureSettings;
class Y_ReporterBasis;
class IWarenGruppe;           // platform/trade/YStammdaten.h
class IErloesKonto;           // platform/trade/YStammdaten.h
class IFIBUKostenStelle;      // platform/trade/YStammdaten.h
class IVertriebsGebiet;       // platform/trade/YStammdaten.h
class Y_Tour;                 // platform/trade/YStammdaten.h
class IKostenStelle;          // platform/trade/YStammdaten.h
class Y_TextSchema;           // platform/trade/YStammdaten.h
class IPosTextSchema;         // platform/trade/YStammdaten.h
class IBelegTextSchema;       // platform/trade/YStammdaten.h
class Y_UC_WarenGruppen;      // platform/trade/YStammdaten.h
class Y_UC_VertriebsGebiete;  // platform/trade/YStammdaten.h
class Y_UC_PosTextSchema;     // platform/trade/YStammdaten.h
class Y_UC_BelegTextSchema;   // platform/trade/YStammdaten.h
class Y_Nummernkreis;
struct Y_StdNummernkreis;            // platform/trade/YNummernkreis.h
struct Y_StdRomaKonfiguratorConfig;  // platform/trade/YNummernkreis.h
class Y_AuslieferungTour;
class ILand;         // platform/trade/IRegionalschema.h
class Y_UC_Land;     // platform/trade/IRegionalschema.h
class ISprache;      // platform/trade/IRegionalschema.h
class Y_UC_Sprache;  // platform/trade/IRegionalschema.h
class IRegionalschema;
class Y_AnschriftBase;  // platform/trade/YAnschrift.h
class Y_Anschrift;
class Y_ItKontakt;
class Y_ItKontaktListe;  // platform/trade/YItKontakt.h
class Y_GpToGpRelation;
class Y_GpToGpRelationList;  // platform/trade/YGpToGpRelation.h
class Y_Termin;
class Y_BelegTermin;
class Y_BelegTerminListe;     // platform/trade/YBelegTermin.h
struct Y_BelegTerminFactory;  // platform/trade/YBelegTermin.h
class Y_ZeitraumDef;
struct Y_DateHelper;  // platform/trade/YZeitraumDef.h
class Y_LieferInfo;
class Y_BankVerbindung;  // platform/trade/IMandant.h
class Y_TerminRegel;     // platform/trade/IMandant.h
class IMandant;
class Y_UC_Mandanten;  // platform/trade/IMandant.h
class Y_NachtragsText;
class Y_NachtragsTextListe;   // platform/trade/YNachtragsText.h
class Y_AlternativTextListe;  // platform/trade/YNachtragsText.h
class Y_ActivityStatus;
class Y_ActivityStatusListe;  // platform/trade/YActivityStatus.h
class Y_FreieFeldDefinition;  // platform/trade/YFreieFelder.h
class Y_FreieBoFelder;        // platform/trade/YFreieFelder.h
class Y_FreieFelderManager;   // platform/trade/YFreieFelder.h
class Y_ProjektVerzeichnis;
struct Y_ChangeVorgangProjectDirSettings;  // platform/trade/YProjektVerzeichnis.h
struct Y_ProjektVerzeichnisManager;        // platform/trade/YProjektVerzeichnis.h
class Y_DateiAblage;                       // platform/trade/YProjektVerzeichnis.h
class Y_ZahlungsEingang;                   // platform/trade/YServiceRecords.h
class Y_ServiceRecord;                     // platform/trade/YServiceRecords.h
struct Y_Modification;
class Y_UebTabEntry;           // platform/trade/YModification.h
struct Y_OptimierungSettings;  // platform/trade/YModification.h
class IReferenceInfo;
class Y_ServiceCallProcessor;
class Y_QuendObjInfoRef;
struct Y_YtradeModulHelper;
class Y_QuendQueryBasis;             // platform/trade/YQuendQuery.h
class Y_QuendServiceQuery;           // platform/trade/YQuendQuery.h
struct Y_QuendQueryFactory;          // platform/trade/YQuendQuery.h
class Y_QuendQueryExecutionManager;  // platform/trade/YQuendQuery.h
class Y_MsgConnection;
class Y_MsgConnectionListe;          // platform/trade/YMsgConnection.h
class Y_MsgConnectionListErsteller;  // platform/trade/YMsgConnection.h
class Y_MsgItemRefDatenErsteller;    // platform/trade/YMsgConnection.h
class Y_EmpfaengerTextMarken;        // platform/trade/YMsgConnection.h
class Y_MsgRecipientErmittler;       // platform/trade/YMsgConnection.h
struct Y_DatenExportHelper;
struct Y_ErpDatenExportHelper;  // platform/trade/YErpDatenExport.h
class Y_ErpDatenExcelReporter;  // platform/trade/YErpDatenExport.h
struct Y_ExcelReporter;         // platform/trade/YErpDatenExport.h
class Y_XmlExportTags;          // platform/trade/YDataXmlWriter.h
class Y_XmlExportEnumValues;    // platform/trade/YDataXmlWriter.h
class Y_DataXmlWriter;
class Y_GaebDataXmlWriter;  // platform/trade/YDataXmlWriter.h
class Y_CsvExportSettings;  // platform/trade/YCsvSettings.h
class Y_XFieldValueFiller;
class Y_AtAnbauType;
class Y_BerModus;
// From here to Y_PisPosStatistik the paths given lie in platform/calc. YBerModus.h completes this
// class and the list after it.
class Y_TechnikBerModus;     // platform/calc/YBerModus.h
class Y_TechnikBerModiList;  // platform/calc/YBerModus.h
class Y_ArbeitsZeit;
class Y_EinzelZeit;
class Y_RuestZeitTabelle;  // platform/calc/IVorgabeZeiten.h
class IVorgabeZeiten;
class Y_UC_VorgabeZeiten;  // platform/calc/IVorgabeZeiten.h
class Y_ArtikelZeitBerechner;
class Y_ArtikelKalkulierer;
class Y_DBPreisBerechner;
class Y_MengenFormel;
class Y_MassFormel;         // platform/calc/YMengenFormel.h
class Y_MassFormelListe;    // platform/calc/YMengenFormel.h
struct Y_ArtikelDimAnzahl;  // platform/calc/YMengenFormel.h
struct Y_ArtikelDimBreite;  // platform/calc/YMengenFormel.h
struct Y_ArtikelDimHoehe;   // platform/calc/YMengenFormel.h
struct Y_ArtikelDimTiefe;   // platform/calc/YMengenFormel.h
struct Y_PreisVar;          // platform/calc/YLvPreisFormel.h
class Y_LvPreisFormel;
struct Y_FormelBerechner;     // platform/calc/YLvPreisFormel.h
struct Y_TabellenPreisValue;  // platform/calc/YPreisTabelle.h
class Y_PreisTabelle;
class Y_PreisTabellenFormel;                // platform/calc/YPreisTabelle.h
class Y_PreisTabellenLookUpResult;          // platform/calc/YPreisTabelle.h
struct Y_PreisTabellenAusfuehrungsChooser;  // platform/calc/YPreisTabelle.h
class Y_ModulHelper;
struct Y_AuswertBasisManager;   // platform/calc/YModulHelper.h
struct Y_ArtikelMehrfachpreis;  // platform/calc/YModulHelper.h
class Y_MaterialPreis;
class Y_MaterialPreise;     // platform/calc/YMaterialPreis.h
class Y_FremdSystemPreise;  // platform/calc/YMaterialPreis.h
class Y_StcklistenArtikel;  // platform/calc/YStueckListe.h
class Y_StueckListe;
class Y_ArtikelBAnweisung;
class Y_CETextZuordnung;               // platform/calc/YZuordnung.h
class Y_MerkmalZuordnung;              // platform/calc/YZuordnung.h
class Y_MerkmalZuordnungListe;         // platform/calc/YZuordnung.h
class Y_DataImportSettings;            // platform/calc/YDataSettings.h
class Y_DataExportSettings;            // platform/calc/YDataSettings.h
class Y_BelegTransferOptions;          // platform/calc/YTransferBelegSettings.h
class Y_TransferBelegExportSettings;   // platform/calc/YTransferBelegSettings.h
class Y_TransferBelegImportSettings;   // platform/calc/YTransferBelegSettings.h
class Y_AufmassExportSettings;         // platform/calc/YAufmassSettings.h
class Y_AufmassImportSettings;         // platform/calc/YAufmassSettings.h
class Y_ERechnungDeExportSettings;     // platform/calc/YExportSettings.h
class Y_ERechnungItExportSettings;     // platform/calc/YExportSettings.h
class Y_VekaIpsExportSettings;         // platform/calc/YExportSettings.h
class Y_LeistungserklaerungsSettings;  // platform/calc/YExportSettings.h
class Y_WindlastSettings;              // platform/calc/YExportSettings.h
class Y_TransferBelegHeader;
struct Y_BelegTransferHelper;  // platform/calc/YTransferBelegHeader.h
class Y_BelegAufmassHeader;    // platform/calc/YBelegAufmass.h
struct Y_BelegAufmassHelper;   // platform/calc/YBelegAufmass.h
class Y_AufmassProjektReader;  // platform/calc/YBelegAufmass.h
class Y_AddDataRef;            // platform/calc/YAufmassData.h
class Y_AddDataRefs;           // platform/calc/YAufmassData.h
class Y_AufmassStkData;        // platform/calc/YAufmassData.h
class Y_AufmassPosData;        // platform/calc/YAufmassData.h
class Y_BatchImportPosData;    // platform/calc/YAufmassData.h
class Y_PositionsStatistik;
class Y_BelegStatistik;
class Y_PisPosStatistik;  // platform/calc/YBelegStatistik.h
// From here to Y_AtTransferBelegSrc no name carries a path. They are classes and not C++ enums: an
// enum declared with its underlying type would have a known size, but a member of one of these
// types needs the full class first.
class Y_AtQuendIdentity;
class Y_AtProgressStatus;
class Y_AtEinsatzBereich;
class Y_AtWindlastWerte;
class Y_AtLuftdurchlaessigkeitsWerte;
class Y_AtSchlagregenDichtheitWerte;
class Y_At3rdPartyServiceProvider;
class Y_AtRundung;
class Y_AtMWSTBerechnungsArt;
class Y_AtKdRabBerechnungsArt;
class Y_AtKalkZuschlagArt;
class Y_AtZahlungsReferenzErmittlung;
class Y_AtUmlageArt;
class Y_AtUmsatzAnalyseArt;
class Y_AtZuAbschlagsArt;
class Y_AtPositionStatus;
class Y_AtBelegUebernahmeStatus;
class Y_AtBAStatus;
class Y_AtVertragStatus;
class Y_AtLieferStatus;
class Y_AtAbrechnungStatus;
class Y_AtGutschriftsStatus;
class Y_AtBetriebsStatus;
class Y_AtBelegKontoZahlung;
class Y_AtBelegStatus;
class Y_AtBelegMeldeStatus;
class Y_AtBelegDruckStatus;
class Y_AtWorkFlowFault;
class Y_AtVorgangAbrechnungsArt;
class Y_AtPresence;
class Y_AtQorvModulKombination;
class Y_AtPosTyp;
class Y_AtPositionsArt;
class Y_AtVerbindungsArt;
class Y_AtGpToGpRelationType;
class Y_AtTerminArt;
class Y_AtZeitraum;
class Y_AtAbfrageZeitraum;
class Y_AtBelegTerminArt;
class Y_AtFreiesFeldTyp;
class Y_AtOptimierungsStufe;
class Y_AtPositionsKomponente;
// Written with "Vk", while Y_AtVKBelegArt above has "VK". Case counts in C++, and a misspelled
// declaration compiles as one more class that nobody defines; the error appears only where the
// class is used.
class Y_AtVkBelegKomponente;
class Y_AtGpKomponente;
class Y_AtSqlExportKomponente;
class Y_AtLangtextExportFormat;
class Y_AtPictureExportFormat;
class Y_AtPictureExportKind;
class Y_AtAufmassObjAction;
class Y_AtCsvSeparator;
class Y_AtArtikelPreisBasis;
class Y_AtTextBasis;
class Y_AtMengenBasis;
class Y_AtZubehoerPreisDarst;
class Y_AtVermassungsArt;
class Y_AtABerModi;
class Y_AtMassZugriff;
class Y_AtPreisPart;
class Y_AtArtikelArt;
class Y_AtTransferBelegSrc;
namespace Y_RTFTextGeneration {
// Belongs to the namespace, so other code writes Y_RTFTextGeneration::Y_RTFTextForm. The
// definition must stand in the same namespace; outside it, it would be a different class and this
// one would stay incomplete.
class Y_RTFTextForm;
class Y_RTFFormProcessor;
}  // namespace Y_RTFTextGeneration
namespace Y_QuendPrinting {
// The namespace keeps these short names apart from the global ones: Y_QuendPrinting::Y_RTFText and
// a global class of that name would be two types.
class Y_RTFText;
class Y_UnitValue;
class Y_DateValue;
class Y_PercentValue;
}  // namespace Y_QuendPrinting
// Declared outside both namespaces, since a declaration inside one would name another class. With
// just the name, platform headers can pass it by reference or pointer without including a header
// of the model, so the platform does not come to depend on it.
class Y_VkVorgang;  // of the model: IReferenceInfo hands it on
