#pragma once
#include "lumo/erp/YStatistikListenErsteller.h"
#include "lumo/totalstable/YAnySumTabEntryVisitor.h"

// Appends a record for each surcharge and discount before VAT that stays a line of its own.
class Y_SumTabStatistikObjectErsteller : public Y_StatistikListenErsteller, public Y_AnySumTabEntryVisitor {
  Y_CLASS(Y_SumTabStatistikObjectErsteller)
  using Y_StatistikListenErsteller::Y_StatistikListenErsteller;
  bool DoWork(Y_SumTab* sumTab, const Y_String_Set& komponenten);
  bool VisitSumTab(Y_SumTab* sumTab) override;

 private:
  bool VisitLine(ISumTabEntry& zeile) override;
  bool FillSumTabStatistik(const Y_ZuAbschlagVorMwstEntry& zeile, Y_PositionsStatistik& satz) const;
};
