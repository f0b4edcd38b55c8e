/*
 * Answers two keys for printing itself, the note and the numbers of the referenced positions, and
 * leaves other keys to DatenToField. The key is split into a head, which chooses the answer, and a
 * rest, which chooses its form.
 */
#include "lumo/entries/YPositionEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/subentries/YPositionsListe.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/trade/YQuendPrinting.h"

bool Y_PositionEntry::BaseDataToFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                               Y_FieldContainerInfo* info) const {
  Y_LStringW kopf, rest;
  Y_FieldContainerItem::SplitKey(key, kopf, rest);
  if (Y_FieldContainerItem::CompareKeys(kopf, L"POSTEXT_SUM_POS_REFERENCE")) return BezugsNummernToField(rest, item);
  if (!Y_FieldContainerItem::CompareKeys(kopf, L"HINWEIS")) return DatenToField(key, item, info);
  Y_QuendPrinting::Y_RTFText hinweis;
  return hinweis.Set(m_hinweis, NoError()) && hinweis.FillFieldContainer(rest, item, info);
}

// The numbers of the positions that it sums up, in the order of the table: "1, 3, 4"
bool Y_PositionEntry::BezugsNummernToField(const Y_LStringW& key, Y_FieldContainerItem& item) const {
  Y_PositionsListe bezuege;
  if (!GetPosBezugsListe(bezuege)) return false;
  Y_String_Array nummern;
  // Without a table or references the field becomes empty and the call succeeds, whatever the rest
  // of the key is.
  if (m_posTab && !bezuege.IsEmpty()) {
    const auto nummer = GetBezugsNummer(key);
    if (!nummer) return false;
    const Y_Kid_Set kids(YEntryKids(bezuege));
    // Walking the table, not the set, gives the order; empty numbers add no stray comma.
    for (const IPositionEntry* position : *m_posTab)
      if (const Y_PosNummer& eine = position->GetDaten().*nummer; kids.Contains(position->GetKid()) && !eine.IsEmpty())
        nummern.AddTail(eine.ToString());
  }
  item.GetValue().SetStringValue(TokenListToString(nummern, L", "));
  return true;
}
