#pragma once
#include "lumo/production/YBAnweisungsVisitor.h"

// Replaces the processing instructions of a construction and of what belongs to it by the rows that match each entry.
// Those rows leave the table.
class Y_PositionsBAnweisungsAktualisierer : public Y_BAnweisungsVisitor {
  Y_CLASS(Y_PositionsBAnweisungsAktualisierer)
  // The rows come from another construction: each entry takes those of the next entry there with its article number.
  enum AT_Mode { NachArtikelNr = 0x100 };
  explicit Y_PositionsBAnweisungsAktualisierer(int mode = 0) : Y_BAnweisungsVisitor(mode) {}
  bool DoWork(Y_KonstruktionsEntry* konstruktion, Y_ViewContainerSequenz& rows) { return Walk(konstruktion, rows); }

 protected:
  void Edit(const IPosTabEntry& entry, Y_ArtikelBAnweisungListe& anweisungen, Y_ViewContainerSequenz& rows) override;
  const Y_ViewContainer* FindMatchingViewContainer(const Y_ViewContainerSequenz& rows, const IPosTabEntry& entry,
                                                   Y_ListPos& pos) const;  // the first, and where it is; null: none
  void GetMatchingBAnweisungen(Y_ViewContainerSequenz& rows, const IPosTabEntry& entry,
                               Y_ArtikelBAnweisungListe& anweisungen) const;
};
