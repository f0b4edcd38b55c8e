#pragma once
#include "lumo/postab/IPosTabEntry.h"
#include "platform/core/YObjArray.h"

// The ids of the entries that a summed position, a sum-accessory position or a summed follow-up accessory sums.
class Y_SummenBezug : public Y_Kid_Array {
 public:
  // The entries, in the order of the ids; null where the table has none
  std::vector<IPosTabEntry*> Find(const Y_PosTab& posTab) const;
  bool GetPositionen(const Y_PosTab* posTab, Y_PositionsListe& positionen) const;  // that hold them; false: one is gone
  bool Replace(const Y_ID& oldId, const Y_ID& newId);                              // false: it is not listed
  void Map(const IPosTabEntry::IdMapping& map);
  // After an editor that held a copy, made when the list was vorher: windows that were split off since are in it, and
  // those that have gone are not.
  std::unique_ptr<Y_SummenBezug> CreateStateAfterBearbeitung(const Y_SummenBezug& vorher,
                                                             const Y_SummenBezug& bearbeitet) const;

  // A step for each entry; it may take that one off the list. One that fails does not stop the others, and an id that
  // names no entry of the class is reported, under the name kind, and dropped.
  template <class Kind, class Step>
  bool ForEach(const Y_PosTab& posTab, const Y_LStringW& kind, Y_Error& error, Step step) {
    const Y_Kid_Array ids = *this;
    bool ok = true;
    for (std::size_t i = 0; IPosTabEntry * found : Find(posTab)) {
      auto* entry = dynamic_cast<Kind*>(found);
      ok &= entry ? step(*entry) : Drop(ids[i], kind, error);
      ++i;
    }
    return ok;
  }

  // The quantity of the sum becomes theirs, each times its own pieces and those of all its owners. A sum that counts is
  // without the entries of an option. An older document may list some that were exchanged since: they leave the list.
  // False: reported, and the quantity stays.
  template <class Kind>
  bool AddUp(IPosTabEntry& summe, bool& neueNummern) {
    return AddUp(summe, neueNummern, Kind::StaticClassName(), IsKindOf<Kind, IPosTabEntry>);
  }

  // Whether the positions of what was found have got other numbers since this was asked last: the text of the sum may
  // name them. AddUp asks it, too.
  bool HasNewNumbers(const std::vector<IPosTabEntry*>& entries);

  // Under OhneBelegUpdate nobody adds up after each change. Who prices or copies the sum meanwhile asks this: has the
  // table changed since the last time?
  bool IsVeraltet(const Y_PosTab* posTab);

  // In the exchange item of the sum, which cannot be read without it
  bool ToItem(Y_ExchangeItem* item, const Y_LStringW& key) const;
  bool FromItem(const Y_ExchangeItem* item, const Y_LStringW& key);

 private:
  std::vector<IPosTabEntry*> FindMitLuecken(const Y_PosTab& posTab) const;
  bool Drop(const Y_ID& kid, const Y_LStringW& kind, Y_Error& error);  // false
  bool AddUp(IPosTabEntry& summe, bool& neueNummern, const Y_LStringW& kind, bool (*isOfKind)(const IPosTabEntry*));

  std::optional<std::size_t> m_nummern;               // their hash
  std::pair<unsigned, std::size_t> m_journalStand{};  // of the table
};
