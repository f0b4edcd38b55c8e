#pragma once
#include "lumo/fwd.h"
#include "platform/calc/YModulHelper.h"
#include "platform/core/XDataType.h"
#include "platform/core/YObjSet.h"

// Master data that are known by id and by short name: K(name by id, id by short name, server)
#define Y_LUMO_KURZBEZEN(K) \
  K(GetErloeskontoKurzBez, GetErloeskontoByKurzBez, YGetErloesKontenServer) \
  K(GetFibuKostenStelleKurzBez, GetFibuKostenStelleByKurzBez, YGetFIBUKostenStelleServer) \
  K(GetProvisionsGruppeKurzBez, GetProvisionsGruppeByKurzBez, YGetProvisionsGruppenServer) \
  K(GetRabattGruppeKurzBez, GetRabattGruppeByKurzBez, YGetRabattGruppenServer) \
  K(GetWarenGruppeKurzBez, GetWarenGruppeByKurzBez, YGetWarenGruppenServer)

// Master data that can be read anew: R(operation, server)
#define Y_LUMO_RELOADS(R) \
  R(ReloadArbeitsplaetze, YGetVorgabeZeitenServer) \
  R(ReloadDatengeber, YGetDatengeberServer) \
  R(ReloadDbSchema, YGetPreisDBSchemaServer) \
  R(ReloadEinheiten, YGetEinheitenServer) \
  R(ReloadErloesKonten, YGetErloesKontenServer) \
  R(ReloadFibuKostenstellen, YGetFIBUKostenStelleServer) \
  R(ReloadKalkulationsschema, YGetKalkSchemaServer) \
  R(ReloadKostenstellen, YGetKostenStellenServer) \
  R(ReloadMwstKeys, YGetMWSTKeySystemServer) \
  R(ReloadProvisionsgruppen, YGetProvisionsGruppenServer) \
  R(ReloadRabattSchema, YGetRabattSchemaServer) \
  R(ReloadRabattgruppen, YGetRabattGruppenServer) \
  R(ReloadRegionalSchema, YGetRegionalschemaServer) \
  R(ReloadRuestZeiten, YGetRuestZeitenServer) \
  R(ReloadVertriebsgebiet, YGetVertriebsGebietServer) \
  R(ReloadWarengruppen, YGetWarenGruppenServer)

// What the whole library needs now and then.
class Y_LumoHelper : public Y_ModulHelper {
 public:
  // How messages name an object. The short form leaves out the article of a position and the owner of any other entry.
  static Y_LStringW GetPosTabEntryIdentification(const IPosTabEntry* entry, bool kurz = false);
  static Y_LStringW GetIdentification(const IPositionEntry* entry, bool kurz);
  static Y_LStringW GetIdentification(const IZubehoerEntry* entry, bool kurz);
  static Y_LStringW GetIdentification(const IFolgeZubehoerEntry* entry, bool kurz);
  static Y_LStringW GetIdentification(const IPosExtensionEntry* entry, bool kurz);
  static Y_LStringW GetSumTabEntryIdentification(const ISumTabEntry* entry);
  static Y_LStringW GetAbzTabEntryIdentification(const IAbzTabEntry* entry);
  static Y_LStringW GetLvTabEntryIdentification(const ILvTabEntry* entry);
  static Y_LStringW GetUebTabEntryIdentification(const Y_UebTabEntry* entry);
  static Y_LStringW GetBelegIdentification(const IBeleg* beleg);
  static Y_LStringW GetJournalKundenDescription(const Y_VkVorgang* vorgang);
  static Y_LStringW GetJournalVorgangDescription(const Y_VkVorgang* vorgang);

  // Null when unknown; "no entry" and "all" have their texts
#define Y_GETTER(KurzBez, ByKurzBez, Server)    \
  static X_String KurzBez(const Y_ID& kid);     \
  static X_Id ByKurzBez(const Y_LStringW& kurzBez);
  Y_LUMO_KURZBEZEN(Y_GETTER)
#undef Y_GETTER
#define Y_GETTER(Reload, Server) static bool Reload();
  Y_LUMO_RELOADS(Y_GETTER)
#undef Y_GETTER

