#include "lumo/checkers/YPosTabEntryDuplicateSettingsChecker.h"

#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/postab/YStueckzahl.h"

bool Y_PosTabEntryDuplicateSettingsChecker::Prepare(IPosTabEntry& entry, Kinds kind) {
  if (IsKeep()) return true;
  if (!entry.IsPosExtension()) entry.SetPosNbr(Y_PosNummer());
  if (entry.IsPosition()) {
    auto& position = static_cast<IPositionEntry&>(entry);
    const int stueck = position.GetStueck();
    ResetLife(position);
    ResetRefs(position);
    position.SetPosNbrIntern({});
    position.SetPosNbrArchitekt(Y_PosNummer());
    position.SetStueck(stueck);
    if (kind == SumPosTabEntry) static_cast<Y_SumPosTabEntry&>(entry).ResetPosBezugsListe();
    return true;
  }
  ResetSummiertesZubehoer(entry);
  // What the entry above it is not, it cannot be. An option is sold by that: who has the duplicate made, says so.
  const IPosTabEntry& owner = *entry.GetOwner();
  if (YIsUnerwuenscht(entry, owner.IsAlternativ(), owner.IsBedarf()) || (entry.IsNachtrag() && !owner.IsNachtrag()))
    SetStandard(entry);
  return true;
}
