#pragma once
#include "lumo/postab/YSumZubehoerVisitorBasis.h"

// Lists the accessories that could be summed, one for each article, the nearest first.
class Y_ZubehoerForSumZubehoerFinder : public Y_SumZubehoerVisitorBasis {
  Y_CLASS(Y_ZubehoerForSumZubehoerFinder)
  using Y_SumZubehoerVisitorBasis::Y_SumZubehoerVisitorBasis;
  bool DoWork(const Y_ID& position);                   // above it; false for a table of no document
  bool DoWork();                                       // in the whole table
  bool GetZubehoerListe(Y_ListItemList& liste) const;  // each stands for the id of its accessory

  bool VisitZubehoerEntry(Y_ZubehoerEntry* entry) override;

 private:
  ByArtikel m_found;
};
