#include "lumo/process/YIntakt.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/process/YVkVorgang.h"

bool YIsIntakt(const IBeleg& beleg, Y_Error& error) {
  const Y_VkVorgang* const vorgang = beleg.GetVorgang();
  if (!vorgang) return true;
  for (Y_Ref1To1Beleg* ref : vorgang->GetStatusIterator()) {
    // The damage may have struck its id.
    const bool gemeint = ref->GetKid() == beleg.GetKid() || (ref->IsDamaged() && ref->GetObj(vorgang) == &beleg);
    if (gemeint && !vorgang->GetIntactBeleg(ref->GetKid(), error)) return false;
  }
  return true;
}

bool YIsIntakt(const IBeleg& beleg) {
  Y_Error error;
  if (YIsIntakt(beleg, error)) return true;
  YGetActiveErrorHandler().HandleErrors(error);
  return false;
}

bool YHatIntakteBezuege(const IBeleg& beleg, Y_Error& error) {
  const Y_VkVorgang* const vorgang = beleg.GetVorgang();
  const auto isIntakt = [&](const X_Id& bezug) {
    return bezug.IsNull() || !vorgang->GetBeleg(bezug.ToKid()) || vorgang->GetIntactBeleg(bezug.ToKid(), error);
  };
  return !vorgang || (isIntakt(beleg.GetReferenzBelegId()) && isIntakt(beleg.GetVorgaengerBelegId()));
}
