#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/core/YObjSet.h"
#include "platform/trade/YVisitor.h"

// The walk that the finders of weights, times and materials share: it meets every entry that stands for goods, and
// tells how many pieces of it there are. Texts, subtotals, surcharges, free positions and imported entries are no
// goods.
class Y_PosTabZaehlVisitor : public Y_Visitor, public Y_AnyEntryVisitor {
  Y_CLASSNAME(Y_PosTabZaehlVisitor)
  enum AT_Mode {
    MitStueckzahl = 0x1,  // all pieces of a position count, and not just one
    MitAlternativen = 0x2,
    MitBedarf = 0x4,
    Summiert = 0x8  // accessories that are summed count through their sums, and not one by one
  };
  Y_PosTabZaehlVisitor(int mode, IWorkerThread* thread) : Y_Visitor(thread, mode) {}

  bool VisitPosTab(Y_PosTab* posTab) override;  // false: cancelled, or the error names the entry that failed

 protected:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  virtual bool Zaehle(IPosTabEntry& entry, int stueck) = 0;  // the entry alone; false ends the walk
  virtual bool VisitsKinder() const { return true; }

  bool IsModeSet(int mode) const { return m_mode & mode; }
  bool IsAusgelassen(const IPosTabEntry& entry) const;  // an alternative or a demand position that the mode leaves out
  bool VisitMitIdentifikation(IPosTabEntry& entry);     // names it in the error when it fails
  // Only these entries count, wherever they stand; null: all.
  void SetFilter(const Y_PosTabEntryListe* filter);
  bool NeedsToProcessEntry(const Y_ID& kid) const { return !m_filter || m_filter->Contains(kid); }

 private:
  bool IsAusgelassen(const IPosTabEntry& entry, Kinds kind) const;
  bool CountWithOwners(IPosTabEntry& entry);

  std::optional<Y_Kid_Set> m_filter;
};
