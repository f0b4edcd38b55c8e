#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"

// Carries a change of the document into its entries. The entries before one that fails stay changed.
class Y_EintragsAktualisierer : public Y_AnyEntryVisitor {
 protected:
  // What no scheme prices and no form describes
  static constexpr Kinds Unberuehrt = WithoutGoods | AnyImported;

  // VisitPositions, which tells the thread of each position by the text of the key.
  bool VisitMitFortschritt(const Y_PosTab* posTab, Y_Error& error, IWorkerThread* thread, const Y_LStringW& textKey);
  bool VisitEigeneKinder(IPosTabEntry& entry, Kinds kind, Y_Error& error);  // those of a variant belong to its base
  static bool UpdateZwischenSummen(Y_PosTab* posTab, Y_Error& error);
};
