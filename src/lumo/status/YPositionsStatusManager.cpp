/*
 * Decides whether pieces of a position may move between documents and builds the status that
 * follows from a move or another change. Old statuses come in as const and each change yields a
 * new object, so nothing takes effect until the caller stores the result. The questions compare
 * piece counts through Fits, while most changes go through Run, which collects faults, reports
 * them and may hold the result back. In a move the giving side has to be computed before the
 * receiving side, because a null from it means the pieces must not arrive. No state is kept
 * between calls.
 */
#include "lumo/status/YPositionsStatusManager.h"

#include "lumo/status/YStueckIndex.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YAtWorkFlowFault.h"

namespace {

using Neu = Y_PositionsStatusManager::Neu;
using Status = Y_PositionsStatusManager::Status;
using Fault = Y_AtWorkFlowFault;

// Runs a transition and reports what it could not do. If that is under the fatal hint, there is no new status.
template <class Transition>
Neu Run(Status status, Transition transition, const Y_LStringW& fatalHint = {}) {
  // A null status ends here, before the transition is called, so the lambdas passed in may use
  // status without a test of their own.
  if (!status) return nullptr;
  Y_Error faults;
  Neu neu = transition(faults);
  // Reporting comes before the fatal test, so a refusal is told even when the caller gets null.
  // Faults that are not fatal are told too, and the new status is still returned.
  Y_PositionsStatusManager::ReportStatusChangeFault(faults);
  // Only the first item decides: with a hint given, a list that starts with that key is fatal,
  // whatever follows it. An empty hint, the default, makes no fault fatal. IsEmpty has to be
  // tested before front(), which needs an item to return.
  const bool fatal = !fatalHint.IsEmpty() && !faults.IsEmpty() && faults.ErrorItemListe().front().GetKey() == fatalHint;
  // The conditional builds its own unique_ptr from neu, and a unique_ptr cannot be copied, so the
  // move has to be written out.
  return fatal ? nullptr : std::move(neu);
}

// A count equal to the limit still fits. The fault comes as a function, so it is built and
// reported only when the limit is exceeded; the answer is then what YReportWorkFlowFault returns.
// In a chain of && the first failing test is thus the only one reported.
bool Fits(int wanted, int limit, Fault (*fault)()) { return wanted <= limit || YReportWorkFlowFault(fault()); }

// Shared by discarding, reactivating and GetPositionsStatus, so a kind added here also changes
// which documents can show Verworfen or RestVerworfen.
bool CanDiscard(const Y_AtVKBelegArt& art) { return art.IstAngebot() || art.IstAuftrag() || art.IstLieferschein(); }

}  // namespace

void Y_PositionsStatusManager::ReportStatusChangeFault(const Y_Error& faults) {
  // Lets Run call this after every transition without asking first whether anything went wrong.
  if (faults.IsEmpty()) return;
  YReportError(L"ERF_ERR_STATUS_CHANGE_ERROR_KEY", {}, faults);
}

// ---- Takeover

bool Y_PositionsStatusManager::IsUebergebbarIn(Y_Uebergabe an, Status status, Auftrag auftrag) {
  if (!status) return false;
  // Two counts are prepared because some targets take the discarded pieces into account and others
  // do not. With 3 pieces to move, 2 to discard and 4 that can be passed on, the default case
  // compares 5 with 4 and fails, while AbschlagsZahlung compares 3 with 4 and passes.
  const int stueck = auftrag.Stuecke.Anzahl(), mitRest = stueck + auftrag.Verworfene.Anzahl();
  switch (an) {
    case Y_Uebergabe::BetriebsAuftrag:
      return Fits(stueck, status->GetAnBAUebergebbareStkZahl(), Fault::WorkFlowFaultUebStkGroesserBetriebsAuftragStk);
    case Y_Uebergabe::Lieferschein:
      return Fits(stueck, status->GetLieferbareStkZahl(), Fault::WorkFlowFaultUebStkGroesserLieferStk);
    case Y_Uebergabe::Vertrag:
      return Fits(stueck, status->GetAnVertragUebergebbareStkZahl(), Fault::WorkFlowFaultUebStkGroesserVertragStk);
    case Y_Uebergabe::Gutschrift:
      return Fits(mitRest, status->GetGutschreibbareStkZahl(), Fault::WorkFlowFaultUebStkGroesserStk);
    // Measured against the billable pieces, not those that can be passed on, because a main order
    // keeps the two apart. The three names for invoices out of a main order all end in this case.
    case Y_Uebergabe::RechnungAusHauptAuftrag:
      return Fits(mitRest, status->GetAbrechenbareStkZahl(), Fault::WorkFlowFaultUebStkGroesserAbgerechneteStk);
    // Has the same limit and fault as the default, but pieces to be discarded do not use up any of
    // it.
    case Y_Uebergabe::AbschlagsZahlung:
      return Fits(stueck, status->GetUebergebbareStkZahl(), Fault::WorkFlowFaultUebStkGroesserStk);
    // Offers, the several kinds of order and the other invoices end here; moved and discarded
    // pieces must fit together.
    default: return Fits(mitRest, status->GetUebergebbareStkZahl(), Fault::WorkFlowFaultUebStkGroesserStk);
  }
}

