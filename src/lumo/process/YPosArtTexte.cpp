/*
 * Copies texts from one list to the other when a position of the document uses them and the target
 * lacks their key.
 */
#include "lumo/process/YPosArtTexte.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "platform/trade/YNachtragsText.h"

void YTakePosArtTexte(const IBeleg& beleg, const Y_NachtragsTextListe& von, Y_NachtragsTextListe& nach) {
  const Y_PosTab* const posTab = beleg.GetPositionsDaten();
  if (!posTab) return;
  for (const Y_NachtragsText& text : von) {
    if (nach.pFindKey(text.GetKid())) continue;
    // The walk stops with false at the first entry that has the text or remembers it, so true
    // means no entry needs it.
    const bool unbenutzt = Y_LumoVisitorHelper::ForEachEntry(*posTab, [&](IPosTabEntry& entry) {
      const Y_PosTabEntryArt& art = *entry.GetPosArt();
      return art.GetPosArtBeschreibungKey() != text.GetKid() && !art.Remembers(text.GetKid());
    });
    if (!unbenutzt) nach.push_back(text);
  }
}
