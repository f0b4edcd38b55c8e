/*
 * Holds the lists of long names and a base class that turns them into methods of the status. Each
 * list takes a macro N and applies it to every entry, so the same entry can become a method here
 * and another with different parameters in the manager's base. The methods hold no logic: they
 * reach the derived status through Self and call Append for candidates, Changed for resets and
 * procurement, or a general takeover or hand-back operation. Changed is called in three forms: for
 * all pieces, for a list with faults, or for a number of pieces that pass a test.
 */
#pragma once
#include <memory>

#include "lumo/status/YStatusCounts.h"
#include "lumo/status/YStkUebDataListe.h"
#include "lumo/status/YStueckStatus.h"
#include "lumo/status/YUebergabeArten.h"
#include "platform/appfw/YAtVKBelegArt.h"

// The long names under which hosts ask and change the status of a position, each written out where it is made. They say
// for which kind of document, or with which test and step; the work is done by the general operations of
// Y_PositionsStatus and Y_PositionsStatusManager.

// Passing pieces on: N(kind of document, question, change of the giving position, change of the receiving one). The
// source only marks its pieces, or it is done with them and may discard the rest, or it bills them, perhaps once more.
#define Y_UEBERGABEN_MIT_MARKE(N)                                                                      \
  N(BetriebsAuftrag, IsUebergebbarInBetriebsAuftrag, CreateStateForSrcAfterUebergabeInBetriebsAuftrag, \
    CreateStateForDestAfterUebernahmeInBetriebsAuftrag)                                                \
  N(Gutschrift, IsUebergebbarInGutschrift, CreateStateForSrcAfterUebergabeInGutschrift,                \
    CreateStateForDestAfterUebernahmeInGutschrift)                                                     \
  N(Lieferschein, IsUebergebbarInLieferschein, CreateStateForSrcAfterUebergabeInLieferschein,          \
    CreateStateForDestAfterUebernahmeInLieferschein)                                                   \
  N(Vertrag, IsUebergebbarInVertrag, CreateStateForSrcAfterUebergabeInVertrag,                         \
    CreateStateForDestAfterUebernahmeInVertrag)

// The change of the giving position takes a second list here, the pieces to be discarded, which
// the lists for marking do not have. All four kinds fall into the default case of IsUebergebbarIn,
// where both lists count: moving 4 and discarding 1 needs 5 pieces that can be passed on. The
// order of the names matters, since the macros pick them by position; swapping the last two would
// put the giving name on the receiving method.
#define Y_UEBERGABEN_MIT_REST(N)                                                              \
  N(Angebot, IsUebergebbarInAngebot, CreateStateForSrcAfterUebergabeInAngebot,                \
    CreateStateForDestAfterUebernahmeInAngebot)                                               \
  N(Auftrag, IsUebergebbarInAuftrag, CreateStateForSrcAfterUebergabeInAuftrag,                \
    CreateStateForDestAfterUebernahmeInAuftrag)                                               \
  N(HauptAuftrag, IsUebergebbarInHauptAuftrag, CreateStateForSrcAfterUebergabeInHauptAuftrag, \
    CreateStateForDestAfterUebernahmeInHauptAuftrag)                                          \
  N(TeilAuftrag, IsUebergebbarInTeilAuftrag, CreateStateForSrcAfterUebergabeInTeilAuftrag,    \
    CreateStateForDestAfterUebernahmeInTeilAuftrag)

// Stands apart although it has one entry, because its two sides follow different patterns. The
// giving side takes discarded pieces and nurWeitergegebene, like the invoices in the next list.
// The receiving side has no parameter kopie and passes false, like the kinds in the two lists
// above. Moving Rechnung into another list would change the parameters of its methods and break
// their callers.
#define Y_UEBERGABEN_IN_RECHNUNG(N)                                               \
  N(Rechnung, IsUebergebbarInRechnung, CreateStateForSrcAfterUebergabeInRechnung, \
    CreateStateForDestAfterUebernahmeInRechnung)

