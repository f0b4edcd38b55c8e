#pragma once
#include "lumo/fwd.h"
#include "platform/core/YObject.h"

// The kinds of totals lines, in the order of the visitor's operations.
#define Y_SUMTABENTRY_ARTEN(K)                                                                        \
  K(PositionsSummenEntry) K(PositionsSummenUnrabattiertEntry) K(NettoSummenEntry) K(BruttoSummenEntry) \
  K(ZahlBarSummenEntry) K(ZahlBarTeilSummenJeMwstEntry) K(WarenGruppenRabattEntry) K(KundenRabattEntry) \
  K(MwstSummenEntry) K(RabattSummenEntry) K(ZuAbschlagEntry) K(ZuAbschlagNachMwstEntry)                \
  K(LieferartEntry) K(AbschlagZahlungsEntry) K(TeilRechnungsEntry) K(SicherheitsEinbEntry)             \
  K(GewaehrleistungsEinbEntry) K(ImportedZuAbschlagEntry)

// Walks the lines of a totals table. Each operation answers true, so that a visitor shows only what it cares about.
class ISumTabEntryVisitor : public IObject {
 public:
  virtual bool VisitSumTab(Y_SumTab*) { return true; }  // the visitor walks the table itself
#define Y_VISIT(Kind) virtual bool Visit##Kind(Y_##Kind*) { return true; }
  Y_SUMTABENTRY_ARTEN(Y_VISIT)
#undef Y_VISIT
};
