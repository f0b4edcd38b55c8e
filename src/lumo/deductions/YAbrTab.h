#pragma once
#include "lumo/deductions/YAbrTabEntryListe.h"
#include "lumo/postab/YBelegTabelle.h"
#include "platform/core/YRefBasisSC.h"

// The lines with which a bill of quantities is billed, in their order. It owns them, and keeps no sums.
class Y_AbrTab final : public Y_BelegTabelle, public Y_ListNavigation<Y_AbrTab> {
  Y_CLASS(Y_AbrTab)
  using Entry = std::unique_ptr<IAbrTabEntry>;
  using AT_AbrTabMode = std::uint32_t;  // bits whose meaning is the host's

  explicit Y_AbrTab(IBeleg* owner) : Y_BelegTabelle(owner) {}
  std::unique_ptr<Y_AbrTab> Clone() const { return std::make_unique<Y_AbrTab>(GetOwner()); }
  std::unique_ptr<Y_AbrTab> CreateCopy(IBeleg* owner) const;  // null: for the own document
  std::unique_ptr<Y_AbrTab> CreateCopyExeptPos(IBeleg* owner) const;

  int Anzahl() const { return m_zeilen.Anzahl(); }
  IAbrTabEntry* pElement(int index) const { return m_zeilen.pElement(index); }
  IAbrTabEntry* pFindKey(const Y_ID& kid, Y_ListPos& pos) const { return m_zeilen.pFindKey(kid, pos); }
  IAbrTabEntry* pFindKey(const Y_ID& kid) const { return m_zeilen.pFindKey(kid); }

  // Changes. False or null: there is no line, or no such place.
  bool InsertAfter(Y_ListPos pos, Entry zeile) { return m_zeilen.InsertAfter(pos, Adopt(std::move(zeile))); }
  bool InsertBefore(Y_ListPos pos, Entry zeile) { return m_zeilen.InsertBefore(pos, Adopt(std::move(zeile))); }
  bool AddHead(Entry zeile) { return m_zeilen.AddHead(Adopt(std::move(zeile))); }
  bool AddTail(Entry zeile) { return m_zeilen.AddTail(Adopt(std::move(zeile))); }
  bool ExchangeAt(Y_ListPos pos, Entry zeile) { return m_zeilen.UpdateAt(pos, Adopt(std::move(zeile))); }
  bool UpdateAt(Y_ListPos pos, Entry zeile) { return ExchangeAt(pos, std::move(zeile)); }
  bool UpdateAt(Y_ListPos pos, const IAbrTabEntry* zeile) const { return zeile && pCurr(pos) == zeile; }
  bool UebernehmePosition(Entry zeile);  // in the place of the one with its id, else last
  Entry ExtractAliveAt(Y_ListPos pos) { return m_zeilen.ExtractAliveAt(pos); }
  bool RemoveAt(Y_ListPos pos) { return m_zeilen.RemoveAt(pos); }
  void RemoveAll() { m_zeilen.RemoveAll(); }
  bool MoveElementsTo(const Y_ObjArray<Y_ListPos>& positions, Y_ListPos target) {
    return m_zeilen.MoveElementsTo(positions, target);
  }
  bool MoveElementsToEnd(const Y_ObjArray<Y_ListPos>& positions);
  bool OrderElements(const Y_Kid_Array& ids) { return m_zeilen.OrderElements(ids, &IAbrTabEntry::GetKid); }
  bool SwapElements(Y_ListPos a, Y_ListPos b);  // the later one goes before the earlier
  void SetDirty(int cause);
  bool AktualisiereAlles() const { return true; }  // nothing follows from the lines

  void SetMode(AT_AbrTabMode modes) { m_modes.SetState(modes); }
  void ResetMode(AT_AbrTabMode modes) { m_modes.ResetState(modes); }
  bool IsModeSet(AT_AbrTabMode modes) const { return m_modes.IsStateSet(modes); }
  Y_MultiState GetModes() const { return m_modes; }
  void SetModes(const Y_MultiState& modes) { m_modes = modes; }
  void SetStaticMode(AT_AbrTabMode modes) { m_staticModes.SetState(modes); }
  void ResetStaticMode(AT_AbrTabMode modes) { m_staticModes.ResetState(modes); }
  bool IsStaticModeSet(AT_AbrTabMode modes) const { return m_staticModes.IsStateSet(modes); }

  // What is read replaces all lines.
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

 private:
  Entry Adopt(Entry zeile) {  // it may have been made for another table
    if (zeile) zeile->SetAbrTab(this);
    return zeile;
  }

  Y_AbrTabEntryListe m_zeilen;
  Y_MultiState m_modes, m_staticModes;
};

// A snapshot of a table, to go back to. What fails is reported.
class Y_AbrTabBackup : public IObject {
  Y_CLASS(Y_AbrTabBackup)
  void Backup(const Y_AbrTab* table);
  void Restore(Y_AbrTab* table);

 private:
  Y_ArchiveRef m_archive;
};
