#pragma once
#include "lumo/status/YPosUebData.h"
#include "lumo/status/YPositionsStatus.h"
#include "platform/core/YError.h"

// The one way to ask and change the status of a position. A null status is answered with null or false. What a
// transition could not do is told to the active error handler; the caller gives the new status to the position.
class Y_PositionsStatusManager : public IObject {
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
  static Neu CreateStateForSrcAfterSync(Status status, Auftrag auftrag);
  static Neu CreateStateForDestAfterSync(Status status, Auftrag auftrag) {
    return CreateStateForSrcAfterUebergabe(Y_Uebergabe::Auftrag, status, auftrag);
  }

  // The same by name: IsUebergebbarInLieferschein, CreateStateForSrcAfterUebergabeInLieferschein and so on
#define Y_NAMED(Art)                                                       \
  static bool IsUebergebbarIn##Art(Status status, Auftrag auftrag) {       \
    return IsUebergebbarIn(Y_Uebergabe::Art, status, auftrag);             \
  }
  Y_UEBERNAHMEN(Y_NAMED)
  Y_UEBERNAHMEN_MIT_KOPIE(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art)                                                                    \
  static Neu CreateStateForSrcAfterUebergabeIn##Art(Status status, Auftrag auftrag) {   \
    return CreateStateForSrcAfterUebergabe(Y_Uebergabe::Art, status, auftrag);          \
  }
  Y_UEBERGABEN_MIT_MARKE(Y_NAMED)
  Y_UEBERGABEN_MIT_REST(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Name, Art)                                                                                     \
  static Neu CreateStateForSrcAfterUebergabe##Name(Status status, Auftrag auftrag, bool nurWeitergegebene) {   \
    return CreateStateForSrcAfterUebergabe(Y_Uebergabe::Art, status, auftrag, nurWeitergegebene);              \
  }
  Y_UEBERGABEN_IN_RECHNUNGEN(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art)                                                                                           \
  static Neu CreateStateForDestAfterUebernahmeIn##Art(Status status, Auftrag auftrag, const Y_ID& posId,       \
                                                      const Y_ID& belegId, const Y_AtVKBelegArt& art) {        \
    return CreateStateForDestAfterUebernahme(Y_Uebergabe::Art, status, auftrag, {posId, belegId, art});        \
  }                                                                                                            \
  static Neu CreateStateForDestAfterUebernahmeIn##Art(Auftrag auftrag, const Y_ID& posId, const Y_ID& belegId, \
                                                      const Y_AtVKBelegArt& art) {                             \
    return CreateStateForDestAfterUebernahme(Y_Uebergabe::Art, auftrag, {posId, belegId, art});                \
  }
  Y_UEBERNAHMEN(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art)                                                                                                \
  static bool IsUebergebbarIn##Art##AusHauptAuftrag(Status status, Auftrag auftrag) {                               \
    return IsUebergebbarIn(Y_Uebergabe::RechnungAusHauptAuftrag, status, auftrag);                                  \
  }                                                                                                                 \
  static Neu CreateStateForDestAfterUebernahmeIn##Art(Status status, Auftrag auftrag, const Y_ID& posId,            \
                                                      const Y_ID& belegId, const Y_AtVKBelegArt& art, bool kopie) { \
    return CreateStateForDestAfterUebernahme(Y_Uebergabe::Art, status, auftrag, {posId, belegId, art}, kopie);      \
  }                                                                                                                 \
  static Neu CreateStateForDestAfterUebernahmeIn##Art(Auftrag auftrag, const Y_ID& posId, const Y_ID& belegId,      \
                                                      const Y_AtVKBelegArt& art, bool kopie) {                      \
    return CreateStateForDestAfterUebernahme(Y_Uebergabe::Art, auftrag, {posId, belegId, art}, kopie);              \
  }
  Y_UEBERNAHMEN_MIT_KOPIE(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art)                                                                                             \
  static Neu CreateStateForDestAfterUebernahmeIn##Art(Auftrag auftrag, const Y_ID&, const Y_ID&, const Y_AtVKBelegArt&) { \
    return CreateStateFuerPartner(auftrag);                                                                      \
  }
  Y_NAMED(Anfrage)
  Y_NAMED(AustauschBeleg)
  Y_NAMED(Bestellung)
