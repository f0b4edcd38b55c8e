/*
 * Turns a copied quote, order or invoice into a fresh document. Each position is reset first, then
 * the references between positions are renewed, and the states come last. A failed step does not
 * stop the later ones; it only makes the result false.
 */
#include "lumo/checkers/YBelegCopySettingsChecker.h"

#include "lumo/checkers/YPosTabEntryDuplicateSettingsChecker.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabIdRefAktualisierer.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPositionsStatus.h"
#include "platform/appfw/YAtVKBelegArt.h"

// Nothing of the copy is cancelled, and only a main order is asked for the same windows again. A quote has sold its own
// once: those of the copy are new ones.
static void OeffneAbruf(Y_PosTab& posTab) {
  for (IPositionEntry* position : posTab)
    if (const Y_PositionsStatus* status = position->GetPosState())
      position->SetState(position->GetVorgaengerBelegArt().IstHauptAuftrag()
                             ? status->CreateStateAfterReaktivierungInAuftrag()
                             : status->CreateStateAfterReset());
}

bool Y_BelegCopySettingsChecker::VisitBeleg(IBeleg& beleg) {
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  if (art.IstAngebot() || art.IstAuftrag() || art.IstRechnung()) return Prepare(beleg);
  if (art.IstHauptAuftrag() || art.IstLv() || art.IstLvAbrechnung()) return true;  // these stay mere copies
  return YFail(GetError(), L"STD_ERROR", {ClassName() + L": " + beleg.ClassName() + L" not supported!"});
}

bool Y_BelegCopySettingsChecker::Prepare(IBeleg& beleg) {
  Y_PosTab& posTab = *beleg.GetPositionsDaten();
  Y_PosTabEntryDuplicateSettingsChecker duplicate(Y_PosTabEntryDuplicateSettingsChecker::Keep, &posTab);
  // Read before the loop changes the positions; ReportVerkaufte needs them afterwards.
  const auto optionen = Y_PosUebAuftraege::GetOptionen(posTab);
  bool ok = true;
  for (IPositionEntry* position : posTab) {
    ok &= position->Visit(duplicate);
    if (!position->IsNachtrag() && !position->IsBedarf()) continue;
    position->SetPosArt(std::make_unique<Y_PosTabEntryArtStandard>());
    if (position->IsSumZubehoerEntry()) ok &= position->DoAfterUpdate();  // the accessories that it sums follow
  }
  Y_PosUebAuftraege::ReportVerkaufte(posTab, optionen);
  GetError().AddTailError(duplicate.GetError());
  // The document duplicates its technical records only if the positions share none; if that fails,
  // it counts as sharing too.
  m_sharesTechnikDaten = duplicate.SharesTechnikDaten() || !beleg.GetEinstellungsDaten()->DuplicateTechnikSaetze();
  // Only now, because a position can refer to one further down, which gets its new id later in the
  // loop.
  ok &= Y_PosTabIdRefAktualisierer().DoWork(&posTab);
  if (m_mode & TeilAuftrag) OeffneAbruf(posTab);
  ok &= m_mode & TeilAuftrag ? beleg.SetStateAfterResetExceptHerkunft() : beleg.SetStateAfterReset();
  // Called before ok is tested, so that the planning data is reset even after a failure.
  return beleg.ResetPlanungsDaten() && ok;
}
