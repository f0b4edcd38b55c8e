#pragma once
#include "platform/core/YRecord.h"

// One level of the numbers of a bill of quantities.
class Y_LvTabFormatStufe : public Y_Record {
  Y_RECORD(Y_LvTabFormatStufe)
  static constexpr int GetMaxLen() { return 14; }
  bool IsNumeric() const { return m_numeric; }
  void SetIsNumeric(bool numeric) { m_numeric = numeric; }
  bool IsRAlign() const { return m_rechts; }
  bool IsLAlign() const { return !m_rechts; }
  void SetRAlign(bool rechts) { m_rechts = rechts; }
  int GetLen() const { return m_laenge; }  // characters
  void SetLen(int laenge) { m_laenge = std::min(laenge, GetMaxLen()); }
  Y_FIELD(Y_LStringW, Bezeichnung)

 private:
  bool m_numeric = true, m_rechts = true;
  int m_laenge = GetMaxLen();
};

// The outline of the numbers of a bill of quantities: levels of lots, of the bill itself, of items and of their index.
// An item that lacks one of these groups is read without it, and answers false.
class Y_LvTabNummerFormat : public Y_Record {
  Y_RECORD(Y_LvTabNummerFormat)
  const Y_LStringW& GetSeparator() const { return m_separator; }  // not stored
  void SetSeparator(const Y_LStringW& separator) { m_separator = separator; }

  void AddLotLevelStufe(const Y_LvTabFormatStufe& stufe) { m_lot.AddTail(stufe); }
  void AddMainLevelStufe(const Y_LvTabFormatStufe& stufe) { m_main.AddTail(stufe); }
  void AddItemLevelStufe(const Y_LvTabFormatStufe& stufe) { m_item.AddTail(stufe); }
  void AddIndexLevelStufe(const Y_LvTabFormatStufe& stufe) { m_index.AddTail(stufe); }
  std::span<const Y_LvTabFormatStufe> GetLotLevels() const { return m_lot; }
  std::span<const Y_LvTabFormatStufe> GetMainLevels() const { return m_main; }
  std::span<const Y_LvTabFormatStufe> GetItemLevels() const { return m_item; }
  std::span<const Y_LvTabFormatStufe> GetIndexLevels() const { return m_index; }
  int GetAnzLotLevel() const { return m_lot.Anzahl(); }
  int GetAnzMainLevel() const { return m_main.Anzahl(); }
  int GetAnzItemLevel() const { return m_item.Anzahl(); }
  int GetAnzIndexLevel() const { return m_index.Anzahl(); }
  int GetItemLevel() const { return GetAnzLotLevel() + GetAnzMainLevel() + GetAnzItemLevel(); }  // all down to there
  int GetIndexLevel() const { return GetItemLevel() + GetAnzIndexLevel(); }

 private:
  Y_LStringW m_separator = L".";
  Y_ObjArray<Y_LvTabFormatStufe> m_lot, m_main, m_item, m_index;
};
