#pragma once
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/production/YBAnweisungsVisitor.h"

// Gives each entry of a construction the instructions of its rows once more. Those rows leave the table.
class Y_PositionsBAnweisungsDuplizierer : public Y_BAnweisungsVisitor {
  Y_CLASS(Y_PositionsBAnweisungsDuplizierer)
  bool DoWork(Y_KonstruktionsEntry* konstruktion, Y_ViewContainerSequenz& rows) { return Walk(konstruktion, rows); }

 protected:
  void Edit(const IPosTabEntry& entry, Y_ArtikelBAnweisungListe& anweisungen, Y_ViewContainerSequenz& rows) override {
    GetBAnweisungen(rows, entry.GetKid(), anweisungen);
  }
};
