/*
 * Puts the questions that the library has for its sibling modules behind typed calls, and gives
 * out the providers of those modules. Callers pass a workspace and ids or keys and get a bool and
 * filled outputs. For several operations true means only that the module answered, so an output
 * that may be missing from the answer has to be set to a sensible value before the call. The free
 * functions below find a module or start it, and the protected overrides let the base class use
 * them too.
 */
#pragma once
#include "lumo/fwd.h"
#include "platform/core/XDataType.h"
#include "platform/trade/YServiceCallProcessor.h"
#include "platform/trade/YServiceRecords.h"

// The way to all sibling modules of the host. The static operations each ask one service: those with a collector put
// the reasons of a failure there, the others tell the active error handler. Outputs change only on success.
class Y_LumoServiceCallProcessor : public Y_ServiceCallProcessor {
  Y_CLASS(Y_LumoServiceCallProcessor)
  using Y_ServiceCallProcessor::Y_ServiceCallProcessor;

  // Process administration
  static bool ExistsBeleg(IWorkSpace* workSpace, const Y_ID& beleg);
  // True with a null formular means that this kind of document uses no form of its own, or that
  // none is named.
  static bool GetBelegPosTxtSchema(IWorkSpace* workSpace, const Y_AtVKBelegArt& art, X_Id& formular);
  // The three texts are set together or not at all.
  static bool GetBelegCasesvcStati(IWorkSpace* workSpace, const Y_ID& beleg, Y_LStringW& druckStatus,
                                   Y_LStringW& meldeStatus, Y_LStringW& belegStatus, Y_Error& error);
  // True does not mean that error is empty: single fields that could not be read are reported
  // there, while the others are delivered.
  static bool GetFreieFeldDatenZumBeleg(IWorkSpace* workSpace, const Y_ID& beleg, Y_FreieBoFelder& felder,
                                        Y_Error& error);
  static bool GetFreieFeldDatenZumVorgang(IWorkSpace* workSpace, const Y_ID& vorgang, Y_FreieBoFelder& felder,
                                          Y_Error& error);
  static bool GetKundenBonitaet(IWorkSpace* workSpace, const X_Id& kunde, Y_KundenBonitaet& bonitaet);
  // Needs both the dates and the tour in the answer; if either cannot be read, the result is
  // false.
  static bool GetPlanungsDatenZumBeleg(IWorkSpace* workSpace, const Y_ID& beleg, Y_BelegPlanung& planung,
                                       Y_Error& error);
  // A single payment without its document or its amount makes the result false for the whole list.
  static bool GetZahlungsEingaengeZumVorgang(IWorkSpace* workSpace, const Y_ID& vorgang,
                                             Y_ZahlungsEingangsListe& eingaenge);
  static bool GetVorgangsKontoReport(IWorkSpace* workSpace, const Y_VkVorgang* vorgang, Y_Report& report);

  // Business partners. One who exists but is not available gives his id, and false when he must be available.
  static bool ExistsGp(IWorkSpace* workSpace, const Y_LStringW& key, Y_ID& gp, bool mustBeAvailable);
  // This and the next two ask the same as ExistsGp, but name the role that the partner must be
  // asked for.
  static bool ExistsKunde(IWorkSpace* workSpace, const Y_LStringW& key, Y_ID& gp, bool mustBeAvailable);
  static bool ExistsLieferant(IWorkSpace* workSpace, const Y_LStringW& key, Y_ID& gp, bool mustBeAvailable);
  static bool ExistsVertreter(IWorkSpace* workSpace, const Y_LStringW& key, Y_ID& gp, bool mustBeAvailable);
  static bool GetGpObjInfo(IWorkSpace* workSpace, const Y_ID& gp, int options, Y_QuendObjInfo& info);
  // When the answer holds no settings the result is still true and einstellungen keeps what it
  // had.
  static bool GetKundenBelegEinstellungen(IWorkSpace* workSpace, const X_Id& kunde, X_Blob& einstellungen);
  static bool SaveKundenBelegEinstellungen(IWorkSpace* workSpace, const X_Id& kunde, const X_Blob& einstellungen);
  // An answer without a list is a success that leaves merkmale as it was.
  static bool GetKundenMerkmale(IWorkSpace* workSpace, const X_Id& kunde, Y_MerkmalZuordnungListe& merkmale);
  // True does not promise a supplier: if the answer names none, lieferant keeps its former value,
  // so set it to null before the call.
  static bool GetLieferantForDatengeber(IWorkSpace* workSpace, const Y_ID& datengeber, X_Id& lieferant, Y_Error& error);

  // Data entry and articles
  static bool IsTechnikKeySupported(IWorkSpace* workSpace, const Y_TechnikModulKey& key);
  // The remark is optional in the answer; true may leave bemerkung unchanged.
  static bool GetGrunddatenBemerkungen(IWorkSpace* workSpace, const Y_TechnikModulKey& key,
                                       const Y_ArchiveRef& grunddaten, Y_LStringW& bemerkung);
  static bool GetPreisTabellenText(IWorkSpace* workSpace, const Y_LStringW& key, const Y_LStringW& formel,
                                   Y_MultiLanguageRTFText& text);

  // Production, letters and planning
  static bool GetBetriebsAuftragsAufteilungsVorschrift(IWorkSpace* workSpace, Y_BelegAufteilungsVorschrift& vorschrift);
  // Takes the process by its key as text, whereas GetBriefeZumVorgang takes its id.
  static bool GetFertigungsAuftraegeZumVorgang(IWorkSpace* workSpace, const Y_LStringW& vorgang,
                                               Y_ObjArray<Y_QuendObjInfo>& auftraege);
  static bool GetFertigungsAuftragsReport(IWorkSpace* workSpace, const Y_ID& kid, const Y_LStringW& key,
                                          Y_Report& report);
  static bool GetBriefeZumVorgang(IWorkSpace* workSpace, const Y_ID& vorgang, Y_ObjArray<Y_QuendObjInfo>& briefe);
  static bool GetKapaAuftragsReport(IWorkSpace* workSpace, const Y_ID& kid, const Y_LStringW& key, Y_Report& report);
  static bool GetMawiAuftragsReport(IWorkSpace* workSpace, const Y_ID& kid, const Y_LStringW& key, Y_Report& report);

 protected:
  // Both overrides only pass on to the free functions below, so modules that the base class asks
  // for are started by the same rules.
  IForeignServiceProvider* GetOstraModulServiceProvider(IWorkSpace* workSpace, const Y_LStringW& modul,
                                                        Y_Error& error) override;
  IForeignServiceProvider* GetOstraRemoteServiceProvider(IWorkSpace* workSpace, const Y_LStringW& modul,
                                                         Y_Error& error) override;
};

Y_LStringW GetModulName();  // by which the sibling modules know this library
// A module is initialised or connected at its first use. Null: see the error.
IForeignServiceProvider* GetForeignServiceProvider(const Y_LStringW& name, Y_Error& error);
// The workspace serves only to request the connection; for a module that is already registered it
// is not used.
IForeignServiceProvider* GetRemoteServiceProvider(const Y_LStringW& name, Y_Error& error, IWorkSpace* workSpace);
IForeignServiceProvider* GetInputsvcServiceProvider(Y_Error& error);
IForeignServiceProvider* GetPartysvcServiceProvider(Y_Error& error);
IForeignServiceProvider* GetCasesvcServiceProvider(Y_Error& error);
