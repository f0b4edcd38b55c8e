/*
 * Finds the variants of one article by turning each accessory into a text and keeping one
 * accessory for each different text. DoWork takes the article from the reference, adds the
 * reference as the first variant and then walks up from the start position. The visits feed
 * further accessories of that article to AddVariante until a sum of the same article ends the
 * walk. Both visits compare with m_artikel, so it must be set before the walk begins.
 */
#include "lumo/postab/YZubehoerForSumZubehoerVergleicher.h"

#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "platform/trade/IEinheit.h"

namespace {
Y_LStringW JaNein(bool flag) { return flag ? Y_LStringW(L"JA") : Y_LStringW(L"NEIN"); }

// A field added here makes more accessories count as different, and it applies to the accessory
// itself as well as to the lines of its parts list.
Y_LStringW StammdatenText(const IPosTabEntry& entry) {
  Y_LStringW text = entry.GetArtikelNr() + entry.GetKurzBez();
  for (const Y_ID& kid : {entry.GetWarenGruppe(), entry.GetErloeskonto(), entry.GetFibuKostenStelle(),
                          entry.GetProvision(), entry.GetIdMwstKey(), entry.GetIdMwst2Key()})
    text += L"|" + kid.ToString();  // or 1 and 23 look like 12 and 3
  return text + entry.GetSortKz() + entry.GetTextBasis().GetT() + entry.GetPreisBasis().GetT();
}

Y_LStringW PreisText(IPosTabEntry& entry) {
  Y_LStringW text =
      JaNein(entry.IsSkontoFaehig()) + JaNein(entry.IsKundenRabattFaehig()) + JaNein(entry.IsDienstleistung());
  // A missing unit or price editor adds nothing to the text and is no failure, so two entries that
  // both lack it can still be alike.
  if (const IEinheit* einheit = entry.GetMenge().GetEinheit()) text += einheit->GetKurzBez();
  if (const auto preis = entry.CreatePreisBearbeiter(Y_LumoAnsicht::Gp(), Y_PosTabEntryPreis::Default()))
    text += preis->GetArtikelPreis().ToString();
  return text;
}
}  // namespace

bool Y_ZubehoerForSumZubehoerVergleicher::DoWork(const Y_ID& startPosition, const Y_ID& referenzZubehoer) {
  if (!m_posTab) return false;
  m_zubehoer.RemoveAll();
  m_varianten.RemoveAll();
  if (m_posTab->IsEmpty()) return true;
  Y_ListPos pos;
  auto* referenz = dynamic_cast<Y_ZubehoerEntry*>(m_posTab->pFindKeyExact(referenzZubehoer, pos));
  if (!referenz)
    return YFail(m_error, L"STD_ERROR", {L"Y_ZubehoerForSumZubehoerVergleicher - Referenzzubehoer not found"});
  m_artikel = referenz->GetArtikelId();
  // Added without asking whether it can be summed, so the reference is listed in any case. When
  // the walk meets it again, its text is already known and it is not listed twice.
  AddVariante(referenz);
  // Until here pos belonged to the search for the reference; the walk has to begin at the start
  // position instead.
  return FindStart(startPosition, pos, L"Y_ZubehoerForSumZubehoerVergleicher - Startposition not found") && WalkUp(pos);
}

bool Y_ZubehoerForSumZubehoerVergleicher::GetZubehoerListe(Y_SubPositionsListe& liste) const {
  liste = m_zubehoer;
  return true;
}

// On failure the text may already hold the accessory's own part, so it is of use only when the
// result is true.
bool Y_ZubehoerForSumZubehoerVergleicher::ZubehoerToString(Y_ZubehoerEntry* zubehoer, Y_LStringW& text) {
  if (!zubehoer) return false;
  text += StammdatenText(*zubehoer) + PreisText(*zubehoer);
  return FolgeZubehoerListeToString(zubehoer->GetFolgeZubehoerListe(), text);
}

bool Y_ZubehoerForSumZubehoerVergleicher::FolgeZubehoerListeToString(Y_FolgeZubehoerListe* liste, Y_LStringW& text) {
  if (!liste) return false;
  Y_String_Array zeilen;
  // Sorting before joining makes the text independent of the order in the list: lines B, A and
  // lines A, B both give AB.
  for (IFolgeZubehoerEntry* zeile : *liste)
    zeilen.AddSorted(StammdatenText(*zeile) + zeile->GetPreisDarst().GetT() + JaNein(zeile->IsInternesZubehoer()) +
                     PreisText(*zeile));
  for (const Y_LStringW& zeile : zeilen) text += zeile;
  return true;
}

void Y_ZubehoerForSumZubehoerVergleicher::AddVariante(Y_ZubehoerEntry* zubehoer) {
  Y_LStringW text;
  // The set decides by text alone, so of two accessories with equal texts only the one met first
  // gets into m_zubehoer. One whose text cannot be built is left out without an error.
  if (ZubehoerToString(zubehoer, text) && m_varianten.Add(text)) m_zubehoer.AddTail(zubehoer);
}

bool Y_ZubehoerForSumZubehoerVergleicher::VisitZubehoerEntry(Y_ZubehoerEntry* entry) {
  // Another article, or an accessory that cannot be summed, is passed over as a success; only a
  // null entry stops the walk with a failure.
  if (entry && entry->GetArtikelId() == m_artikel && entry->CanBeUsedForSummierteDarstellung()) AddVariante(entry);
  return entry != nullptr;
}

bool Y_ZubehoerForSumZubehoerVergleicher::VisitSumZubehoerEntry(Y_SumZubehoerEntry* entry) {
  // Accessories further up lie beyond the previous sum of this article. The visit itself succeeds,
  // so DoWork still answers true with the variants found so far.
  if (entry && entry->GetArtikelId() == m_artikel) SetSearchFinished(true);
  return entry != nullptr;
}
