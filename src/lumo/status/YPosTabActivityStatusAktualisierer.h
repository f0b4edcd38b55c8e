#pragma once
#include "lumo/postab/IPosTabEntryVisitor.h"
#include "platform/trade/YActivityStatus.h"
#include "platform/trade/YVisitor.h"

// Finds out whether the bar cutting of a quote or an order is still optimised for its constructions, if the document
// keeps a status of that activity.
class Y_PosTabActivityStatusAktualisierer final : public Y_Visitor, public IPosTabEntryVisitor {
  Y_CLASS(Y_PosTabActivityStatusAktualisierer)
  bool DoWork(Y_PosTab* table, Y_ActivityStatusListe& statuses);
  bool VisitPosTab(Y_PosTab* table) override;
  bool VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) override;

 private:
  Y_ActivityStatus m_status{Y_ActivityStatus::MaterialOptimierung};
};
