#pragma once
#include "lumo/postab/YSumZubehoerVisitorBasis.h"
#include "lumo/subentries/YPositionsListe.h"

// Finds the positions that a summed position can cover: all articles and constructions above it.
class Y_PosForSumPosTabEntryFinder : public Y_SumZubehoerVisitorBasis {
  Y_CLASS(Y_PosForSumPosTabEntryFinder)
  using Y_SumZubehoerVisitorBasis::Y_SumZubehoerVisitorBasis;
  bool DoWork(const Y_ID& summe);  // an empty table has none, which is no failure
  int GetCountPositionen() const { return m_positionen.Anzahl(); }
  const Y_PositionsListe& GetPositionsListe() const { return m_positionen; }  // in table order
  Y_PositionsListe& GetPositionsListe() { return m_positionen; }

 private:
  bool VisitPosition(Y_PositionEntry& position) override;

  Y_PositionsListe m_positionen;
};
