// The transitions that move pieces from one document to the next, and back.
#include "lumo/status/YPositionsStatus.h"
#include "lumo/status/YStueckIndex.h"

namespace {

using Stk = Y_StueckStatus;

// Describes a transition as data: which pieces may make it and what becomes of them. Apply carries
// it out, so a new kind of transition needs an entry in GetRegel and no loop of its own.
struct Regel {
  Stk::Test Test = nullptr;  // null: every piece
  // Must be set, since Apply calls it without a check. It returns the new state, which Apply then
  // assigns to the piece.
  Stk::Wechsel Wechsel = nullptr;
  Stk::Test Weitergegeben = nullptr;  // of a piece that has gone on to the document that is billed
  bool MitRest = false;               // the other pieces can be discarded in the same step
};

// Destinations without a case of their own get the rule for an ordinary handover, and so does a
// value newly added to the enum.
Regel GetRegel(Y_Uebergabe an) {
  switch (an) {
    case Y_Uebergabe::BetriebsAuftrag: return {&Stk::IsAnBAUebergebBar, &Stk::CreateStateAfterMovingToBA};
    case Y_Uebergabe::Gutschrift: return {&Stk::IsGutschreibbar, &Stk::CreateStateAfterGutschrift};
    case Y_Uebergabe::Lieferschein: return {&Stk::IsLieferbar, &Stk::CreateStateAfterLieferung};
    case Y_Uebergabe::Vertrag: return {&Stk::IsAnVertragUebergebBar, &Stk::CreateStateAfterMovingToVertrag};
    // Here the additional test asks whether the piece was handed on; in the ordinary handover
    // below it asks whether the piece was delivered.
    case Y_Uebergabe::RechnungAusHauptAuftrag:
      return {&Stk::IsAbrechenbar, &Stk::CreateStateAfterAbrechnung, &Stk::IsUebergeben, true};
    default: return {&Stk::IsUebergebbar, &Stk::CreateStateAfterUebergabe, &Stk::IsGeliefert, true};
  }
}

// Taking back uses neither the additional test nor the discarding of other pieces, so those fields
// keep their defaults.
Regel GetRegel(Y_Ruecknahme aus) {
  switch (aus) {
    case Y_Ruecknahme::RechnungInHauptAuftrag:
      return {&Stk::IsReAbrechenbar, &Stk::CreateStateAfterResetAbrechnungsState};
    case Y_Ruecknahme::Lieferschein: return {&Stk::IsReLieferbar, &Stk::CreateStateAfterResetLieferState};
    case Y_Ruecknahme::BetriebsAuftrag: return {&Stk::IsAusBAReUebernehmBar, &Stk::CreateStateAfterResetBAState};
    case Y_Ruecknahme::Vertrag: return {&Stk::IsAusVertragReUebernehmBar, &Stk::CreateStateAfterResetVertragState};
    case Y_Ruecknahme::Gutschrift: return {&Stk::IsReGutschreibbar, &Stk::CreateStateAfterResetGutschriftsState};
    default: return {&Stk::IsReUebernehmbar, &Stk::CreateStateAfterRueckUebernahme};
  }
}

// Every listed piece is tried, and sees what was done to those before it.
void Apply(std::vector<Stk>& stuecke, const Y_StkUebDataListe& liste, const Regel& regel, Y_StueckFehler&& fehler) {
  if (liste.IsEmpty()) return;
  // Built once for the whole list. That works because the loop replaces pieces in place and never
  // inserts, removes or reorders them.
  const Y_StueckIndex index(stuecke, Y_StueckIndex::ByKid);
  for (const Y_PosStkUebData& genannt : liste) {
    const int place = index.Find(genannt.Kid);
    if (place < 0) {
      fehler.NotFound(genannt.Kid);
      continue;
    }
    Stk& stueck = stuecke[std::size_t(place)];
    // A null test counts as passed. A refused piece keeps its state and the loop goes on, so the
    // result may be partial: of five named pieces, one unknown and one refused, three change.
    if ((regel.Test && !(stueck.*regel.Test)()) || (regel.Weitergegeben && !(stueck.*regel.Weitergegeben)()))
      fehler.Refused(stueck);
    else stueck = (stueck.*regel.Wechsel)();
  }
}

}  // namespace

// The rule has no test, so a named piece can fail only by not being found. As in the other
// transitions, the work is done on a copy and this status stays as it is.
auto Y_PositionsStatus::Changed(const Liste& stuecke, Wechsel wechsel, Y_Error& error) const -> Neu {
  Stuecke neu = m_stuecke;
  Apply(neu, stuecke, {.Wechsel = wechsel}, {error, Y_StueckFehler::s_uebergabe});
  return Make(m_herkunft, std::move(neu));
}