// A fault that starts with s_uebergabe makes the result null, which tells the caller that the
// giving position refused a piece. Any other fault is reported and the new status still comes
// back. This does not ask IsUebergebbarIn itself.
Neu Y_PositionsStatusManager::CreateStateForSrcAfterUebergabe(Y_Uebergabe an, Status status, Auftrag auftrag,
                                                              bool nurWeitergegebene) {
  const auto transition = [&](Y_Error& faults) {
    return status->CreateStateForSrcAfterUebergabe(an, auftrag.Stuecke, auftrag.Verworfene, nurWeitergegebene, faults);
  };
  return Run(status, transition, Y_StueckFehler::s_uebergabe);
}

// Bypasses Run because this transition has no fault list to report, so the null test has to be
// made here.
Neu Y_PositionsStatusManager::CreateStateForDestAfterUebernahme(Y_Uebergabe an, Status status, Auftrag auftrag,
                                                                const Y_PosHerkunft& herkunft, bool kopie) {
  return status ? status->CreateStateForDestAfterUebernahme(an, auftrag.Stuecke, herkunft, kopie) : nullptr;
}

// Serves a position that has no status yet. With a transfer document as origin, an offer or order
// gets fresh pieces without any link to it, and herkunft and kopie are then not used. Every other
// case records the origin.
Neu Y_PositionsStatusManager::CreateStateForDestAfterUebernahme(Y_Uebergabe an, Auftrag auftrag,
                                                                const Y_PosHerkunft& herkunft, bool kopie) {
  // What a partner has sent is never handed back to him.
  if ((an == Y_Uebergabe::Angebot || an == Y_Uebergabe::Auftrag) && herkunft.BelegArt.IsValidInTransferBeleg())
    return CreateStateOhneHerkunft(auftrag);
  auto status = std::make_unique<Y_PositionsStatus>();
  // The pieces have to exist before SetHerkunft can give them an origin, so this call comes first.
  status->SetStueckZahl(auftrag.Stuecke, kopie);
  status->SetHerkunft(herkunft);
  return status;
}

// Builds a temporary status from the list and returns what its reset creates; the temporary itself
// is dropped at the end.
Neu Y_PositionsStatusManager::CreateStateOhneHerkunft(Auftrag auftrag) {
  Y_PositionsStatus uebernommen;
  uebernommen.SetStueckZahl(auftrag.Stuecke, false);
  return uebernommen.CreateStateAfterReset();
}

// Differs from CreateStateOhneHerkunft in the last step alone: just the origin state is reset
// here, not the whole status.
Neu Y_PositionsStatusManager::CreateStateFuerPartner(Auftrag auftrag) {
  Y_PositionsStatus uebernommen;
  uebernommen.SetStueckZahl(auftrag.Stuecke, false);
  return uebernommen.CreateStateAfterResetHerkunftState();
}

