/*
 * Decides whether a document or process was read whole enough to make something from it, and runs
 * exports behind that check. The document check asks its process for the damage and, for a down
 * payment that shows positions, also for its order. YExport adds a scope that notices missing
 * answers, and YExportMitSummen calls YTellAlteSummen before the work.
 */
#include "lumo/process/YIntakt.h"

#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/totals/YAlteSummen.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YErrorHandler.h"

namespace {
// One that was deleted is missing, not damaged.
bool IsBezugIntakt(const Y_VkVorgang& vorgang, const X_Id& bezug, Y_Error& error) {
  // Collected apart, so that the reasons for a deleted document do not reach the caller.
  Y_Error gruende;
  return bezug.IsNull() || vorgang.GetIntactBeleg(bezug.ToKid(), gruende) || !vorgang.GetShortBelegRef(bezug.ToKid()) ||
         YFail(error, gruende);
}
}  // namespace

bool YIsIntakt(const IBeleg& beleg, Y_Error& error) {
  const Y_VkVorgang* const vorgang = beleg.GetVorgang();
  if (!vorgang) return true;
  // A different object under this id means a copy or damage, so the references are searched; a
  // document that none of them means passes.
  if (vorgang->GetIntactBeleg(beleg.GetKid(), NoError()) != &beleg) {
    for (Y_Ref1To1Beleg* ref : vorgang->GetStatusIterator()) {
      // The damage may have struck its id.
      const bool gemeint = ref->GetKid() == beleg.GetKid() || (ref->IsDamaged() && ref->GetObj(vorgang) == &beleg);
      if (gemeint && !vorgang->GetIntactBeleg(ref->GetKid(), error)) return false;
    }
  }
  const Y_AbschlagsZahlung* const abschlag = beleg.GetAbschlagsZahlung();
  return !abschlag || !abschlag->ShowsPositionen() || IsBezugIntakt(*vorgang, beleg.GetReferenzBelegId(), error);
}

bool YIsIntakt(const IBeleg& beleg) {
  Y_Error error;
  return YIsIntakt(beleg, error) || YReportError(error);
}

bool YIsIntakt(const Y_VkVorgang& vorgang, Y_Error& error) {
  return !vorgang.IsDamaged() || YFail(error, L"ERR_LUMO_BELEGDATEN_KORRUPT", {vorgang.GetVorgangsNummer()});
}

bool YIsIntakt(const Y_VkVorgang& vorgang) {
  Y_Error error;
  return YIsIntakt(vorgang, error) || YReportError(error);
}

bool YHatIntakteBezuege(const IBeleg& beleg, Y_Error& error) {
  const Y_VkVorgang* const vorgang = beleg.GetVorgang();
  return !vorgang || (IsBezugIntakt(*vorgang, beleg.GetReferenzBelegId(), error) &&
                      IsBezugIntakt(*vorgang, beleg.GetVorgaengerBelegId(), error));
}

bool YExport(const IBeleg& beleg, Y_Error& error, const std::function<bool()>& work) {
  if (!YIsIntakt(beleg, error)) return false;
  // Opened before the work, or the answers missed during it would not be noticed. Missing ones
  // make the result false even when the work succeeded.
  const Y_AnswerScope answers;
  const bool done = work();
  return answers.AreComplete(error) && done;
}

bool YExportMitSummen(const IBeleg& beleg, Y_Error& error, const std::function<bool()>& work) {
  return YExport(beleg, error, [&] {
    YTellAlteSummen(beleg);
    return work();
  });
}
