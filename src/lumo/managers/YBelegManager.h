#pragma once
#include "lumo/fwd.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YObject.h"
#include "platform/trade/YServiceRecords.h"

class Y_PartnerPreise;

// What entries, totals lines and the host need while a document is edited. A null argument gives false or null.
class Y_BelegManager : public IObject {
  Y_CLASS(Y_BelegManager)
  using Position = std::unique_ptr<IPositionEntry>;

  // New entries from old ones, for the table or the owner but not yet in it. What could not be prepared is reported.
  static Position CreatePositionsKopie(Y_PosTab* posTab, const IPositionEntry* quelle);
  static Position CreatePositionsKopie(Y_PosTab* posTab, const IPositionEntry* quelle,
                                       const Y_LumoCopySettings& settings);
  static Position CreatePositionsKopie(Y_PosTab* posTab, const IPositionEntry* quelle,
                                       const Y_LumoCopySettings& settings, Y_PartnerPreise& preise);  // of many
  static Position CreatePositionsKopieFromKonstruktionsVarEntry(Y_PosTab* posTab, const IPositionEntry* quelle,
                                                                const Y_LumoCopySettings& settings);
  static Position CreatePositionsKopieFromSumZubehoerEntry(Y_PosTab* posTab, const IPositionEntry* quelle,
                                                           const Y_LumoCopySettings& settings);
  static Position CreatePositionsKopieForFertigung(Y_PosTab* posTab, const IPositionEntry* quelle);
  static Position CreatePositionsDuplikat(Y_PosTab* posTab, const IPositionEntry* quelle);
  static bool MakeDuplikat(IPositionEntry& kopie);  // of one that has the id of its source; it is for the same table
  static Position CreatePositionsSplit(Y_PosTab* posTab, const IPositionEntry* quelle);  // still with all pieces
  // The source loses the pieces that the new position gets; after a failure it is as it was.
  static Position SplittPosition(Y_PosTab* posTab, IPositionEntry* quelle, int stueck, Y_Error& error);
  static Position SplittPosition(Y_PosTab* posTab, IPositionEntry* quelle, const Y_Kid_Array& stuecke, Y_Error& error);
  static std::unique_ptr<IZubehoerEntry> CreateZubehoerKopie(IPositionEntry* owner, const IZubehoerEntry* quelle);
  static std::unique_ptr<IZubehoerEntry> CreateZubehoerKopieFromSumFolgeZubehoerEntry(IPositionEntry* owner,
                                                                                      const IZubehoerEntry* quelle);
  static std::unique_ptr<IFolgeZubehoerEntry> CreateFolgeZubehoerKopie(IZubehoerEntry* owner,
                                                                       const IFolgeZubehoerEntry* quelle);
  // These two keep the id.
  static Position ConvertAnbauEntryToTechnikArtikelEntry(Y_PosTab* posTab, const IPosExtensionEntry* anbau);
  static Position ConvertSumPosTabEntryToArtikelEntry(Y_PosTab* posTab, const IPositionEntry* summe);
  static bool CanPosBeUsedForSummierteDarstellung(const IPositionEntry* position);

  // Data that the technique module keeps for an entry
  static bool DeleteServiceBasedEntry(IWorkSpace* workSpace, Y_AnbauEntry* entry, Y_Error& error);
  static bool DeleteServiceBasedEntry(IWorkSpace* workSpace, Y_TechnikArtikelEntry* entry, Y_Error& error);
  static bool DeleteServiceBasedEntry(IWorkSpace* workSpace, IPosTabEntry* entry, Y_Error& error);
  static bool DuplicateServiceBasedEntry(IWorkSpace* workSpace, Y_AnbauEntry* entry, Y_Error& error);
  static bool DuplicateServiceBasedEntry(IWorkSpace* workSpace, Y_TechnikArtikelEntry* entry, Y_Error& error);
  static bool DuplicateServiceBasedEntry(IWorkSpace* workSpace, Y_BelegEinstellungAnbautenEntry* entry, Y_Error& error);
  static bool DuplicateServiceBasedEntry(IWorkSpace* workSpace, IPosTabEntry* entry, Y_Error& error);
  static bool ExportServiceBasedEntry(IWorkSpace* workSpace, const Y_AnbauEntry* entry, Y_TechnikPosStatus& status,
                                      Y_Error& error);
  static bool ExportServiceBasedEntry(IWorkSpace* workSpace, const Y_TechnikArtikelEntry* entry,
                                      Y_TechnikPosStatus& status, Y_Error& error);
  static bool ExportServiceBasedEntry(IWorkSpace* workSpace, const Y_BelegEinstellungAnbautenEntry* entry,
                                      Y_TechnikPosStatus& status, Y_Error& error);
  static bool ImportServiceBasedEntry(IWorkSpace* workSpace, Y_AnbauEntry* entry, Y_Error& error);
  static bool ImportServiceBasedEntry(IWorkSpace* workSpace, Y_TechnikArtikelEntry* entry, Y_Error& error);
  static bool ImportServiceBasedEntry(IWorkSpace* workSpace, Y_BelegEinstellungAnbautenEntry* entry, Y_Error& error);

