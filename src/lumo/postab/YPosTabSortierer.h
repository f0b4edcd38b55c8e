#pragma once
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/trade/YVisitor.h"

// A position with the lines without number that travel with it.
class Y_PosTabSortEntry {
 public:
  Y_PosNummer Nummer;
  Y_Kid_Array Zeilen;  // in their order, its own among them
};

// Sorts a table by the numbers of its positions; equal ones keep their order.
class Y_PosTabSortierer : public Y_Visitor, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabSortierer)
  using Y_Visitor::Y_Visitor;

  bool DoWork(Y_PosTab* posTab, const Y_LumoSortSettings& settings);  // after an abort nothing has moved
  bool VisitPosTab(Y_PosTab* posTab) override;

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  void AddSortablePosData(const IPositionEntry& position);
  void AddNoSortablePosData(const IPosTabEntry& zeile);

  Y_LumoSortSettings m_settings;
  std::vector<Y_PosTabSortEntry> m_positionen;
  Y_Kid_Array m_vorn, m_wartende;  // lines before the first position; those that wait for the next one, or for the end
};
