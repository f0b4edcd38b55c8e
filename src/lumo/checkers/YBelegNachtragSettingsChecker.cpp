#include "lumo/checkers/YBelegNachtragSettingsChecker.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YPosTabEntryArt.h"

bool Y_BelegNachtragSettingsChecker::DoWork(IBeleg* kopie) {
  if (!kopie) return false;
  if (m_mode & (NurLetzter | OhneLetzten)) {
    int rang = -1;
    const Y_NachtragsText* letzter = nullptr;
    if (!kopie->GetLatestNachtragInfos(rang, letzter) || !letzter)
      return YFail(GetError(), L"ERF_ERR_LATEST_NACHTRAG_NOT_FOUND");
    m_nachtrag = letzter->GetKid();
  }
  return VisitBeleg(*kopie);
}

bool Y_BelegNachtragSettingsChecker::DoWork(IBeleg* kopie, int nachtrag) {
  if (!kopie || !kopie->GetVorgang()) return false;
  const Y_NachtragsTextListe& texte = kopie->GetVorgang()->GetNachtragsTexte();
  if (nachtrag < 1 || nachtrag > texte.Anzahl())
    return YFail(GetError(), L"ERF_ERR_NACHTRAG_NOT_FOUND", {MakeString(nachtrag)});
  m_nachtrag = texte[std::size_t(nachtrag - 1)].GetKid();
  return VisitBeleg(*kopie);
}

bool Y_BelegNachtragSettingsChecker::VisitBeleg(IBeleg& beleg) {
  if (!beleg.GetBelegArt().IstAuftrag() && !beleg.GetBelegArt().IstHauptAuftrag()) return true;
  Y_PosTab* const posTab = beleg.GetPositionsDaten();
  if (!posTab) return YFail(GetError(), L"LUMO_ERR_REF_POSDATEN_NULL_KEY");
  {
    const Y_PosTabModeScope scope(*posTab, Y_PosTab::OhneBelegUpdate);
    Y_Kid_Array removed;
    for (const IPositionEntry* position : *posTab)
      if (IsRemoved(*position)) removed.AddTail(position->GetKid());
    for (const Y_ID kid : removed)
      if (Y_ListPos pos; posTab->pFindKey(kid, pos)) posTab->RemoveAt(pos);
  }
  posTab->AktualisiereAlles();
  beleg.AktualisiereAlles();
  return true;
}

bool Y_BelegNachtragSettingsChecker::IsRemoved(const IPositionEntry& position) const {
  if (m_mode & OhneAlle) return position.IsNachtrag();
  const bool chosen = position.IsNachtrag() && position.GetPosArt()->GetNachtragsBeschreibungKey() == m_nachtrag;
  return m_mode & (NurLetzter | NurEiner) ? !chosen : m_mode & OhneLetzten && chosen;
}