  // Print texts of the fixed lines, added in the partner's and the company's language. False: an unknown one, reported.
  using Text = Y_MultiLanguageRTFText&;
  using IsoCode = const Y_LStringW&;
  static bool GetBruttoSummenText(Text text, IsoCode gp, IsoCode mandant);
  static bool GetNettoSummenText(Text text, IsoCode gp, IsoCode mandant);
  static bool GetRundungsText(Text text, IsoCode gp, IsoCode mandant);
  static bool GetPositionsSummenText(Text text, IsoCode gp, IsoCode mandant);
  static bool GetPositionsSummenUnrabattiertText(Text text, IsoCode gp, IsoCode mandant);
  static bool GetZuZahlenderBetragText(Text text, IsoCode gp, IsoCode mandant);
  static bool GetZuErstattenderBetragText(Text text, IsoCode gp, IsoCode mandant);
  static bool GetRabattSummeJeWgText(Text text, const IWarenGruppe* warenGruppe, IsoCode gp, IsoCode mandant);
  static bool GetZahlBetragJeMwstText(Text text, const IMWSTKey* mwstKey, IsoCode gp, IsoCode mandant);
  static bool GetSeitenUmbruchText(Text text, IsoCode gp, IsoCode mandant);

  // What the host's article chooser may offer for a new entry. False: the document takes no such entry.
  static bool GetAnbautenChooseOptions(const Y_PosTab* posTab, int& anzahl, Y_String_Array& options);
  static bool GetArtikelChooseOptions(const Y_PosTab* posTab, int& anzahl, Y_String_Array& options);
  static bool GetBezogenePosChooseOptions(const Y_PosTab* posTab, int& anzahl, Y_String_Array& options);
  static bool GetFolgeZubehoerChooseOptions(const Y_PosTab* posTab, int& anzahl, Y_String_Array& options);
  static bool GetKonstruktionsChooseOptions(const Y_PosTab* posTab, int& anzahl, Y_String_Array& options);
  static bool GetSumZubehoerChooseOptions(const Y_PosTab* posTab, int& anzahl, Y_String_Array& options);
  static bool GetZubehoerChooseOptions(const Y_PosTab* posTab, int& anzahl, Y_String_Array& options);

  // What holds in a document: the own value, else its default. A replaced VAT key leaves a hint in the collector.
  static Y_ID GetResultingMwstKey(const Y_ID& key, const Y_ID& standard);
  static bool GetResultingMwstProzent(const Y_MwstSettings* settings, const Y_ID& key, Y_Prozent& prozent);
  static Y_Prozent GetResultingMwstProzent(const Y_MwstSettings* settings, const Y_ID& key);  // 0 % where that fails
  static bool GetResultingMwstSettings(const Y_MwstSettings* settings, Y_ID& key, Y_ID& key2, Y_Error& hints);
  static bool GetResultingMwstSettings(const Y_MwstSettings* settings, Y_ID& key, Y_Error& hints);
  // While there is one rate, lines have its key also as their second one. Nobody has chosen that: under settings with
  // two it gives way to their standard one.
  static Y_ID GetUngewaehltenMwstKey2(const Y_MwstSettings& settings);  // none with two rates
  static bool GetResultingMwstSettings(Y_MwstSettings* settings, const Y_Prozent& prozent, Y_ID& key,
                                       Y_Error& error);  // adds a key for an unknown rate
  static bool GetResultingErloesKonto(const Y_PosTab* posTab, const Y_ID& kid, Y_ID& result);
  static bool GetResultingErloesKonto(const Y_SumTab* sumTab, const Y_ID& kid, Y_ID& result);
  static bool GetResultingErloesKonto(const IBeleg* beleg, const Y_ID& kid, Y_ID& result);
  static bool GetResultingKostenStelle(const Y_PosTab* posTab, const Y_ID& kid, Y_ID& result);
  static bool GetResultingKostenStelle(const Y_SumTab* sumTab, const Y_ID& kid, Y_ID& result);
  static bool GetResultingKostenStelle(const IBeleg* beleg, const Y_ID& kid, Y_ID& result);
  // Here the setting, which may be null, wins over the entry's own value.
  static bool GetResultingPosPreisBasis(const Y_BelegEinstellung* einstellung, const Y_AtArtikelPreisBasis& standard,
                                        Y_AtArtikelPreisBasis& result);
  static bool GetResultingZubPreisBasis(const Y_BelegEinstellung* einstellung, const Y_AtArtikelPreisBasis& standard,
                                        Y_AtArtikelPreisBasis& result);
  static bool GetResultingZuschPreisDarst(const Y_BelegEinstellung* einstellung, const Y_AtZubehoerPreisDarst& standard,
                                          const Y_AtZubehoerPreisDarst& ersatz, Y_AtZubehoerPreisDarst& result);

  // The totals table
  static bool CanChangeAbzRechnungsBetrag(const ISumTabEntry*) { return false; }  // it is what the invoice billed
  static bool CanEnableGewaehrleistungsEinbehaltCreation(const Y_SumTab* sumTab);
  static bool CanEnableSicherheitsEinbehaltCreation(const Y_SumTab* sumTab);
  // Its down-payment lines deduct what was really paid for their invoices, or nothing.
  static bool VerrechneZahlungsEingaenge(Y_SumTab* sumTab, const Y_ZahlungsEingangsListe& eingaenge,
                                         bool mitDruckTexten);
};