// The giving side gets the same parameters as for Rechnung, but the receiving side also takes
// kopie and hands it on to the general operation. Copied pieces matter again on the way back:
// IsReUebergebbarIn allows AbschlagsZahlung and TeilRechnung only as many as were copied, while
// SchlussRechnung is measured against all pieces taken over. The kinds differ in the takeover
// question too, as AbschlagsZahlung leaves discarded pieces out of the count and the other two
// include them.
#define Y_UEBERGABEN_MIT_KOPIE(N)                                                                         \
  N(AbschlagsZahlung, IsUebergebbarInAbschlagsZahlung, CreateStateForSrcAfterUebergabeInAbschlagsZahlung, \
    CreateStateForDestAfterUebernahmeInAbschlagsZahlung)                                                  \
  N(SchlussRechnung, IsUebergebbarInSchlussRechnung, CreateStateForSrcAfterUebergabeInSchlussRechnung,    \
    CreateStateForDestAfterUebernahmeInSchlussRechnung)                                                   \
  N(TeilRechnung, IsUebergebbarInTeilRechnung, CreateStateForSrcAfterUebergabeInTeilRechnung,             \
    CreateStateForDestAfterUebernahmeInTeilRechnung)

// A main order bills its pieces apart from passing them on.
#define Y_UEBERGABEN_AUS_HAUPTAUFTRAG(N)                                                                              \
  N(RechnungAusHauptAuftrag, IsUebergebbarInAbschlagsZahlungAusHauptAuftrag, CreateStateForSrcAfterUebergabeAusHauptAuftragInAbschlagsZahlung) \
  N(RechnungAusHauptAuftrag, IsUebergebbarInSchlussRechnungAusHauptAuftrag, CreateStateForSrcAfterUebergabeAusHauptAuftragInSchlussRechnung)   \
  N(RechnungAusHauptAuftrag, IsUebergebbarInTeilRechnungAusHauptAuftrag, CreateStateForSrcAfterUebergabeAusHauptAuftragInTeilRechnung)

// Handing pieces back: N(kind of the predecessor, question, change of the successor), and taking them back
#define Y_RUECKGABEN(N)                                                                                       \
  N(AbschlagsZahlung, IsReUebergebbarInAbschlagsZahlung, CreateStateForSrcAfterReUebergabeInAbschlagsZahlung) \
  N(Angebot, IsReUebergebbarInAngebot, CreateStateForSrcAfterReUebergabeInAngebot)                            \
  N(Auftrag, IsReUebergebbarInAuftrag, CreateStateForSrcAfterReUebergabeInAuftrag)                            \
  N(HauptAuftrag, IsReUebergebbarInHauptAuftrag, CreateStateForSrcAfterReUebergabeInHauptAuftrag)             \
  N(Lieferschein, IsReUebergebbarInLieferschein, CreateStateForSrcAfterReUebergabeInLieferschein)             \
  N(Lv, IsReUebergebbarInLv, CreateStateForSrcAfterReUebergabeInLv)                                           \
  N(Rechnung, IsReUebergebbarInRechnung, CreateStateForSrcAfterReUebergabeInRechnung)                         \
  N(SchlussRechnung, IsReUebergebbarInSchlussRechnung, CreateStateForSrcAfterReUebergabeInSchlussRechnung)    \
  N(TeilRechnung, IsReUebergebbarInTeilRechnung, CreateStateForSrcAfterReUebergabeInTeilRechnung)

// Each entry pairs the kind of document the pieces come back from with the change of the position
// that takes them. There is no question in it, because the one that belongs to a hand-back is
// asked of the giving side through Y_RUECKGABEN. The first name must be an enumerator of
// Y_Ruecknahme, not of Y_Rueckgabe, even where both have the same word. Invoices appear twice,
// since a main order keeps billing separate from passing on and so has its own way to undo it.
#define Y_RUECKNAHMEN(N)                                                                  \
  N(Auftrag, CreateStateForDestAfterReUebernahmeAusAuftrag)                               \
  N(BetriebsAuftrag, CreateStateForDestAfterReUebernahmeAusBetriebsAuftrag)               \
  N(Gutschrift, CreateStateForDestAfterReUebernahmeAusGutschrift)                         \
  N(Lieferschein, CreateStateForDestAfterReUebernahmeAusLieferschein)                     \
  N(Rechnung, CreateStateForDestAfterReUebernahmeAusRechnung)                             \
  N(RechnungInHauptAuftrag, CreateStateForDestAfterReUebernahmeAusRechnungInHauptAuftrag) \
  N(Vertrag, CreateStateForDestAfterReUebernahmeAusVertrag)

