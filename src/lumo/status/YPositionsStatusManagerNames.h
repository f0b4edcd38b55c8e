/*
 * Gives the manager one static method for each long name and forwards it to a general operation
 * with the matching enumerator. The names come from the lists in YPositionsStatusNames.h: Y_NAMED
 * is defined for one shape of method, applied to the lists that fit, and undefined before the next
 * shape. Takeovers, hand-backs and changes of listed pieces go through Manager, which handles a
 * null status and reports faults. Changes of the whole position, steps for a number of pieces and
 * the yes-or-no questions call the status directly, so they test for null themselves and report
 * nothing.
 */
#pragma once
#include "lumo/status/YPosUebData.h"
#include "lumo/status/YPositionsStatus.h"

// The long names that Y_PositionsStatusManager has; see YPositionsStatusNames.h.
template <class Manager>
class Y_PositionsStatusManagerNames {
  using Neu = std::unique_ptr<Y_PositionsStatus>;
  using Status = const Y_PositionsStatus*;
  using Auftrag = const Y_PosUebData&;

 public:
  // Takeover: the question and the change of the giving position
#define Y_NAMED(Art, Frage, Src, Dest)                                                         \
  static bool Frage(Status status, Auftrag auftrag) {                                          \
    return Manager::IsUebergebbarIn(Y_Uebergabe::Art, status, auftrag);                        \
  }                                                                                            \
  static Neu Src(Status status, Auftrag auftrag) {                                             \
    return Manager::CreateStateForSrcAfterUebergabe(Y_Uebergabe::Art, status, auftrag);        \
  }
  // For Lieferschein this makes IsUebergebbarInLieferschein, which calls Manager::IsUebergebbarIn
  // with Y_Uebergabe::Lieferschein, and the change of the giving position beside it. The fourth
  // name, Dest, is not used until the block for the receiving position. These two lists leave
  // nurWeitergegebene at its default of false, whereas the invoice lists make the caller give it.
  // Manager is still incomplete when it names this class as its base; that works because the
  // bodies of a template's methods are compiled only when they are used.
  Y_UEBERGABEN_MIT_MARKE(Y_NAMED)
  Y_UEBERGABEN_MIT_REST(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art, Frage, Src, ...)                                                                          \
  static bool Frage(Status status, Auftrag auftrag) {                                                          \
    return Manager::IsUebergebbarIn(Y_Uebergabe::Art, status, auftrag);                                        \
  }                                                                                                            \
  static Neu Src(Status status, Auftrag auftrag, bool nurWeitergegebene) {                                     \
    return Manager::CreateStateForSrcAfterUebergabe(Y_Uebergabe::Art, status, auftrag, nurWeitergegebene);     \
  }
  Y_UEBERGABEN_IN_RECHNUNG(Y_NAMED)
  Y_UEBERGABEN_MIT_KOPIE(Y_NAMED)
  Y_UEBERGABEN_AUS_HAUPTAUFTRAG(Y_NAMED)
#undef Y_NAMED

