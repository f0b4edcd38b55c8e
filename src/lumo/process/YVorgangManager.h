#pragma once
#include "lumo/fwd.h"
#include "lumo/process/YBelegFolge.h"
#include "platform/core/XDataType.h"
#include "platform/core/YObjSet.h"
#include "platform/core/YObject.h"
#include "platform/core/YPtrArray.h"

// The workflow of a process: which documents may be made, from which others, and what they begin with. Rules answer
// from the references of the process and read only the documents that they deliver. Without a process, a document or a
// position, everything answers false or null.
class Y_VorgangManager : public IObject {
  Y_CLASS(Y_VorgangManager)
  explicit Y_VorgangManager(IWorkSpace* workSpace = nullptr) : m_workSpace(workSpace) {}
  static Y_LStringW GetKennungVorgangsGp() { return L"vorgangsgp"; }
  using Vorgang = const Y_VkVorgang*;

  // Which kinds of documents may be created now
  static bool CanEnableAnfrageCreation(Vorgang vorgang) { return vorgang; }
  static bool CanEnableAngebotCreation(Vorgang vorgang) { return vorgang; }
  static bool CanEnableAuftragCreation(Vorgang vorgang) { return vorgang; }
  static bool CanEnableGutschriftCreation(Vorgang vorgang) { return vorgang; }
  static bool CanEnableTransferBelegCreation(Vorgang vorgang) { return vorgang; }
  static bool CanEnableVertragCreation(Vorgang vorgang);
  static bool CanEnableHauptAuftragCreation(Vorgang vorgang);
  static bool CanBeCreatedBeside(const Y_AtVKBelegArt& vorhandener, const Y_AtVKBelegArt& neuer);
  static bool CanEnableLeistungsVerzeichnisCreation(Vorgang vorgang);
  static bool CanEnableLvAbrechnungCreation(Vorgang vorgang);
  static bool CanEnableLieferscheinCreation(Vorgang vorgang);
  static bool CanEnableRechnungCreation(Vorgang vorgang);
  static bool CanEnableBuergschaftsRechnungCreation(Vorgang vorgang);
  static bool CanEnableAbschlagsZahlungCreation(Vorgang vorgang, bool posBezogen);
  static bool CanEnableTeilRechnungCreation(Vorgang vorgang);
  static bool CanEnableSchlussRechnungCreation(Vorgang vorgang);
  static bool CanEnableBetriebsAuftragCreation(Vorgang vorgang);
  static bool CanEnableBestellungCreation(Vorgang vorgang);
  static bool CanEnableAustauschBelegCreation(Vorgang vorgang);

