/*
 * Walks over the lines of a totals table and has the booked ones convert their Gp amount anew, as
 * does a line copied into a table with another currency.
 */
#include "lumo/totals/YSumTabGpPreisAktualisierer.h"

#include "lumo/totalstable/YGebuchteZeile.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/trade/YWaehrung.h"

bool Y_SumTabGpPreisAktualisierer::VisitSumTab(Y_SumTab* table) {
  return table && table->VisitZeilen(*this, GetError(), GetWorkerThread());
}

std::unique_ptr<ISumTabEntry> Y_SumTabGpPreisAktualisierer::CreateCopy(const ISumTabEntry& zeile, Y_SumTab& table) {
  auto kopie = zeile.CreateCopy(&table);
  if (!table.GetGpWaehrung()->IsEqualTo(*zeile.GetSumTab()->GetGpWaehrung()))
    Y_SumTabGpPreisAktualisierer(nullptr).VisitLine(*kopie);
  return kopie;
}

// A line of another kind has nothing to convert and counts as done.
bool Y_SumTabGpPreisAktualisierer::VisitLine(ISumTabEntry& line) {
  auto* const zeile = dynamic_cast<Y_GebuchteZeile*>(&line);
  return !zeile || zeile->RecalcGpPreis();
}
