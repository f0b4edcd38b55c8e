#pragma once
#include "lumo/evaluation/YAuswertungsVisitorBasis.h"
#include "platform/core/YObjSet.h"

// Has positions evaluated anew by the modules that they come from, and renews the subtotals. It goes on behind one that
// fails.
class Y_BelegAuswertungsAktualisierer : public Y_AuswertungsVisitorBasis {
  Y_CLASS(Y_BelegAuswertungsAktualisierer)
  Y_BelegAuswertungsAktualisierer(int mode, IWorkerThread* thread) : Y_AuswertungsVisitorBasis(mode, thread) {}
  bool Aktualisiere(Y_PosTab* posTab, const Y_Kid_Set& positionen = {});  // an empty set: all
};