auto Y_PositionsStatus::CreateStateForSrcAfterUebergabe(Y_Uebergabe an, const Liste& stuecke, const Liste& verworfene,
                                                        bool nurWeitergegebene, Y_Error& error) const -> Neu {
  Regel regel = GetRegel(an);
  // Without the flag, pieces that have not gone on are accepted as well; the main test of the rule
  // still applies.
  if (!nurWeitergegebene) regel.Weitergegeben = nullptr;
  Stuecke neu = m_stuecke;
  Apply(neu, stuecke, regel, {error, Y_StueckFehler::s_uebergabe});
  // Runs on the result of the handover, so a piece named in both lists must still be discardable
  // after it. For rules without MitRest the second list is ignored.
  if (regel.MitRest)
    Apply(neu, verworfene, {&Stk::IsVerwerfbar, &Stk::CreateStateAfterVerwerfen},
          {error, L"ERF_HINT_POS_VERWERFEN_INCOMPLETE"});
  return Make(m_herkunft, std::move(neu));
}

// Adds pieces without testing them and replaces the origin of the position by the given one. With
// an empty list the old origin stays.
auto Y_PositionsStatus::CreateStateForDestAfterUebernahme(Y_Uebergabe an, const Liste& stuecke,
                                                          const Y_PosHerkunft& herkunft, bool kopie) const -> Neu {
  if (stuecke.IsEmpty()) return CreateCopy();
  // One waiting piece is enough: if one of ten waits, three new ones will wait too. The kopie flag
  // has no effect on them.
  const bool wartend =  // pieces that join waiting ones wait too
      (an == Y_Uebergabe::Auftrag || an == Y_Uebergabe::BetriebsAuftrag) && GetInBeschaffungWartendeStkZahl() > 0;
  Stuecke neu = m_stuecke;
  for (const Y_PosStkUebData& stueck : stuecke)
    neu.push_back(wartend ? Stk::CreateStueckStatusWartendInBeschaffung(stueck.Kid, stueck.Baunummer)
                          : Stk::CreateStueckStatusAusVorgUebernommen(stueck.Kid, stueck.Baunummer, kopie));
  return Make(herkunft, std::move(neu));
}

// The pieces leave this position altogether, while CreateStateForDestAfterReUebernahme keeps them
// and changes their state. Pieces not found or refused remain.
auto Y_PositionsStatus::CreateStateForSrcAfterReUebergabe(Y_Rueckgabe an, const Liste& stuecke, Y_Error& error) const
    -> Neu {
  const bool kopien = an == Y_Rueckgabe::AbschlagsZahlung || an == Y_Rueckgabe::TeilRechnung;
  const Test test = kopien ? &Stk::IsAnTRReUebergebbar : &Stk::IsReUebergebbar;
  // A bill of quantities has no pieces that these could name.
  Y_StueckIndex index(m_stuecke, an == Y_Rueckgabe::Lv ? Y_StueckIndex::ByKid : Y_StueckIndex::ByVorgaenger);
  Y_StueckFehler fehler(error, Y_StueckFehler::s_reUebergabe);
  // Collected first and removed together at the end, because removing within the loop would shift
  // the places that the index returns.
  std::vector<int> places;
  for (const Y_PosStkUebData& genannt : stuecke) {
    const int place = index.Find(genannt.Kid);
    if (place < 0) {
      fehler.NotFound(genannt.Kid);
    } else if (const Stk& stueck = m_stuecke[std::size_t(place)]; !(stueck.*test)()) {
      fehler.Refused(stueck);
    } else {
      places.push_back(place);
      // Keeps a second mention of the same Kid from entering this place twice. A refused piece is
      // not forgotten.
      index.Forget(genannt.Kid);
    }
  }
  return Without(places);
}

auto Y_PositionsStatus::CreateStateForDestAfterReUebernahme(Y_Ruecknahme aus, const Liste& stuecke,
                                                            Y_Error& error) const -> Neu {
  Stuecke neu = m_stuecke;
  Apply(neu, stuecke, GetRegel(aus), {error, L"ERF_HINT_POS_REUEBERNAHME_INCOMPLETE"});
  return Make(m_herkunft, std::move(neu));
}

auto Y_PositionsStatus::CreateStateAfterResetHerkunftState(const Liste& vorgaengerStuecke, Y_Error& error) const
    -> Neu {
  if (vorgaengerStuecke.IsEmpty()) return CreateCopy();
  Y_StueckIndex index(m_stuecke, Y_StueckIndex::ByVorgaenger);
  Y_StueckFehler fehler(error, Y_StueckFehler::s_uebergabe);
  // A copy of the same length in the same order, so places found in m_stuecke are valid here too.
  Stuecke neu = m_stuecke;
  for (const Y_PosStkUebData& genannt : vorgaengerStuecke) {
    const int place = index.Find(genannt.Kid);
    // Done before the outcome is known, so a Kid is used up even if its piece is refused.
    index.Forget(genannt.Kid);
    if (place < 0) {
      fehler.NotFound(genannt.Kid);
    } else if (Stk& stueck = neu[std::size_t(place)]; !stueck.IsUebergebbar()) {
      fehler.Refused(stueck);  // who has billed it took it from the predecessor, too
    } else {
      stueck = stueck.CreateStateAfterTrennung();
    }
  }
  Neu status = Make(m_herkunft, std::move(neu));
  // Asks the new status, not this one: the origin is dropped only when the position no longer
  // counts as taken over or copied.
  if (!status->IsAusVorgBelegUebernommen() && !status->IsAusVorgBelegKopiert()) status->m_herkunft = {};
  return status;
}