// Rebuilds the order's status from the synchronised list instead of changing the old one, and then
// adds the pieces that the list does not account for.
Neu Y_PositionsStatusManager::CreateStateForSrcAfterSync(Status status, Auftrag auftrag) {
  if (!status) return nullptr;
  auto neu = std::make_unique<Y_PositionsStatus>();
  neu->SetStueckZahl(auftrag.Stuecke, false);
  // An empty list leaves nothing that came from a predecessor, so no origin is set. The call
  // stands before AddStueckZahl, while the new status holds just the listed pieces.
  if (!auftrag.Stuecke.IsEmpty()) neu->SetHerkunft(status->GetHerkunft());
  // Take an old status of 10 pieces, 6 of them taken over, and a list of 8. If the list is not
  // complete, 6 are replaced and 10 - 6 = 4 are added, which gives 12. If Komplett is set, the 8
  // count as already contained, 10 - 8 = 2 are added and the total stays 10.
  const int bisherige = auftrag.Komplett ? auftrag.Stuecke.Anzahl() : status->GetAusVorgaengerUebernommeneStkZahl();
  neu->AddStueckZahl(status->GetStueckZahl() - bisherige);  // what the order has on top stays
  return neu;
}

// ---- Hand-back

bool Y_PositionsStatusManager::IsReUebergebbarIn(Y_Rueckgabe an, Status status, Auftrag auftrag) {
  using enum Y_Rueckgabe;
  if (!status) return false;
  const int stueck = auftrag.Stuecke.Anzahl(), kopiert = status->GetAusVorgaengerKopierteStkZahl();
  // A link of a chain copies what the one before it has billed. These pieces go back there, the others to the order.
  int erhalten = status->GetAusVorgaengerUebernommeneStkZahl();
  // With 10 pieces taken over, 4 of them copied, these two kinds can get back 4.
  if (an == AbschlagsZahlung || an == TeilRechnung) erhalten = kopiert;
  // For the same 10 and 4 an order or delivery note can get back 6. Kinds named in neither line
  // keep the full 10.
  if (an == Y_Rueckgabe::Auftrag || an == Lieferschein) erhalten -= kopiert;
  // A piece must both have come from the predecessor and still be free to pass on. With 6 received
  // and 5 free the limit is 5.
  if (!Fits(stueck, std::min(erhalten, status->GetUebergebbareStkZahl()), Fault::WorkFlowFaultReUebStkGroesserUebStk))
    return false;

  // Kept as a lambda so that the test runs, and its fault is reported, only for the targets that
  // need it.
  const auto abrechenbar = [&] {
    return Fits(stueck, status->GetAbrechenbareStkZahl(), Fault::WorkFlowFaultUebStkGroesserAbgerechneteStk);
  };
  if (an == Lv) return abrechenbar();
  // Offer and main order stand before the order's own processing, so a piece may return there only
  // if delivery, billing, works order and procurement have not used it. For the other kinds the
  // test above is enough.
  if (an != Angebot && an != HauptAuftrag) return true;
  const int wartend = status->GetInBeschaffungWartendeStkZahl();  // the change refuses these, and names them
  // The waiting pieces are added to the last two limits, so they do not fail here. With 3 pieces
  // free for the works order and 2 waiting, a request for 5 passes this test and is left to the
  // change to refuse.
  return Fits(stueck, status->GetLieferbareStkZahl(), Fault::WorkFlowFaultUebStkGroesserLieferStk) && abrechenbar() &&
         Fits(stueck, status->GetAnBAUebergebbareStkZahl() + wartend,
              Fault::WorkFlowFaultUebStkGroesserBetriebsAuftragStk) &&
         Fits(stueck, status->GetBeschaffbareStkZahl() + wartend, Fault::WorkFlowFaultUebStkGroesserBetriebsStk);
}

// The source here is the successor that gives pieces back. A fault that starts with s_reUebergabe
// yields null, so the predecessor must not be given them.
Neu Y_PositionsStatusManager::CreateStateForSrcAfterReUebergabe(Y_Rueckgabe an, Status status, Auftrag auftrag) {
  const auto transition = [&](Y_Error& faults) {
    return status->CreateStateForSrcAfterReUebergabe(an, auftrag.Stuecke, faults);
  };
  return Run(status, transition, Y_StueckFehler::s_reUebergabe);
}

