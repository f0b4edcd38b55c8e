#pragma once
#include "platform/core/YLStringW.h"
#include "platform/fwd.h"
#include "platform/trade/YAtOptimierungsStufe.h"

struct Y_Modification {  // changes a price in a bill of quantities, not a record
  enum Art { Betrag = 1, Prozent = 2, Pauschal = 3 };
  int art = Betrag;
  double wert = 0;
};
class Y_UebTabEntry {  // a row of the takeover table
 public:
  Y_FIELD(Y_LStringW, PosNummer)
  Y_FIELD(Y_LStringW, ArtikelNr)
};
struct Y_OptimierungSettings {  // how bars are cut
  Y_AtOptimierungsStufe Stufe;
  double ErsterSchnitt = 0, LetzterSchnitt = 0, SchnittBreite = 0;
};
