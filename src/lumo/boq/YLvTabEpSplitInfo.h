#pragma once
#include "platform/core/YRecord.h"

// One of the components into which a tender wants its unit prices split.
class Y_EpSplitEntry : public Y_Record {
  Y_RECORD(Y_EpSplitEntry)
  Y_EpSplitEntry() = default;
  explicit Y_EpSplitEntry(const Y_LStringW& text) : m_Text(text) {}
  Y_EpSplitEntry(const Y_LStringW& type, const Y_LStringW& text) : m_Text(text), m_type(type) {}
  const Y_LStringW& GetType() const { return m_type; }
  void SetType(const Y_LStringW& type);  // "Wages", "Materials", "Plant", "Miscellaneous"; any other: "Unknown"
  Y_FIELD(Y_LStringW, Text)

 private:
  Y_LStringW m_type;
};

// The components of a bill of quantities, in the order of the shares of each of its prices.
class Y_LvTabEpSplitInfo : public Y_Record {
  Y_RECORD(Y_LvTabEpSplitInfo)
  int Anzahl() const { return m_teile.Anzahl(); }
  bool IsEmpty() const { return m_teile.IsEmpty(); }
  const Y_EpSplitEntry& operator[](int index) const { return m_teile[std::size_t(index)]; }
  auto begin() const { return m_teile.begin(); }
  auto end() const { return m_teile.end(); }
  void AddTail(const Y_EpSplitEntry& teil) { m_teile.AddTail(teil); }
  void RemoveAll() { m_teile.RemoveAll(); }

 private:
  Y_ObjArray<Y_EpSplitEntry> m_teile;
};
