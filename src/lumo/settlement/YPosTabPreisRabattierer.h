#pragma once
#include "lumo/fwd.h"
#include "platform/trade/YVisitor.h"

// Gives entries one internal discount, and a variant also the window that is sold once it is chosen. The sums of the
// document are the caller's to renew.
class Y_PosTabPreisRabattierer final : public Y_Visitor {
  Y_CLASS(Y_PosTabPreisRabattierer)
  bool ChangeRabattProzentInternTo(Y_PosTab* posTab, const Y_Prozent& prozent);  // all that have a price
  bool ChangeRabattProzentInternTo(const Y_PosTabEntryListe& entries, const Y_Prozent& prozent);
};
