#pragma once
#include "lumo/subentries/YEntryListe.h"

// The entries of one level below their owner, which owns them through this list and marks itself after each change.
// An id finds the entry that has it, or that holds the follow-up accessory which has it.
template <class Entry, class Owner>
class Y_UnterEntryListe : public Y_PtrArray<Entry> {
 public:
  Entry* pFindKey(const Y_ID& kid, Y_ListPos& pos) const;
  Entry* pFindKey(const Y_ID& kid) const;
  IPosTabEntry* pFindElement(const Y_ID& kid, Y_ListPos& pos) const;  // the very one that has the id
  Entry* pFindNummer(const Y_LStringW& artikelNr, Y_ListPos& pos) const;
  Entry* pFindNummer(const Y_LStringW& artikelNr) const;

  bool Any(bool (IPosTabEntry::*frage)() const) const;
  bool AnyMitKindern(const std::function<bool(const IPosTabEntry&)>& frage) const;
  bool ContainsImportedEntrys() const;  // these too ask the follow-up accessories
  bool ContainsServiceBasedEntrys() const;
  bool ContainsDatengeberBasedEntrys(const Y_ID& datengeber) const;
  Y_Currency GetVerrechnetenPreisAnteil(Y_LumoAnsicht ansicht) const;

  // For all entries. False: one of them refused; the others have had their turn.
  void SetDirty(IPosTabEntry::AT_CauseForDirty cause);
  // Each gets a copy. What is an option by itself stays one when the kind that the owner had is named, too.
  bool SetPosArt(const Y_PosTabEntryArt* art, const Y_PosTabEntryArt* bisher = nullptr);
  bool ToViewContainer(Y_ViewContainerSequenz& rows) const;
  // Asks the user through the owner whether quantities that follow from its own shall go on doing so.
  void HandleMengenChange(Owner& owner, const Y_LStringW& frageKey);

  // Changes, each with the hook of the entry. A new entry takes the kind of its owner, which may be a new one to it.
  // False: no entry, or no such id.
  bool InsertElement(std::unique_ptr<Entry> entry);  // last, an extension last of its rank; nothing else happens
  bool Append(Owner& owner, std::unique_ptr<Entry> entry);
  bool Insert(Owner& owner, std::unique_ptr<Entry> entry, const Y_ID& before);  // an unknown id: first
  bool Exchange(Owner& owner, const Y_ID& kid, std::unique_ptr<Entry> entry);
  bool Update(const Y_ID& kid, const Entry* source);
  bool Update(const Y_ID& kid, Y_ViewContainer& row);
  bool Delete(const Y_ID& kid);

  // Without a hook. A module may just be asked about an entry: its table keeps what goes.
  bool RemoveAt(Y_ListPos pos);
  void RemoveAll();

  // Copies. The first matches the entries by their ids: those that stay keep their places, new ones get new ids.
  bool CopyFrom(Owner* owner, const Y_UnterEntryListe& source);
  void AppendCopies(Owner* owner, const Y_UnterEntryListe& source);  // with the ids that they have

  // Storage and exchange; what is read replaces the entries. A class that is not known stops the archive.
  void Fields(Y_Fields& f, Y_Archive& archive, Owner* owner);
  bool ToExchangeItem(Y_ExchangeItem* sequence, Y_ExchangeContainerInfo* info = nullptr) const;
  bool FromExchangeItem(const Y_ExchangeItemSequence& sequence, Owner* owner, Y_ExchangeContainerInfo* info);
};
