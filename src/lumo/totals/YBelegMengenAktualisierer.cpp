/*
 * Renews dependent quantities in a position table. DoWork visits the positions in turn, and the
 * visit methods let summing entries update themselves before their children are visited. When all
 * have succeeded, a second pass checks the summed positions, provided the table is the document's
 * own.
 */
#include "lumo/totals/YBelegMengenAktualisierer.h"

#include "lumo/agreements/YGeaendertePositionen.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"
#include "platform/core/YErrorHandler.h"

bool Y_BelegMengenAktualisierer::DoWork() {
  if (!m_posTab) return false;
  {
    // The cookie ends with this block, so the checks in the second pass run without it.
    const Y_ErrorHandlerCookie cookie(m_error);
    for (IPositionEntry* position : *m_posTab) {
      if (position->Visit(*this)) continue;
      m_error.AddHeadErrKey(L"ERF_ERR_UPDATE_POSITIONSMENGEN_FAILED",
                            {Y_LumoHelper::GetPosTabEntryIdentification(position)});
      return false;
    }
  }
  const IBeleg* const beleg = m_posTab->GetOwner();
  if (!beleg || beleg->GetPositionsDaten() != m_posTab) return true;  // an editor, which may be cancelled
  // By now all positions have been visited, which a check within the first loop could not count
  // on.
  for (IPositionEntry* position : *m_posTab)
    if (auto* const summe = position->IsSumPosTabEntry() ? dynamic_cast<Y_SumPosTabEntry*>(position) : nullptr;
        summe && summe->TakeSchwund())
      YCheckBerechneteSumme(*summe);
  return true;
}

// One that cannot be priced has said so, and the quantities do not depend on it.
bool Y_BelegMengenAktualisierer::VisitKonstruktionsVarEntry(Y_KonstruktionsVarEntry* entry) {
  if (entry) entry->FollowBasis();
  return entry != nullptr;
}

bool Y_BelegMengenAktualisierer::VisitSumPosTabEntry(Y_SumPosTabEntry* entry) {
  // Own quantities come first; if they fail, the children are not visited.
  return entry && entry->AktualisiereMengen() && Y_LumoVisitorHelper::VisitPosChildEntrys(entry, *this, m_error);
}

bool Y_BelegMengenAktualisierer::VisitSumZubehoerEntry(Y_SumZubehoerEntry* entry) {
  return entry && entry->AktualisiereMengen() && Y_LumoVisitorHelper::VisitPosChildEntrys(entry, *this, m_error);
}

bool Y_BelegMengenAktualisierer::VisitSumFolgeZubehoerEntry(Y_SumFolgeZubehoerEntry* entry) {
  return entry && entry->AktualisiereMengen();
}