// The pieces that an operation may take: N(getter, test)
#define Y_STK_KANDIDATEN(N)                                          \
  N(GetUebergebbareStk, IsUebergebbar)                               \
  N(GetReUebergebbareStk, IsReUebergebbar)                           \
  N(GetLieferbareStk, IsLieferbar)                                   \
  N(GetAbrechenbareStk, IsAbrechenbar)                               \
  N(GetGutschreibbareStk, IsGutschreibbar)                           \
  N(GetAnBAUebergebbareStk, IsAnBAUebergebBar)                       \
  N(GetAnVertragUebergebbareStk, IsAnVertragUebergebBar)             \
  N(GetBeschaffbareStk, IsBeschaffbar)                               \
  N(GetLoeschbareStk, IsLoeschbar)                                   \
  N(GetSplittbareStk, IsSplittbar)                                   \
  N(GetVerwerfbareStk, IsVerwerfbar)                                 \
  N(GetAnAuftragAusHAUebergebbareStk, IsAnAuftragAusHAUebergebbar)   \
  N(GetAnRechnungAusHAUebergebbareStk, IsAnRechnungAusHAUebergebbar) \
  N(GetAnRechnungUebergebbareStk, IsAnRechnungUebergebbar)           \
  N(GetAusVorgUebernommeneStk, IsAusVorgUebernommen)

// The pieces that can come back from a successor: N(getter, test here, test there)
#define Y_STK_RUECKKANDIDATEN(N)                                                              \
  N(GetReUebernehmbareStkFrom, IsReUebernehmbar, IsReUebergebbar)                             \
  N(GetInAuftragReUebernehmbareStkFromBA, IsAusBAReUebernehmBar, IsReUebergebbar)             \
  N(GetInAuftragReUebernehmbareStkFromLiefer, IsReLieferbar, IsReUebergebbar)                 \
  N(GetInAuftragReUebernehmbareStkFromRechnung, IsAusRechnungReUebernehmbar, IsReUebergebbar) \
  N(GetInAuftragReUebernehmbareStkFromVertrag, IsAusVertragReUebernehmBar, IsReUebergebbar)   \
  N(GetInHauptAuftragReUebernehmbareStkFromAuftrag, IsReUebernehmbar, IsReUebergebbar)        \
  N(GetInHauptAuftragReUebernehmbareStkFromRechnung, IsReAbrechenbar, IsReUebergebbar)        \
  N(GetInRechnungReUebernehmbareStkFromGutschrift, IsReGutschreibbar, IsReUebergebbar)        \
  N(GetInVorgBelegReKopierbareStkFrom, IsReUebernehmbar, IsAnTRReUebergebbar)

// Changes of all pieces alike: N(change, that of one piece)
#define Y_STK_RESETS(N)                                                             \
  N(CreateStateAfterResetAbrechnungsState, CreateStateAfterResetAbrechnungsState)   \
  N(CreateStateAfterResetBAState, CreateStateAfterResetBAState)                     \
  N(CreateStateAfterResetBeschaffungsState, CreateStateAfterResetBeschaffungsState) \
  N(CreateStateAfterResetGutschriftsState, CreateStateAfterResetGutschriftsState)   \
  N(CreateStateAfterResetLieferState, CreateStateAfterResetLieferState)             \
  N(CreateStateAfterResetUebergabeState, CreateStateAfterRueckUebernahme)           \
  N(CreateStateAfterResetVertragState, CreateStateAfterResetVertragState)

