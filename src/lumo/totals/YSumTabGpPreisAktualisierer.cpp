#include "lumo/totals/YSumTabGpPreisAktualisierer.h"

#include "lumo/totalstable/YGebuchteZeile.h"
#include "lumo/totalstable/YSumTab.h"

bool Y_SumTabGpPreisAktualisierer::VisitSumTab(Y_SumTab* table) {
  return table && table->VisitZeilen(*this, GetError(), GetWorkerThread());
}

bool Y_SumTabGpPreisAktualisierer::VisitLine(ISumTabEntry& line) {
  auto* const zeile = dynamic_cast<Y_GebuchteZeile*>(&line);
  return !zeile || zeile->RecalcGpPreis();
}