// Cuts just the listed pieces from their origin; the overload without a list does so for the whole
// position. It shares the fatal key s_uebergabe with the takeover, so a refused piece gives null.
Neu Y_PositionsStatusManager::CreateStateAfterResetHerkunftState(Status status, Auftrag auftrag) {
  const auto transition = [&](Y_Error& faults) {
    return status->CreateStateAfterResetHerkunftState(auftrag.Stuecke, faults);
  };
  return Run(status, transition, Y_StueckFehler::s_uebergabe);
}

// No fatal key is passed, so faults are reported but never turn the result into null. The
// counterpart on the giving side is the one that can stop a hand-back.
Neu Y_PositionsStatusManager::CreateStateForDestAfterReUebernahme(Y_Ruecknahme aus, Status status, Auftrag auftrag) {
  return Run(status, [&](Y_Error& faults) {
    return status->CreateStateForDestAfterReUebernahme(aus, auftrag.Stuecke, faults);
  });
}

// ---- Within one document

// Makes CreateStateForSrcAfterSplit and its like: the transition of the status, with its faults reported.
#define Y_REPORTED(Name, Transition, Argument)                                           \
  Neu Y_PositionsStatusManager::Name(Status status, Argument argument) {                 \
    return Run(status, [&](Y_Error& faults) { return status->Transition(argument, faults); }); \
  }
// Each line makes one overload, chosen by whether the caller gives a count, a list or import data.
// None passes a fatal key, so a fault is reported and the transition's result is returned all the
// same. The lambda may capture by reference because Run calls it before it returns.
Y_REPORTED(CreateStateAfterIncreasingStkZahl, CreateStateAfterIncreasingStkZahl, int)
Y_REPORTED(CreateStateAfterIncreasingStkZahl, CreateStateAfterIncreasingStkZahl, const X_String&)
Y_REPORTED(CreateStateAfterDecreasingStkZahl, CreateStateAfterDecreasingStkZahl, int)
Y_REPORTED(CreateStateAfterDecreasingStkZahl, CreateStateAfterDecreasingStkZahl, const Y_Kid_Array&)
Y_REPORTED(CreateStateForSrcAfterSplit, CreateStateForSplittSrc, int)
Y_REPORTED(CreateStateForSrcAfterSplit, CreateStateForSplittSrc, const Y_Kid_Array&)
Y_REPORTED(CreateStateForDestAfterSplit, CreateStateForSplittDest, int)
Y_REPORTED(CreateStateForDestAfterSplit, CreateStateForSplittDest, const Y_Kid_Array&)
Y_REPORTED(CreateStateAfterAufmassImport, CreateStateAfterAufmassImport, const Y_AufmassPosData&)
Y_REPORTED(CreateStateAfterAufmassImport, CreateStateAfterAufmassImport, const Y_AufmassStkData&)

Neu Y_PositionsStatusManager::CreateStateAfter(Schritt schritt, Status status, Auftrag auftrag) {
  // The parentheses are needed, as a call binds more tightly than ->*. The type Schritt also picks
  // the overload with list and fault list where the status has one of the same name without
  // arguments. Only auftrag.Stuecke is used; pieces to be discarded play no part.
  return Run(status, [&](Y_Error& faults) { return (status->*schritt)(auftrag.Stuecke, faults); });
}

// Run tests status alone; other is handed to the transition as it came.
Neu Y_PositionsStatusManager::CreateStateForMerge(Status status, Status other, const Y_Kid_Array& stuecke) {
  return Run(status, [&](Y_Error& faults) { return status->CreateStateForMerge(stuecke, other, faults); });
}

// The delivery note has to be tested first, because CanDiscard accepts it too and would send it
// down the order's path. Offers share that path with orders.
Neu Y_PositionsStatusManager::CreateStateAfterVerwerfen(const Y_AtVKBelegArt& art, Status status) {
  if (art.IstLieferschein()) return CreateStateAfterVerwerfenInLieferschein(status);
  if (CanDiscard(art)) return CreateStateAfterVerwerfenInAuftrag(status);
  // For a wrong kind of document the fault is reported and an unchanged copy returned, so the
  // caller can store the result as usual without losing the status.
  YReportError(L"ERF_ERR_VERWERFEN_BELEGART_MISMATCH", {art.GetT()});
  return status ? status->CreateCopy() : nullptr;
}

