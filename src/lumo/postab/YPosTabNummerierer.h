#pragma once
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/postab/IPosNummerAgent.h"
#include "platform/trade/YVisitor.h"

// Numbers the lines of a table anew in their order: positions from a start number, texts and subtotals each in a series
// of their own. Breaks and all that is below a position keep their numbers.
class Y_PosTabNummerierer : public Y_Visitor, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabNummerierer)
  using Y_Visitor::Y_Visitor;

  bool DoWork(Y_PosTab* posTab, const Y_LumoNumerateSettings& settings);  // without a start: as in a new document
  bool VisitPosTab(Y_PosTab* posTab) override;

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool GetNewPosNbr(Y_PosNummer& zaehler);

  Y_LumoNumerateSettings m_settings;
  At_PosNrInkrMode m_mode = InkrAus;
  Y_PosNummer m_position, m_text, m_zwSumme;  // the next numbers
};