#undef Y_NAMED
#define Y_NAMED(Art)                                                                      \
  static bool IsReUebergebbarIn##Art(Status status, Auftrag auftrag) {                    \
    return IsReUebergebbarIn(Y_Rueckgabe::Art, status, auftrag);                          \
  }                                                                                       \
  static Neu CreateStateForSrcAfterReUebergabeIn##Art(Status status, Auftrag auftrag) {   \
    return CreateStateForSrcAfterReUebergabe(Y_Rueckgabe::Art, status, auftrag);          \
  }
  Y_RUECKGABEN(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art)                                                                         \
  static Neu CreateStateForDestAfterReUebernahmeAus##Art(Status status, Auftrag auftrag) {   \
    return CreateStateForDestAfterReUebernahme(Y_Ruecknahme::Art, status, auftrag);          \
  }
  Y_RUECKNAHMEN(Y_NAMED)
#undef Y_NAMED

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

  // Transitions of the whole position, named as those of the status: CreateStateAfterResetLieferState(status)
  static Neu CreateStateAfterVerwerfen(const Y_AtVKBelegArt& art, Status status);
  static Neu CreateStateAfterReaktivierung(const Y_AtVKBelegArt& art, Status status);
  static Neu CreateStateAfterSetUebergeben(Status status) {
    return status ? status->CreateStateAfterUebergabe() : nullptr;
  }
#define Y_NAMED(Name, ...) \
  static Neu CreateStateAfter##Name(Status status) { return status ? status->CreateStateAfter##Name() : nullptr; }
  Y_NAMED(VerwerfenInAngebot, )
  Y_NAMED(VerwerfenInAuftrag, )
  Y_NAMED(VerwerfenInLieferschein, )
  Y_NAMED(ReaktivierungInAngebot, )
  Y_NAMED(ReaktivierungInAuftrag, )
  Y_NAMED(ReaktivierungInLieferschein, )
  Y_NAMED(Reset, )
  Y_NAMED(ResetHerkunftState, )
  Y_STK_RESETS(Y_NAMED)
  Y_STK_BETRIEBSZUSTAENDE(Y_NAMED)
#undef Y_NAMED

  // Procurement of listed pieces, or of so many: CreateStateAfterMovingToBeschaffung(status, 2)
#define Y_NAMED(Name, Wechsel) static Neu CreateStateAfter##Name(Status status, Auftrag auftrag);
  Y_STK_BETRIEBSZUSTAENDE(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Name, Test, Wechsel)                                 \
  static Neu CreateStateAfter##Name(Status status, int stueck) {     \
    return status ? status->CreateStateAfter##Name(stueck) : nullptr; \
  }
  Y_STK_BESCHAFFUNGSSCHRITTE(Y_NAMED)
#undef Y_NAMED

  // Questions
#define Y_NAMED(Name) static bool Name(Status status) { return status && status->Name(); }
  Y_NAMED(IsAbrechenbar)
  Y_NAMED(IsAnBAUebergebbar)
  Y_NAMED(IsAnVertragUebergebbar)
  Y_NAMED(IsAusBeschaffungHerausnehmbar)
  Y_NAMED(IsBeschaffbar)
  Y_NAMED(IsBeschafftSetzbar)
  Y_NAMED(IsGutschreibbar)
  Y_NAMED(IsInBeschaffungAktualisierbar)
  Y_NAMED(IsInBeschaffungReaktivierbar)
  Y_NAMED(IsLieferbar)
  Y_NAMED(IsReUebergebbar)
  Y_NAMED(IsReaktivierbar)
  Y_NAMED(IsReservierbar)
  Y_NAMED(IsUebergebbar)
  Y_NAMED(IsVerwerfbar)
  Y_NAMED(IsWartendInBeschaffungSetzbar)
#undef Y_NAMED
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
