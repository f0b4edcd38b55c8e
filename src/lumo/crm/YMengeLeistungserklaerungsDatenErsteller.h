#pragma once
#include "lumo/crm/YLeistungserklaerungsDatenErstellerBasis.h"

// The "masse" of a declared position: its single measures, no formulas and no measured lists.
class Y_MengeLeistungserklaerungsDatenErsteller : public Y_LeistungserklaerungsDatenErstellerBasis {
  Y_CLASS(Y_MengeLeistungserklaerungsDatenErsteller)
  using Y_LeistungserklaerungsDatenErstellerBasis::Y_LeistungserklaerungsDatenErstellerBasis;

  bool DoWork(const Y_PosTabEntryMenge* menge, const Y_LeistungserklaerungsSettings& settings);
};