// Chooses its path in the same order as CreateStateAfterVerwerfen, so a kind that can discard can
// also undo it. A wrong kind again gets a report and an unchanged copy.
Neu Y_PositionsStatusManager::CreateStateAfterReaktivierung(const Y_AtVKBelegArt& art, Status status) {
  if (art.IstLieferschein()) return CreateStateAfterReaktivierungInLieferschein(status);
  if (CanDiscard(art)) return CreateStateAfterReaktivierungInAuftrag(status);
  YReportError(L"ERF_ERR_REAKTIVIERUNG_BELEGART_MISMATCH", {art.GetT()});
  return status ? status->CreateCopy() : nullptr;
}

// ---- Statuses by the kind of document

Y_AtPositionStatus Y_PositionsStatusManager::GetPositionsStatus(Status status, const Y_AtVKBelegArt& art) {
  // Comes before the null test, so a transfer document shows Importiert even for a position
  // without a status.
  if (art.IsValidInTransferBeleg()) return Y_AtPositionStatus::Importiert();
  if (!status) return Y_AtPositionStatus::Erfasst();
  const int verworfen = status->GetVerworfeneStkZahl();
  // Discarding is shown only once the whole position is settled; while a piece is open the
  // ordinary status stands. The test for 0 also keeps a position without pieces from counting as
  // fully discarded, since 0 would equal its total.
  if (!CanDiscard(art) || !status->IsAbgewickelt() || verworfen == 0) return status->GetPositionsStatus();
  // Of 5 settled pieces, 5 discarded give Verworfen, while 2 discarded and 3 passed on give
  // RestVerworfen.
  return verworfen == status->GetStueckZahl() ? Y_AtPositionStatus::Verworfen() : Y_AtPositionStatus::RestVerworfen();
}

// The null test stands first in the condition, so status is used only when it exists. Just a main
// order shows its billing; any other kind gets NichtBerechnet, even if the status holds something
// else.
Y_AtAbrechnungStatus Y_PositionsStatusManager::GetAbrechnungsStatus(Status status, const Y_AtVKBelegArt& art) {
  return status && art.IstHauptAuftrag() ? status->GetAbrechnungsStatus() : Y_AtAbrechnungStatus::NichtBerechnet();
}

Y_AtBAStatus Y_PositionsStatusManager::GetBAStatus(Status status, const Y_AtVKBelegArt& art) {
  return status && art.IstAuftrag() ? status->GetBAStatus() : Y_AtBAStatus::NichtAnBaUebergeben();
}

// The works order shows this status as well as the order, unlike GetBAStatus, which answers for
// the order alone.
Y_AtBetriebsStatus Y_PositionsStatusManager::GetBetriebsStatus(Status status, const Y_AtVKBelegArt& art) {
  return status && (art.IstAuftrag() || art.IstBetriebsAuftrag()) ? status->GetBetriebsStatus()
                                                                  : Y_AtBetriebsStatus::NichtAufbereitet();
}

// Credit is shown for these two kinds of invoice only; for the others the pieces may hold a credit
// state that stays hidden here.
Y_AtGutschriftsStatus Y_PositionsStatusManager::GetGutschriftsStatus(Status status, const Y_AtVKBelegArt& art) {
  return status && (art.IstRechnung() || art.IstSchlussRechnung()) ? status->GetGutschriftsStatus()
                                                                   : Y_AtGutschriftsStatus::NichtGutgeschrieben();
}

Y_AtLieferStatus Y_PositionsStatusManager::GetLieferStatus(Status status, const Y_AtVKBelegArt& art) {
  return status && art.IstAuftrag() ? status->GetLieferStatus() : Y_AtLieferStatus::NichtGeliefert();
}

Y_AtVertragStatus Y_PositionsStatusManager::GetVertragStatus(Status status, const Y_AtVKBelegArt& art) {
  return status && art.IstAuftrag() ? status->GetVertragStatus() : Y_AtVertragStatus::NichtAnVertragUebergeben();
}