  // What a new document can refer to: a list sorted by number, or the ids of it
  static bool ErmittleBezugsAngeboteFuerAusgehendeAnfrage(Vorgang vorgang, Y_ShortBelegListe& belege);
  static bool ErmittleBezugsAngeboteFuerAusgehendeAnfrage(Vorgang vorgang, Y_Kid_Set& belege);
  static bool ErmittleBezugsAuftraegeFuerAusgehendeBestellung(Vorgang vorgang, Y_ShortBelegListe& belege);
  static bool ErmittleBezugsAuftraegeFuerAusgehendeBestellung(Vorgang vorgang, Y_Kid_Set& belege);
  static bool ErmittleBezugsBelegeFuerAusgehendenAustauschBeleg(Vorgang vorgang, Y_ShortBelegListe& belege);
  static bool ErmittleBezugsBelegeFuerAusgehendenAustauschBeleg(Vorgang vorgang, Y_Kid_Set& belege);
  static bool ErmittleBezugsAuftraegeFuerTransferBeleg(Vorgang vorgang, Y_ShortBelegListe& belege);  // appends
  static bool ErmittleBezugsRechnungenFuerGutschrift(Vorgang vorgang, Y_ShortBelegListe& belege);
  static bool ErmittleBezugsRechnungenFuerBuergschaft(Vorgang vorgang, Y_ShortBelegListe& belege);
  static bool ErmittleBezugsRechnungenFuerBuergschaft(Vorgang vorgang, Y_Kid_Set& belege);
  static bool ErmittleBezugsAuftraegeFuerBetriebsAuftrag(Vorgang vorgang, Y_ShortBelegListe& belege);
  static bool ErmittleBezugsAuftraegeFuerBetriebsAuftrag(Vorgang vorgang, Y_Kid_Set& belege);
  static bool ErmittleBezugsAuftraegeFuerLieferschein(Vorgang vorgang, Y_ShortBelegListe& belege);
  static bool ErmittleBezugsAuftraegeFuerLieferschein(Vorgang vorgang, Y_Kid_Set& belege);
  static bool ErmittleBezugsAuftraegeFuerRechnung(Vorgang vorgang, Y_ShortBelegListe& belege);
  static bool ErmittleBezugsAuftraegeFuerRechnung(Vorgang vorgang, Y_Kid_Set& belege);
  static bool ErmittleBezugsAuftraegeFuerAbschlagsZahlung(Vorgang vorgang, bool posBezogen, Y_ShortBelegListe& belege);
  static bool ErmittleBezugsAuftraegeFuerAbschlagsZahlung(Vorgang vorgang, bool posBezogen, Y_Kid_Set& belege);
  static bool ErmittleBezugsAuftraegeFuerTeilRechnung(Vorgang vorgang, Y_ShortBelegListe& belege);
  static bool ErmittleBezugsAuftraegeFuerTeilRechnung(Vorgang vorgang, Y_Kid_Set& belege);
  static bool ErmittleBezugsAuftraegeFuerSchlussRechnung(Vorgang vorgang, Y_ShortBelegListe& belege);
  static bool ErmittleBezugsAuftraegeFuerSchlussRechnung(Vorgang vorgang, Y_Kid_Set& belege);
  static bool ErmittleBezugsBelegeFuerAuftrag(Vorgang vorgang, Y_ShortBelegListe& belege);  // appends the main order
  static bool ErmittleBelegeFuerAuftragsPreisVergleich(const Y_Auftrag* auftrag, Vorgang vorgang,
                                                       Y_ShortBelegListe& belege);
  static bool ErmittleUebergabeZielBelegeFuerLv(Vorgang vorgang, Y_ShortBelegListe& belege);

  // The chain of invoices of an order
  static bool ErmittleLetzteAbschlagsZahlung(Vorgang vorgang, const Y_ID& auftrag, Y_ID& letzte);
  static bool ErmittleLetzteTeilRechnung(Vorgang vorgang, const Y_ID& auftrag, Y_ID& letzte);
  static bool ErmittleLetzteSchlussRechnung(Vorgang vorgang, const Y_ID& auftrag, Y_ID& letzte);
  static IBeleg* ErmittleVorgaengerBelegFuerAbschlagsZahlung(Vorgang vorgang, const Y_AbschlagsZahlung* beleg);
  static IBeleg* ErmittleVorgaengerBelegFuerTeilRechnung(Vorgang vorgang, const Y_TeilRechnung* beleg);
  static IBeleg* ErmittleVorgaengerBelegFuerSchlussRechnung(Vorgang vorgang, const Y_SchlussRechnung* beleg);