// The same in procurement, for all pieces or for those of a list
#define Y_STK_BETRIEBSZUSTAENDE(N)                                                    \
  N(CreateStateAfterSetReserviert, CreateStateAfterSetReserviert)                     \
  N(CreateStateAfterSetInBeschaffung, CreateStateAfterSetInBeschaffung)               \
  N(CreateStateAfterSetWartendInBeschaffung, CreateStateAfterSetWartendInBeschaffung) \
  N(CreateStateAfterSetBeschafft, CreateStateAfterSetBeschafft)                       \
  N(CreateStateAfterSetNichtInBeschaffung, CreateStateAfterResetBeschaffungsState)    \
  N(CreateStateAfterUpdateReserviert, CreateStateAfterUpdateReserviert)

// Steps in procurement for so many pieces: N(change, which pieces, that of one piece)
#define Y_STK_BESCHAFFUNGSSCHRITTE(N)                                                                            \
  N(CreateStateAfterMovingToBeschaffung, IsBeschaffbar, CreateStateAfterMovingToBeschaffung)                     \
  N(CreateStateAfterFreigabeInBeschaffung, IsWartendInBeschaffungSetzbar, CreateStateAfterFreigabeInBeschaffung) \
  N(CreateStateAfterAktualisierungInBeschaffung, IsInBeschaffungAktualisierbar,                                  \
    CreateStateAfterAktualisierungInBeschaffung)                                                                 \
  N(CreateStateAfterFinishedBeschaffung, IsBeschafftSetzbar, CreateStateAfterFinishedBeschaffung)                \
  N(CreateStateAfterReaktivierungInBeschaffung, IsInBeschaffungReaktivierbar,                                    \
    CreateStateAfterReaktivierungInBeschaffung)                                                                  \
  N(CreateStateAfterHerausnahmeAusBeschaffung, IsAusBeschaffungHerausnehmbar,                                    \
    CreateStateAfterResetBeschaffungsState)

// The names that Y_PositionsStatus has
template <class Status>
class Y_PositionsStatusNames {
  using Neu = std::unique_ptr<Status>;
  using Liste = Y_StkUebDataListe;
  // Every method below reaches the real status through this cast, without virtual calls. It is
  // valid only if the object really is a Status derived from this very instantiation, as in class
  // X : Y_PositionsStatusNames<X>; with another type as argument the behaviour would be undefined.
  // The compiler needs the full definition of Status only once a method is used, so the class can
  // serve as a base while Status is still being defined.
  const Status& Self() const { return static_cast<const Status&>(*this); }

 public:
// Makes a getter that reads one number out of the counts of the status, with the entry's Name as
// index. Test and Label are not used in this expansion, but the macro has to accept them because
// each entry of Y_STATUS_COUNTS carries four arguments.
#define Y_NAMED(Name, Getter, Test, Label) \
  int Getter() const { return Self().GetStatusCounts()[Y_StatusCounts::Name]; }
  // The list comes from YStatusCounts.h, so a count added there gets its getter here without
  // further work. The #undef after it is required: the next group defines Y_NAMED with other
  // parameters, and a macro may not be redefined differently while it is still defined. The groups
  // that follow repeat this pattern, and where lists with different numbers of arguments share one
  // definition, its last parameter is an ellipsis that takes up the rest.
  Y_STATUS_COUNTS(Y_NAMED)
#undef Y_NAMED

  // Candidates, appended to the list; always true. Without a successor nothing can come back.
#define Y_NAMED(Name, Test) \
  bool Name(Liste& stuecke) const { return Self().Append(stuecke, &Y_StueckStatus::Test); }
  Y_STK_KANDIDATEN(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Name, Hier, Dort)                                                            \
  bool Name(Liste& stuecke, const Status* nachfolger) const {                                \
    return Self().Append(stuecke, &Y_StueckStatus::Hier, nachfolger, &Y_StueckStatus::Dort); \
  }
  Y_STK_RUECKKANDIDATEN(Y_NAMED)
#undef Y_NAMED