  // The change of the receiving position, which may be a new one
#define Y_NAMED(Art, Frage, Src, Dest)                                                                          \
  static Neu Dest(Status status, Auftrag auftrag, const Y_ID& posId, const Y_ID& belegId,                       \
                  const Y_AtVKBelegArt& art) {                                                                  \
    return Manager::CreateStateForDestAfterUebernahme(Y_Uebergabe::Art, status, auftrag, {posId, belegId, art}); \
  }                                                                                                             \
  static Neu Dest(Auftrag auftrag, const Y_ID& posId, const Y_ID& belegId, const Y_AtVKBelegArt& art) {         \
    return Manager::CreateStateForDestAfterUebernahme(Y_Uebergabe::Art, auftrag, {posId, belegId, art});        \
  }
  Y_UEBERGABEN_MIT_MARKE(Y_NAMED)
  Y_UEBERGABEN_MIT_REST(Y_NAMED)
  Y_UEBERGABEN_IN_RECHNUNG(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art, Frage, Src, Dest)                                                                           \
  static Neu Dest(Status status, Auftrag auftrag, const Y_ID& posId, const Y_ID& belegId,                        \
                  const Y_AtVKBelegArt& art, bool kopie) {                                                       \
    return Manager::CreateStateForDestAfterUebernahme(Y_Uebergabe::Art, status, auftrag, {posId, belegId, art},  \
                                                      kopie);                                                    \
  }                                                                                                              \
  static Neu Dest(Auftrag auftrag, const Y_ID& posId, const Y_ID& belegId, const Y_AtVKBelegArt& art,            \
                  bool kopie) {                                                                                  \
    return Manager::CreateStateForDestAfterUebernahme(Y_Uebergabe::Art, auftrag, {posId, belegId, art}, kopie);  \
  }
  Y_UEBERGABEN_MIT_KOPIE(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Dest)                                                                             \
  static Neu Dest(Auftrag auftrag, const Y_ID&, const Y_ID&, const Y_AtVKBelegArt&) {             \
    return Manager::CreateStateFuerPartner(auftrag);                                              \
  }
  Y_NAMED(CreateStateForDestAfterUebernahmeInAnfrage)
  Y_NAMED(CreateStateForDestAfterUebernahmeInAustauschBeleg)
  Y_NAMED(CreateStateForDestAfterUebernahmeInBestellung)
#undef Y_NAMED

  // Hand-back
#define Y_NAMED(Art, Frage, Src)                                                          \
  static bool Frage(Status status, Auftrag auftrag) {                                     \
    return Manager::IsReUebergebbarIn(Y_Rueckgabe::Art, status, auftrag);                 \
  }                                                                                       \
  static Neu Src(Status status, Auftrag auftrag) {                                        \
    return Manager::CreateStateForSrcAfterReUebergabe(Y_Rueckgabe::Art, status, auftrag); \
  }
  Y_RUECKGABEN(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art, Dest)                                                                     \
  static Neu Dest(Status status, Auftrag auftrag) {                                            \
    return Manager::CreateStateForDestAfterReUebernahme(Y_Ruecknahme::Art, status, auftrag);   \
  }
  Y_RUECKNAHMEN(Y_NAMED)
#undef Y_NAMED

  // Changes of the whole position, as the status makes them
#define Y_NAMED(Name, ...) \
  static Neu Name(Status status) { return status ? status->Name() : nullptr; }
  Y_NAMED(CreateStateAfterVerwerfenInAngebot)
  Y_NAMED(CreateStateAfterVerwerfenInAuftrag)
  Y_NAMED(CreateStateAfterVerwerfenInLieferschein)
  Y_NAMED(CreateStateAfterReaktivierungInAngebot)
  Y_NAMED(CreateStateAfterReaktivierungInAuftrag)
  Y_NAMED(CreateStateAfterReaktivierungInLieferschein)
  Y_NAMED(CreateStateAfterReset)
  Y_STK_RESETS(Y_NAMED)
  Y_STK_BETRIEBSZUSTAENDE(Y_NAMED)
#undef Y_NAMED

  // Procurement of listed pieces, or of so many
#define Y_NAMED(Name, ...)                                                   \
  static Neu Name(Status status, Auftrag auftrag) {                          \
    return Manager::CreateStateAfter(&Y_PositionsStatus::Name, status, auftrag); \
  }
  Y_STK_BETRIEBSZUSTAENDE(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Name, ...) \
  static Neu Name(Status status, int stueck) { return status ? status->Name(stueck) : nullptr; }
  Y_STK_BESCHAFFUNGSSCHRITTE(Y_NAMED)
#undef Y_NAMED

  // Questions
#define Y_NAMED(Name) \
  static bool Name(Status status) { return status && status->Name(); }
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
};
