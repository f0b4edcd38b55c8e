#pragma once
#include "lumo/evaluation/YBelegExportBasis.h"

// The base of the creators of CRM data.
class Y_CrmDatenErstellerBasis : public Y_BelegExportBasis {
 public:
  Y_CLASSNAME(Y_CrmDatenErstellerBasis)
  explicit Y_CrmDatenErstellerBasis(IWorkerThread* thread) : Y_BelegExportBasis(thread) {}
  Y_CrmDatenErstellerBasis(Y_ExchangeItemClass* ziel, IWorkerThread* thread) : Y_BelegExportBasis(ziel, thread) {}
};