  // Takeover. Those into invoices come in the three forms that their lists stand for.
#define Y_NAMED(Art, Frage, Src, Dest)                                                            \
  Neu Src(const Liste& stuecke, Y_Error& error) const {                                           \
    return Self().CreateStateForSrcAfterUebergabe(Y_Uebergabe::Art, stuecke, {}, false, error);   \
  }
  Y_UEBERGABEN_MIT_MARKE(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art, Frage, Src, Dest)                                                                  \
  Neu Src(const Liste& stuecke, const Liste& verworfene, Y_Error& error) const {                        \
    return Self().CreateStateForSrcAfterUebergabe(Y_Uebergabe::Art, stuecke, verworfene, false, error); \
  }
  Y_UEBERGABEN_MIT_REST(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art, Frage, Src, ...)                                                                                \
  Neu Src(const Liste& stuecke, const Liste& verworfene, bool nurWeitergegebene, Y_Error& error) const {             \
    return Self().CreateStateForSrcAfterUebergabe(Y_Uebergabe::Art, stuecke, verworfene, nurWeitergegebene, error);  \
  }
  Y_UEBERGABEN_IN_RECHNUNG(Y_NAMED)
  Y_UEBERGABEN_MIT_KOPIE(Y_NAMED)
  Y_UEBERGABEN_AUS_HAUPTAUFTRAG(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art, Frage, Src, Dest)                                                                       \
  Neu Dest(const Liste& stuecke, const Y_ID& posId, const Y_ID& belegId, const Y_AtVKBelegArt& art,          \
           Y_Error&) const {                                                                                 \
    return Self().CreateStateForDestAfterUebernahme(Y_Uebergabe::Art, stuecke, {posId, belegId, art}, false); \
  }
  Y_UEBERGABEN_MIT_MARKE(Y_NAMED)
  Y_UEBERGABEN_MIT_REST(Y_NAMED)
  Y_UEBERGABEN_IN_RECHNUNG(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art, Frage, Src, Dest)                                                                       \
  Neu Dest(const Liste& stuecke, const Y_ID& posId, const Y_ID& belegId, const Y_AtVKBelegArt& art,          \
           bool kopie, Y_Error&) const {                                                                     \
    return Self().CreateStateForDestAfterUebernahme(Y_Uebergabe::Art, stuecke, {posId, belegId, art}, kopie); \
  }
  Y_UEBERGABEN_MIT_KOPIE(Y_NAMED)
#undef Y_NAMED

  // Hand-back
#define Y_NAMED(Art, Frage, Src)                                                         \
  Neu Src(const Liste& stuecke, Y_Error& error) const {                                  \
    return Self().CreateStateForSrcAfterReUebergabe(Y_Rueckgabe::Art, stuecke, error);   \
  }
  Y_RUECKGABEN(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Art, Dest)                                                                 \
  Neu Dest(const Liste& stuecke, Y_Error& error) const {                                   \
    return Self().CreateStateForDestAfterReUebernahme(Y_Ruecknahme::Art, stuecke, error);  \
  }
  Y_RUECKNAHMEN(Y_NAMED)
#undef Y_NAMED

  // Resets and procurement
#define Y_NAMED(Name, Schritt) \
  Neu Name() const { return Self().Changed(nullptr, &Y_StueckStatus::Schritt); }
  Y_STK_RESETS(Y_NAMED)
  Y_STK_BETRIEBSZUSTAENDE(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Name, Schritt)                                        \
  Neu Name(const Liste& stuecke, Y_Error& error) const {              \
    return Self().Changed(stuecke, &Y_StueckStatus::Schritt, error);  \
  }
  Y_STK_BETRIEBSZUSTAENDE(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Name, Test, Schritt)                                                       \
  Neu Name(int stueck) const {                                                             \
    return Self().Changed(&Y_StueckStatus::Test, &Y_StueckStatus::Schritt, stueck);        \
  }
  Y_STK_BESCHAFFUNGSSCHRITTE(Y_NAMED)
#undef Y_NAMED
};