  static IWorkSpace* GetDefaultWorkSpace();           // of the use case "Y_Uc_Lumo_Bp"; null: there is none
  static void InitLokalWorkSpace(IWorkSpace& lokal);  // gives it the database and the user of that one, if any
  static Y_LStringW ToString(double wert, const IEinheit* einheit);
  static X_Bool GetTraceSettingMultiUserAccess() { return {}; }  // null: there is no such setting

  // What the sibling modules know. Null or false: no workspace, or a failure, which is reported.
  static X_String GetArtikelKey(IWorkSpace* workSpace, const Y_ID& kid);
  static X_String GetCETextKey(IWorkSpace* workSpace, const Y_ID& kid);
  static X_String GetInputsvcEntryKey(IWorkSpace* workSpace, const Y_ID& kid);
  static X_String GetGpKey(IWorkSpace* workSpace, const Y_ID& kid);
  static bool GetAufmassExportDir(IWorkSpace* workSpace, Y_FileName& directory);
  static bool GetAufmassImportDir(IWorkSpace* workSpace, Y_FileName& directory);
  static bool GetTransferImportDir(IWorkSpace* workSpace, Y_FileName& directory);
  static bool GetTechnikKey(IWorkSpace* workSpace, const X_Id& kid, const X_String& key, Y_TechnikModulKey& modulKey);
  static bool SupportsAuswertArt(IWorkSpace* workSpace, const Y_TechnikModulKey& modulKey,
                                 const Y_TechnikAuswertArt& art);
  static bool SupportsDatengeberBestellung(IWorkSpace* workSpace, const Y_ID& datengeber);
  static bool GetText(IWorkSpace* workSpace, const Y_ID& kid, const Y_String_Set& sprachen,
                      Y_MultiLanguageRTFText& text);
  static bool GetText(IWorkSpace* workSpace, const Y_ID& kid, const Y_LStringW& sprache, Y_SingleLanguageRTFText& text);
  static bool GetText(IWorkSpace* workSpace, const Y_ID& kid, const Y_LStringW& sprache, Y_ArchiveRef& text);
  static bool GetCEText(IWorkSpace* workSpace, const Y_ID& kid, const Y_LStringW& sprache, Y_ArchiveRef& erster,
                        Y_ArchiveRef& zweiter);  // the second only where the text has two parts
  static std::unique_ptr<Y_PreisTabelle> LoadPreisTabelle(const X_Id& kid, Y_Error& error);
  static std::unique_ptr<Y_PreisTabelle> LoadPreisTabelle(const X_String& kurzBez, Y_Error& error);
  static bool GetEmptyMultiLanguageText(const IPosTabEntry* entry, Y_MultiLanguageRTFText& text);  // in its languages

  // For the entry screens of the host. erfasst: the entry was made in spite of what the log says.
  static bool ChooseGaebX83File(Y_FileName& file);
  static bool EditMengenFormel(Y_LStringW& formel, wchar_t decSeparator, const Y_LStringW& dialogText);
  static void ReportPositionsErfassungsLog(const Y_ErrorLog& log, bool erfasst);
  static void ReportZubehoerErfassungsLog(const Y_ErrorLog& log, bool erfasst);
  static void ReportFolgeZubehoerErfassungsLog(const Y_ErrorLog& log, bool erfasst);
  static void ReportZuschlagsFaktorErfassungsLog(const Y_ErrorLog& log, bool erfasst);
  static void ReportKonstruktionsAnpassungsLog(const Y_ErrorLog& log, bool erfasst);
  static void ReportNeuAuswertungsLog(const Y_ErrorLog& log, bool erfasst);
  static bool ShowUpdateMenge(const IPosTabEntry* entry);  // whether the screen offers that update
  static bool ShowUpdatePreis(const IPosTabEntry* entry) { return entry != nullptr; }
  static bool ShowUpdateText(const IPosTabEntry* entry);
};

// The answer of a visit; after one that failed, the reasons name what was visited.
bool YNamed(bool ok, Y_Error& error, const IPosTabEntry* visited);
bool YNamed(bool ok, Y_Error& error, const ISumTabEntry* visited);
bool YNamed(bool ok, Y_Error& error, const IAbzTabEntry* visited);
bool YNamed(bool ok, Y_Error& error, const ILvTabEntry* visited);
bool YNamed(bool ok, Y_Error& error, const IBeleg* visited);
bool YFail(Y_Error& error, const Y_LStringW& key, const IPosTabEntry& entry);  // whose name the text has
