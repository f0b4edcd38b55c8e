#pragma once
#include "lumo/status/YPositionsStatusManagerNames.h"
#include "platform/core/YError.h"

// The one way to ask and change the status of a position. A null status is answered with null or false. What a
// transition could not do is told to the active error handler; the caller gives the new status to the position.
// IsUebergebbarInLieferschein, CreateStateAfterSetBeschafft and the like are in the base of names.
class Y_PositionsStatusManager : public IObject, public Y_PositionsStatusManagerNames<Y_PositionsStatusManager> {
  Y_CLASS(Y_PositionsStatusManager)
  using Neu = std::unique_ptr<Y_PositionsStatus>;
  using Status = const Y_PositionsStatus*;
  using Auftrag = const Y_PosUebData&;

  // Takeover and hand-back, for every kind of document. The questions report why the pieces are too many. The giving
  // side answers null when it refused a piece that was to move, so that none arrives which has not left.
  static bool IsUebergebbarIn(Y_Uebergabe an, Status status, Auftrag auftrag);
  static Neu CreateStateForSrcAfterUebergabe(Y_Uebergabe an, Status status, Auftrag auftrag,
                                             bool nurWeitergegebene = false);
  static Neu CreateStateForDestAfterUebernahme(Y_Uebergabe an, Status status, Auftrag auftrag,
                                               const Y_PosHerkunft& herkunft, bool kopie = false);
  static Neu CreateStateForDestAfterUebernahme(Y_Uebergabe an, Auftrag auftrag, const Y_PosHerkunft& herkunft,
                                               bool kopie = false);  // of a new position
  static Neu CreateStateOhneHerkunft(Auftrag auftrag);               // as many new pieces, with the same numbers
  static Neu CreateStateFuerPartner(Auftrag auftrag);                // the same, and they name those they stand for
  static bool IsReUebergebbarIn(Y_Rueckgabe an, Status status, Auftrag auftrag);
  static Neu CreateStateForSrcAfterReUebergabe(Y_Rueckgabe an, Status status, Auftrag auftrag);
  static Neu CreateStateForDestAfterReUebernahme(Y_Ruecknahme aus, Status status, Auftrag auftrag);
  static Neu CreateStateAfterResetHerkunftState(Status status, Auftrag auftrag);  // separates the pieces
  static Neu CreateStateForSrcAfterSync(Status status, Auftrag auftrag);          // of the order
  static Neu CreateStateForDestAfterSync(Status status, Auftrag auftrag) {        // of the main order: it gives
    return CreateStateForSrcAfterUebergabe(Y_Uebergabe::Auftrag, status, auftrag);
  }

  // More and fewer pieces
  static Neu CreateStateDefault(int stueck) { return std::make_unique<Y_PositionsStatus>(stueck); }
  static bool CanChangeStkZahlTo(Status status, int stueck) { return status && status->CanChangeStkZahlTo(stueck); }
  static Neu CreateStateAfterIncreasingStkZahl(Status status, int stueck);
  static Neu CreateStateAfterIncreasingStkZahl(Status status, const X_String& baunummer);
  static Neu CreateStateAfterDecreasingStkZahl(Status status, int stueck);
  static Neu CreateStateAfterDecreasingStkZahl(Status status, const Y_Kid_Array& stuecke);
  static Neu CreateStateForSrcAfterSplit(Status status, int stueck);
  static Neu CreateStateForSrcAfterSplit(Status status, const Y_Kid_Array& stuecke);
  static Neu CreateStateForDestAfterSplit(Status status, int stueck);
  static Neu CreateStateForDestAfterSplit(Status status, const Y_Kid_Array& stuecke);
  static Neu CreateStateForMerge(Status status, Status other, const Y_Kid_Array& stuecke);
  static Neu CreateStateAfterAufmassImport(Status status, const Y_AufmassPosData& aufmass);
  static Neu CreateStateAfterAufmassImport(Status status, const Y_AufmassStkData& aufmass);

  // Changes of the whole position, and of listed pieces in procurement
  static Neu CreateStateAfterVerwerfen(const Y_AtVKBelegArt& art, Status status);
  static Neu CreateStateAfterReaktivierung(const Y_AtVKBelegArt& art, Status status);
  static Neu CreateStateAfterSetUebergeben(Status status) {
    return status ? status->CreateStateAfterUebergabe() : nullptr;
  }
  static Neu CreateStateAfterResetHerkunftState(Status status) {
    return status ? status->CreateStateAfterResetHerkunftState() : nullptr;
  }
  using Schritt = Neu (Y_PositionsStatus::*)(const Y_StkUebDataListe& stuecke, Y_Error& error) const;
  static Neu CreateStateAfter(Schritt schritt, Status status, Auftrag auftrag);

  // Questions
  static bool IsErfasst(Status status) { return status && status->GetPositionsStatus().IsErfasst(); }
  static bool IsTeilUebernommen(Status status) { return status && status->GetPositionsStatus().IsTeilAbgewickelt(); }
  static bool IsAbgewickelt(Status status) { return status && status->GetPositionsStatus().IsAbgewickelt(); }

  // The statuses as a document of that kind shows them: "nothing done" where it does not keep one
  static Y_AtPositionStatus GetPositionsStatus(Status status, const Y_AtVKBelegArt& art);
  static Y_AtAbrechnungStatus GetAbrechnungsStatus(Status status, const Y_AtVKBelegArt& art);
  static Y_AtBAStatus GetBAStatus(Status status, const Y_AtVKBelegArt& art);
  static Y_AtBetriebsStatus GetBetriebsStatus(Status status, const Y_AtVKBelegArt& art);
  static Y_AtGutschriftsStatus GetGutschriftsStatus(Status status, const Y_AtVKBelegArt& art);
  static Y_AtLieferStatus GetLieferStatus(Status status, const Y_AtVKBelegArt& art);
  static Y_AtVertragStatus GetVertragStatus(Status status, const Y_AtVKBelegArt& art);

  static void ReportStatusChangeFault(const Y_Error& faults);  // nothing when there are none
};
