#pragma once
#include <unordered_map>

#include "lumo/boq/YLvTabEntryListe.h"
#include "lumo/postab/YBelegTabelle.h"
#include "lumo/status/YTabelleBeiKopie.h"

// The entries of a bill of quantities in their order; it owns them. The list is flat: a category covers what follows
// it, and a main item names its parts. A change of the list renews the sums of the categories and markup items; after
// a change of a price or a quantity the caller does, by AktualisiereAlles.
class Y_LvTab final : public Y_BelegTabelle, public Y_ListNavigation<Y_LvTab> {
  Y_CLASS(Y_LvTab)
  using AT_LumoMode = std::uint32_t;                   // the host gives the other bits a meaning
  static constexpr AT_LumoMode MitLangTexten = 0x100;  // positions made from its entries get their long texts
  using Entry = std::unique_ptr<ILvTabEntry>;
  explicit Y_LvTab(IBeleg* owner) : Y_BelegTabelle(owner) {}
  void SetOwner(IBeleg* owner) override;
  std::unique_ptr<Y_LvTab> Clone() const { return std::make_unique<Y_LvTab>(GetOwner()); }
  std::unique_ptr<Y_LvTab> CreateCopyExeptPos(IBeleg* owner) const;  // null: for the same document
  std::unique_ptr<Y_LvTab> CreateCopy(IBeleg* owner) const;
  // It becomes that of its document. If it is a copy that was edited, what has gone into a quote since stays there. The
  // one before stays alive, but empty: editors may hold copies of its entries.
  void TakePlaceOf(std::unique_ptr<Y_LvTab> bisher);

  // Finding
  int Anzahl() const { return m_entries.Anzahl(); }
  ILvTabEntry* pElement(int index) const { return m_entries.pElement(index); }
  ILvTabEntry* pFindKey(const Y_ID& kid, Y_ListPos& pos) const;
  ILvTabEntry* pFindKey(const Y_ID& kid) const;
  ILvTabEntry* pFindGaebKey(const Y_LStringW& gaebId) const;
  bool ContainsCategoryEntry() const { return pFind(&ILvTabEntry::IsCategoryEntry, true); }
  bool GetGroupedEndIdx(const Y_ListPos& pos, int& endIdx) const;  // of what a category covers; false: it is none
  int GetGroupedAnzahl(const Y_ListPos& pos) const;                // the same with itself; 0

  // Changes. False: no entry, or no such position. UpdateAt also refuses, and reports, to join or divide again what has
  // been offered in parts or whole since the entry was copied.
  bool AddHead(Entry entry) { return InsertAfter({}, std::move(entry)); }
  bool AddTail(Entry entry) { return InsertAfter(GetLastPos(), std::move(entry)); }
  bool InsertAfter(const Y_ListPos& pos, Entry entry);
  bool InsertBefore(const Y_ListPos& pos, Entry entry) {
    return InsertAfter(Y_ListPos(pos.GetIndex() - 1), std::move(entry));
  }
  bool ExchangeAt(const Y_ListPos& pos, Entry entry);
  bool UpdateAt(const Y_ListPos& pos, Entry entry);
  bool UpdateAt(const Y_ListPos& pos);   // it was changed in its place
  bool UebernehmePosition(Entry entry);  // in the place of the one with its id, else at the end
  bool RemoveAt(const Y_ListPos& pos);
  Entry ExtractAliveAt(const Y_ListPos& pos);
  bool MoveElementsTo(const Y_ObjArray<Y_ListPos>& positions, Y_ListPos target);  // ascending; before the target
  bool MoveElementsToEnd(const Y_ObjArray<Y_ListPos>& positions);
  bool SwapElements(Y_ListPos a, Y_ListPos b);  // the later one goes before the other
  // These two leave the sums.
  bool OrderElements(const Y_Kid_Array& kids);  // to the end, in this order; false, nothing moved: one is missing
  void RemoveAll();

  void SetDirty(int cause);
  bool AktualisiereAlles();  // false: reported
  class SummenSperre {       // while it lives, changes leave the sums; they are renewed once, at its end
   public:
    explicit SummenSperre(Y_LvTab& table) : m_table(table) { ++table.m_sperren; }
    SummenSperre(const SummenSperre&) = delete;
    ~SummenSperre() {
      if (--m_table.m_sperren == 0) m_table.AktualisiereAlles();
    }

   private:
    Y_LvTab& m_table;
  };

  Y_FIELD(Y_MultiState, Modes)
  void SetMode(AT_LumoMode mode) { m_Modes.SetState(mode); }
  void ResetMode(AT_LumoMode mode) { m_Modes.ResetState(mode); }
  bool IsModeSet(AT_LumoMode mode) const { return m_Modes.IsStateSet(mode); }
  void SetStaticMode(AT_LumoMode mode) { m_staticModes.SetState(mode); }
  void ResetStaticMode(AT_LumoMode mode) { m_staticModes.ResetState(mode); }
  bool IsStaticModeSet(AT_LumoMode mode) const { return m_staticModes.IsStateSet(mode); }

  // Of its document; without one null, false or empty
  bool GetEpSplitInfo(Y_LvTabEpSplitInfo& info) const;
  int GetAnzEpSplits() const;
  bool GetLvPreisKalkSettings(Y_LvPreisKalkSettings& settings) const;
  bool GetLvTabNummerFormat(Y_LvTabNummerFormat& format) const;

  // Neither loading nor reading renews the sums.
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

 private:
  bool NachAenderung();  // true
  void ForgetIndex() const;
  void Shift(int index, int um);
  void TakeZerlegung(const Y_LvTab& bisher);
  const Y_LeistungsVerzeichnis* GetLv() const;

  Y_LvTabEntryListe m_entries;
  Y_TabelleBeiKopie<Y_LvPositionsStatus> m_beiKopie;
  std::vector<std::unique_ptr<Y_LvTab>> m_bisherige;  // whose place it has taken
  Y_MultiState m_staticModes;
  int m_sperren = 0;
  mutable std::unordered_map<Y_ID, int> m_index;  // of so many first entries; a search adds the rest
  mutable int m_indiziert = 0;
  mutable int m_gefunden = 0;                               // where an entry was found last
  mutable int m_verschoben = 0;                             // by so many places at most the entries have moved since
  mutable std::unordered_map<Y_LStringW, int> m_gaebIndex;  // the same; only a hint, as an entry can get another id
  mutable int m_gaebIndiziert = 0;
};

// A snapshot of a table. What fails is reported.
class Y_LvTabBackup : public IObject {
  Y_CLASS(Y_LvTabBackup)
  void Backup(const Y_LvTab* table);
  void Restore(Y_LvTab* table) const;

 private:
  Y_ArchiveRef m_archive;
};