  // Whether a document of that kind has taken positions from this one. A process answers one such question; who asks
  // for many of its documents makes one Y_BelegFolge for all.
  using Folge = const Y_BelegFolge&;
  static bool IsBelegInAngebotUebergeben(Folge folge, const Y_ID& beleg);
  static bool IsBelegInBetriebsAuftragUebergeben(Folge folge, const Y_ID& beleg);
  static bool IsBelegInGutschriftUebergeben(Folge folge, const Y_ID& beleg);
  static bool IsBelegInHauptAuftragUebergeben(Folge folge, const Y_ID& beleg);
  static bool IsBelegInLieferscheinUebergeben(Folge folge, const Y_ID& beleg);
  static bool IsBelegInLieferscheinMitmehrerenVorgaengernUebergeben(Folge folge, const Y_ID& beleg);
  static bool IsBelegInRechnungUebergeben(Folge folge, const Y_ID& beleg);
  static bool IsBelegInVertragUebergeben(Folge folge, const Y_ID& beleg);
  static bool IsBelegInAbschlagsZahlungUebergeben(Folge folge, const Y_ID& beleg, Y_ID& nachfolger);
  // Itself, or the last of its down payments
  static bool IsBelegInTeilRechnungUebergeben(Folge folge, const Y_ID& beleg, Y_ID& nachfolger);
  static bool IsBetriebsAuftragInLieferscheinUebergeben(Vorgang vorgang, const IBeleg* betriebsAuftrag);

  // Whether a document of that kind names this one as its reference document
  static bool IsBelegInAbschlagsZahlungUebergeben(Folge folge, const Y_ID& beleg);
  static bool IsBelegInBuergschaftsRechnungUebergeben(Folge folge, const Y_ID& beleg);
  static bool IsBelegInSchlussRechnungUebergeben(Folge folge, const Y_ID& beleg);
  static bool IsBelegInTeilRechnungUebergeben(Folge folge, const Y_ID& beleg);
  static bool IsBelegInAbschlagsZahlungOderTeilRechnungUebergeben(Folge folge, const Y_ID& beleg);
  static bool IsBelegInTeilOderSchlussRechnungUebergeben(Folge folge, const Y_ID& beleg);
  static bool IsBelegInPosBezAbschlagsZahlungUebergeben(Folge folge, const Y_ID& beleg);
  static bool IsBelegInPosBezAbschlagsZahlungOderTeilRechnungUebergeben(Folge folge, const Y_ID& beleg);

