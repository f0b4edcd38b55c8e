/*
 * Links a line of a parts list with the summed follow-up accessory that counts it. The link has
 * two ends: the line holds the id of the sum, and the sum lists the line. Attach sets both,
 * DeleteRefToSumFolgeZubehoer clears both, and the ChangeId methods mend one end when the id at
 * the other has changed.
 */
#include "lumo/managers/YSumFolgeZubehoerManager.h"

#include "lumo/postab/YPosTab.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"

using Self = Y_SumFolgeZubehoerManager;

bool Self::InitNewRefToSumFolgeZubehoer(Y_StueckListEntry* line, Y_SumFolgeZubehoerEntry* summe) {
  if (!line || !summe) return false;
  // Checked before anything is copied, since a new line has no quantity of its own to fall back
  // on.
  if (!summe->GetOriginalMenge()) return YFail(m_error, L"STD_ERROR", {L"Originalmenge nicht vorhanden"});
  YCopySummenArtikel(*line, *summe);
  line->GetDaten().m_intern = summe->IsInternesZubehoer();
  Y_Archive menge(*summe->GetOriginalMenge());
  line->GetDaten().m_artikelMenge.LoadFromArchive(menge);
  // Known only after loading. The line is then partly filled but not attached, so the caller
  // should drop it.
  if (menge.IsDamaged()) return YFail(m_error, L"YCORE_ERR_ARCHIVE_DAMAGED");
  line->GetDaten().PutPosArt(summe->GetPosArt()->CreateCopy());
  return Attach(*line, *summe);
}

bool Self::InitRefToSumFolgeZubehoer(Y_StueckListEntry* line, Y_SumFolgeZubehoerEntry* summe) {
  if (!UpdateRefToSumFolgeZubehoer(line, summe)) return false;
  line->SetAdditionalArtikelData(summe->GetAdditionalArtikelData());
  return Attach(*line, *summe);
}

bool Self::Attach(Y_StueckListEntry& line, Y_SumFolgeZubehoerEntry& summe) {
  // The line is marked first; if that fails, the sum does not list it.
  return line.SetSummiert(true, summe.GetKid()) && summe.AddRefToFolgeZubehoer(&line);
}

bool Self::UpdateRefToSumFolgeZubehoer(Y_StueckListEntry* line, Y_SumFolgeZubehoerEntry* summe) {
  if (!line || !summe) return false;
  YCopySummenStammdaten(*line, *summe);
  line->GetDaten().PutPosArt(summe->GetPosArt()->CreateCopy());
  line->SetDirty(IPosTabEntry::CausePreis);
  return true;
}

// It goes with its accessory again, also where the sum was made an option.
bool Self::DeleteRefToSumFolgeZubehoer(Y_StueckListEntry* line, Y_SumFolgeZubehoerEntry* summe) {
  // The owner is needed because the line takes its kind from it again.
  if (!line || !summe || !line->GetOwner()) return false;
  line->GetDaten().PutPosArt(line->GetOwner()->GetPosArt()->CreateCopy());
  return line->SetSummiert(false, {}) && summe->RemoveRefToFolgeZubehoer(line);
}

bool Self::RestoreRefToSumFolgeZubehoer(Y_StueckListEntry* line, Y_SumFolgeZubehoerEntry* summe) {
  return summe && summe->AddRefToFolgeZubehoer(line);
}

bool Self::ChangeIdInSumFolgeZubehoer(Y_StueckListEntry* line, const Y_ID& oldId) {
  if (!line || !m_posTab) return false;
  const X_Id& kid = line->GetSumFolgeZubId();
  auto* summe = dynamic_cast<Y_SumFolgeZubehoerEntry*>(m_posTab->pFindKeyExact(kid.ToKid()));
  if (summe) summe->GetBezug().Replace(oldId, line->GetKid());
  else m_error.AddTailErrKey(L"ERF_ERR_POSTABENTRY_NOT_FOUND", {L"Y_SumFolgeZubehoerEntry", kid.ToString()});
  return summe != nullptr;
}

bool Self::ChangeIdInStueckListEntries(Y_SumFolgeZubehoerEntry* summe) {
  // The flag is passed back as it is, so only the id changes.
  return summe && m_posTab &&
         summe->GetBezug().ForEach<Y_StueckListEntry>(
             *m_posTab, L"Y_StueckListEntry", m_error,
             [&](Y_StueckListEntry& line) { return line.SetSummiert(line.IsSummiertesZubehoer(), summe->GetKid()); });
}
