#include "lumo/checkers/YBelegNachtragSettingsChecker.h"

#include "lumo/checkers/YPosTabEntryBaseSettingsChecker.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"

namespace {
// What summed only accessories of the other part has nothing to print.
void RemoveLeereSummen(Y_PosTab& posTab) {
  for (int i = posTab.Anzahl(); i-- > 0;) {
    const IPositionEntry& position = *posTab.pElement(i);
    Y_Kid_Array bezug;
    Y_ListPos pos(i);
    if (position.IsSumZubehoerEntry() && position.GetPosBezugsListe(bezug) && bezug.IsEmpty()) posTab.RemoveAt(pos);
  }
}

using Nachtrag = std::optional<Y_ID>;  // none: the order itself

Nachtrag GetNachtrag(const IPositionEntry& position) {
  const auto* const variante = dynamic_cast<const Y_KonstruktionsVarEntry*>(&position);
  if (const IPositionEntry* const fenster = variante ? variante->GetRefKonstruktion() : nullptr)
    return GetNachtrag(*fenster);  // without it, it would cost nothing
  return position.IsNachtrag() ? Nachtrag(position.GetPosArt()->GetNachtragsBeschreibungKey()) : std::nullopt;
}

// A fixed amount belongs to the order itself. One that sells nothing but supplements has it in that of its first line.
Nachtrag FindTeilMitFestbetraegen(const Y_PosTab& posTab) {
  Nachtrag erster;
  for (const IPositionEntry* const position : posTab) {
    if (!YZaehlt(*position) || YIsOhneWare(*position) || position->IsSumZubehoerEntry()) continue;
    const Nachtrag nachtrag = GetNachtrag(*position);
    if (!nachtrag) return {};
    if (!erster) erster = nachtrag;
  }
  return erster;
}
}  // namespace

bool Y_BelegNachtragSettingsChecker::DoWork(IBeleg* kopie) {
  if (!kopie) return false;
  if (m_mode & (NurLetzter | OhneLetzten)) {
    int rang = -1;
    const Y_NachtragsText* letzter = nullptr;
    if (!kopie->GetLatestNachtragInfos(rang, letzter)) return YFail(GetError(), L"ERF_ERR_LATEST_NACHTRAG_NOT_FOUND");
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

// Only orders have supplements. The one without them and the copies for each of them add up to the whole.
bool Y_BelegNachtragSettingsChecker::VisitBeleg(IBeleg& beleg) {
  if (!beleg.GetBelegArt().IstAuftrag() && !beleg.GetBelegArt().IstHauptAuftrag()) return true;
  Y_PosTab& posTab = *beleg.GetPositionsDaten();
  SplitSummen(*beleg.GetSummenDaten(), IsRemoved(FindTeilMitFestbetraegen(posTab)));
  {
    const Y_PosTabModeScope scope(posTab, Y_PosTab::OhneBelegUpdate);
    Y_Kid_Array removed;
    for (const IPositionEntry* position : posTab)
      if (IsRemoved(GetNachtrag(*position))) removed.AddTail(position->GetKid());
    KeepSummenPositionen(posTab, Y_Kid_Set(removed));
    ReleaseZubehoer(posTab, Y_Kid_Set(removed));
    for (const Y_ID kid : removed)
      if (Y_ListPos pos; posTab.pFindKey(kid, pos)) posTab.RemoveAt(pos);
    RemoveLeereSummen(posTab);
  }
  posTab.AktualisiereAlles();
  const bool summiert = beleg.AktualisiereSummenUndZahlung();  // else it has the totals of the whole order
  return beleg.AktualisiereStatusDaten() && summiert;
}

// A rate stays that of the whole order.
void Y_BelegNachtragSettingsChecker::SplitSummen(Y_SumTab& sumTab, bool ohneFestbetraege) {
  for (ISumTabEntry* zeile : sumTab)
    if (auto* const vorMwst = dynamic_cast<Y_ZuAbschlagVorMwstEntry*>(zeile)) vorMwst->SetVariabel(false);
  if (ohneFestbetraege) sumTab.EntferneAlle([](const ISumTabEntry& zeile) { return YIsFestbetrag(zeile); });
}

// A summed position is of the part that it stands in, with all that it counts.
void Y_BelegNachtragSettingsChecker::KeepSummenPositionen(Y_PosTab& posTab, const Y_Kid_Set& removed) {
  for (int i = 0; i < posTab.Anzahl(); ++i) {
    const IPositionEntry& summe = *posTab.pElement(i);
    Y_Kid_Array bezug;
    if (!summe.IsSumPosTabEntry() || removed.Contains(summe.GetKid()) || !summe.GetPosBezugsListe(bezug)) continue;
    if (std::ranges::any_of(bezug, [&](const Y_ID& kid) { return removed.Contains(kid); }))
      posTab.UpdateAt(Y_ListPos(i), Y_BelegManager::ConvertSumPosTabEntryToArtikelEntry(&posTab, &summe));
  }
}

// Accessories whose sum stands in the other part. It forgets them first: its deletion would sell what it only offers.
void Y_BelegNachtragSettingsChecker::ReleaseZubehoer(const Y_PosTab& posTab, const Y_Kid_Set& removed) {
  for (IPositionEntry* const position : posTab) {
    auto* const summe = dynamic_cast<Y_SumZubehoerEntry*>(position);
    if (!summe || !removed.Contains(summe->GetKid())) continue;
    for (IPosTabEntry* const zubehoer : summe->GetBezug().Find(posTab)) {
      if (!zubehoer || removed.Contains(zubehoer->GetOwner()->GetKid())) continue;
      Y_PosTabEntryBaseSettingsChecker::ResetSummiertesZubehoer(*zubehoer);
      summe->RemoveRefToZubehoer(dynamic_cast<const Y_ZubehoerEntry*>(zubehoer));
    }
  }
}

bool Y_BelegNachtragSettingsChecker::IsRemoved(const std::optional<Y_ID>& nachtrag) const {
  if (m_mode & OhneAlle) return nachtrag.has_value();
  return (nachtrag == m_nachtrag) == bool(m_mode & OhneLetzten);
}