  // The documents that a target can take positions from, or take over as a whole ("Komplett"). The list is emptied and
  // sorted by number; where the target takes nothing at all, it stays untouched.
  using Belege = Y_BelegListe&;
  static bool ErmittleInZielBelegUebernehmbareBelege(const IBeleg* ziel, Vorgang vorgang, bool mitLvs, Belege belege);
  static bool ErmittleInAuftragUebernehmbareBelege(const Y_Auftrag* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInAuftragKomplettUebernehmbareBelege(const Y_Auftrag* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInHauptAuftragUebernehmbareBelege(const Y_HauptAuftrag* ziel, Vorgang vorgang, bool mitLvs,
                                                        Belege belege);
  static bool ErmittleInHauptAuftragKomplettUebernehmbareBelege(const Y_HauptAuftrag* ziel, Vorgang vorgang,
                                                                Belege belege);
  static bool ErmittleInBetriebsAuftragUebernehmbareBelege(const Y_BetriebsAuftrag* ziel, Vorgang vorgang,
                                                           Belege belege);
  static bool ErmittleInBetriebsAuftragKomplettUebernehmbareBelege(const Y_BetriebsAuftrag* ziel, Vorgang vorgang,
                                                                   Belege belege);
  static bool ErmittleInLieferscheinUebernehmbareBelege(const Y_Lieferschein* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInLieferscheinKomplettUebernehmbareBelege(const Y_Lieferschein* ziel, Vorgang vorgang,
                                                                Belege belege);
  static bool ErmittleInRechnungUebernehmbareBelege(const Y_Rechnung* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInRechnungKomplettUebernehmbareBelege(const Y_Rechnung* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInVertragUebernehmbareBelege(const Y_Vertrag* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInVertragKomplettUebernehmbareBelege(const Y_Vertrag* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInAbschlagsZahlungUebernehmbareBelege(const Y_AbschlagsZahlung* ziel, Vorgang vorgang,
                                                            Belege belege);
  static bool ErmittleInTeilRechnungUebernehmbareBelege(const Y_TeilRechnung* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInSchlussRechnungUebernehmbareBelege(const Y_SchlussRechnung* ziel, Vorgang vorgang,
                                                           Belege belege);
  static bool ErmittleInGutschriftUebernehmbareBelege(const Y_Gutschrift* ziel, Vorgang vorgang, Belege belege);

  // Where positions came from, or went. These only add to the list what is not in it yet.
  static bool ErmittleInAuftragUebernommeneAngebote(const Y_Auftrag* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInHauptAuftragUebernommeneAngebote(const Y_HauptAuftrag* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInHauptAuftragUebernommeneLvs(const Y_HauptAuftrag* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInBetriebsAuftragUebernommeneAuftraege(const Y_BetriebsAuftrag* ziel, Vorgang vorgang,
                                                             Belege belege);
  static bool ErmittleInLieferscheinUebernommeneAuftraege(const Y_Lieferschein* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInVertragUebernommeneAuftraege(const Y_Vertrag* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInRechnungUebernommeneAuftraege(const Y_Rechnung* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInRechnungUebernommeneLieferscheine(const Y_Rechnung* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInAbschlagsZahlungUebernommeneAuftraege(const Y_AbschlagsZahlung* ziel, Vorgang vorgang,
                                                              Belege belege);
  static bool ErmittleInTeilRechnungUebernommeneAuftraege(const Y_TeilRechnung* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInTeilRechnungUebernommeneLieferscheine(const Y_TeilRechnung* ziel, Vorgang vorgang,
                                                              Belege belege);
  static bool ErmittleInSchlussRechnungUebernommeneAuftraege(const Y_SchlussRechnung* ziel, Vorgang vorgang,
                                                             Belege belege);
  static bool ErmittleInSchlussRechnungUebernommeneLieferscheine(const Y_SchlussRechnung* ziel, Vorgang vorgang,
                                                                 Belege belege);
  static bool ErmittleInBuergschaftsRechnungUebernommeneAuftraege(const Y_BuergschaftsRechnung* ziel, Vorgang vorgang,
                                                                  Belege belege);
  static bool ErmittleInGutschriftUebernommeneRechnungen(const Y_Gutschrift* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleInGutschriftUebernommeneAuftraege(const Y_Gutschrift* ziel, Vorgang vorgang, Belege belege);
  static bool ErmittleLieferscheineFuerRechnungsPosition(const IPositionEntry* position, Folge folge, Belege belege);
  static bool ErmittleLieferscheineFuerAuftragsPosition(const IPositionEntry* position, Folge folge, Belege belege);
  static bool ErmittleTeilAuftraegeFuerHauptAuftragsPosition(const IPositionEntry* position, Folge folge,
                                                             Belege belege);

  // The parts of its head that a document can take from another one, as keys of Y_AtVkBelegKomponente
  static bool GetUebernehmbareBelegKomponenten(const IBeleg* beleg, Y_String_Array& komponenten);
  static bool GetUebernehmbareBelegKomponentenAusFremdBeleg(const IBeleg* beleg, Y_String_Array& komponenten);
  static bool GetValidBelegKomponenten(const IBeleg* beleg, const Y_String_Array& kandidaten,
                                       Y_String_Array& komponenten);

  // New documents from old ones, not yet inserted. What could not be prepared is reported, and the copy still comes,
  // unless the technique module could not give it data of its own. A copy keeps its currency and conditions, also in
  // the process of another partner.
  static std::unique_ptr<IBeleg> CreateBelegKopie(Y_VkVorgang* vorgang, const IBeleg* beleg);
  static std::unique_ptr<IBeleg> CreateBelegDuplikat(Y_VkVorgang* vorgang, const IBeleg* beleg);
  static std::unique_ptr<IBeleg> CreateTeilAuftragsKopie(Y_VkVorgang* vorgang, const IBeleg* beleg);

  // Variants of a document for a print or a calculation; they keep its id. The first two: null without the supplement.
  static std::unique_ptr<IBeleg> CreateBelegForNachtrag(Vorgang vorgang, const IBeleg* beleg, int nachtrag);
  static std::unique_ptr<IBeleg> CreateBelegForNachtragsDruck(Vorgang vorgang, const IBeleg* beleg);
  static std::unique_ptr<IBeleg> CreateBelegOhneLetztenNachtrag(Vorgang vorgang, const IBeleg* beleg);
  static std::unique_ptr<IBeleg> CreateBelegOhneNachtrag(Vorgang vorgang, const IBeleg* beleg);
  static std::unique_ptr<IBeleg> CreateBelegForVergleichsKalkulation(Vorgang vorgang, const IBeleg* beleg);
  static bool KalkuliereVergleich(IBeleg& kopie, const Y_KalkSchema& schema, IWorkerThread* thread);  // such a copy
  static std::unique_ptr<IBeleg> CreateBelegWithoutSicherheitsEinbehalt(Vorgang vorgang, const IBeleg* beleg);

  // Transfer between companies
  static bool CreateInTransferBelegNr(Y_VkVorgang* vorgang, Y_LStringW& nummer, Y_Error& error);
  static bool CreateOutTransferBelegNr(Y_VkVorgang* vorgang, Y_LStringW& nummer, Y_Error& error);
  static Y_LStringW CreateVorgangTransferId(Vorgang vorgang);

  // The folder of a process below the company's project folder
  static bool GetVorgangProjectDirName(Vorgang vorgang, Y_ProjektVerzeichnis& verzeichnis);
  static bool CreateVorgangProjectDir(Y_VkVorgang* vorgang, Y_Error& error);
  static bool ChangeVorgangsProjectDir(Y_VkVorgang* vorgang, const Y_ChangeVorgangProjectDirSettings& settings,
                                       Y_Error& error);

  // What a new document begins with. Failures of the partner module go to the active error handler.
  bool GetBelegVorbelegungVortext(Y_MultiLanguageRTFText& text, const Y_AtVKBelegArt& art, const Y_ID& gp,
                                  const Y_String_Set& sprachen) const;
  bool GetBelegVorbelegungNachtext(Y_MultiLanguageRTFText& text, const Y_AtVKBelegArt& art, const Y_ID& gp,
                                   const Y_String_Set& sprachen) const;
  bool GetBelegVorbelegungSkontoZahlungsBedingung(Y_SkontoZahlung& zahlung, X_Id& kid, const Y_ID& gp) const;
  bool GetBelegVorbelegungZuAbschlaege(Y_PtrArray<Y_ZuAbschlagBasis>& zuAbschlaege, const Y_ID& gp) const;  // appends
  bool GetBelegVorbelegungAusliefergebiet(Y_AuslieferungTour& tour, const Y_ID& gp) const;
  bool GetAktuellesKundenRabattSchema(Y_Rabattschema& schema, const Y_ID& gp) const;
  bool GetBelegVorbelegungPosTextSchema(Y_ID& schema, Vorgang vorgang, const Y_AtVKBelegArt& art) const;
  bool GetBelegVorbelegungQorvConfig(Y_AtQorvModulKombination& kombination, Vorgang vorgang) const;
  static bool GetBelegVorbelegungLieferant(X_Id& lieferant, const IBeleg* beleg, Y_Error& error);
  static bool ReadMwstBerechnungsArt(const Y_ExchangeItemClass& gp, Y_AtMWSTBerechnungsArt& art, Y_Error& error);
  static bool GetResultingMwstSettings(const Y_AtMWSTBerechnungsArt& art, Y_MwstSettings& settings,
                                       const IRegionalschema* gpSchema, const IRegionalschema* mandantSchema);
  // By the version of the process
  static constexpr bool SupportsDoppelbesteuerung(int version) { return version > 2; }
  static constexpr bool SupportsWarenGruppenRabatt(int version) { return version > 1; }

 protected:
  IWorkSpace* GetWorkSpace() const { return m_workSpace; }

 private:
  IWorkSpace* m_workSpace;
};
