/*
 * Lets documents be looked up by id or by number from short entries. The list only hands its base
 * the key to compare, GetKid or ElementString; the base does the searching and sorting.
 */
#pragma once
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/core/YID.h"
#include "platform/core/YPtrArray.h"

// What a process knows about a document without loading it.
class Y_ShortBelegListEntry : public IObject {
  Y_CLASS(Y_ShortBelegListEntry)
  Y_ShortBelegListEntry() = default;
  Y_ShortBelegListEntry(const Y_ID& kid, const Y_LStringW& nummer, const Y_AtVKBelegArt& art)
      : m_Kid(kid), m_BelegNummer(nummer), m_BelegArt(art) {}
  // Y_FIELD supplies both m_Kid, which the constructor fills, and GetKid, by which the list
  // searches.
  Y_FIELD(Y_ID, Kid)
  Y_FIELD(Y_LStringW, BelegNummer)
  Y_FIELD(Y_AtVKBelegArt, BelegArt)
};

class Y_ShortBelegListe : public Y_PtrArray<Y_ShortBelegListEntry, Y_ListSingleTyp> {
 public:
  using Entry = Y_ShortBelegListEntry;
  Entry* pFindKey(const Y_ID& kid, Y_ListPos& pos) const { return pFind(&Entry::GetKid, kid, pos); }
  Entry* pFindKey(const Y_ID& kid) const { return pFind(&Entry::GetKid, kid); }
  Entry* pFindBelegNr(const Y_LStringW& nummer, Y_ListPos& pos) const { return pFind(ElementString, nummer, pos); }
  Entry* pFindBelegNr(const Y_LStringW& nummer) const { return pFind(ElementString, nummer); }
  // The searches by number and SetSortByBelegNummer share this key, so a change here alters both.
  static Y_LStringW ElementString(const Entry& entry) { return entry.GetBelegNummer(); }
  void SetSortByBelegNummer() { Sort(ElementString); }
};
